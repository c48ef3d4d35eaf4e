// What the samples are made of.
import { usualCosts } from '../business/priceLists.ts'
import type { World } from '../world.ts'

/** The towns, and the codes of the district that their firms sit in. */
const districts = {
  上海: '310000,310100,310115',
  宁波: '330000,330200,330206',
  苏州: '320000,320500,320506',
  东莞: '440000,441900,441904',
  青岛: '370000,370200,370212',
  天津: '120000,120100,120116',
  成都: '510000,510100,510112',
}
export const towns = Object.keys(districts)
/** The district of a partner, by the town that its name begins with. */
export const districtOf = (name: string) => districts[name.slice(0, 2) as keyof typeof districts]

export const firms = ['恒泰', '瑞丰', '金源', '新科', '联创', '盛达']

export const materials = [
  { name: '聚丙烯 PP', short: 'PP' },
  { name: 'ABS 树脂', short: 'ABS' },
  { name: 'PC/ABS 合金', short: 'PC/ABS' },
  { name: '聚酰胺 PA66', short: 'PA66' },
  { name: '聚甲醛 POM', short: 'POM' },
  { name: '聚碳酸酯 PC', short: 'PC' },
].map((material, i) => ({ ...material, price: usualCosts[i] }))

export const priceOf = (product: { name: string }) =>
  materials.find(({ name }) => name === product.name)!.price

/** Every ninth product or price is out of use. */
export const useFlag = (i: number) => (i % 9 === 8 ? '停用' : '启用')

/** How many contacts, demands or addresses a partner has. */
export const several = (i: number) => [3, 2, 1, 0][(i + Math.floor(i / 4)) % 4]

/** The salesperson whom a product, a car model or a supplier belongs to. */
export function sellerOf({ staff }: World, i: number) {
  const sellers = staff.filter(member => !member.busiFlag && !member.isAdmin)
  return sellers[i % sellers.length]
}
