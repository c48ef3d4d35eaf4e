import type { PriceListLine } from '../../src/records/catalog.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { firms, materials, towns, useFlag } from './words.ts'

/** Four lists for every firm, each with the prices of all products. */
export function addPriceLists({ priceLists, products }: World) {
  const names = firms.flatMap(firm =>
    materials.slice(0, 4).map(({ name }) => ({ firm, list: `${firm}${name}价格表` })),
  )
  names.forEach(({ firm, list }, i) => {
    const id = 5001 + i
    const createTime = daysAgo(i * 9)
    const items = products.map(({ mark }, n): PriceListLine => {
      const grade = Math.floor(n / materials.length)
      return {
        productName: mark,
        costPrice: materials[n % materials.length].price + i * 20 + grade * 150,
        locations: `${towns[n % towns.length]}市`,
        useFlagStr: useFlag(n),
        code: `PL${id}-${n + 1}`,
        createTime,
      }
    })
    priceLists.push({
      id,
      name: list,
      customerName: `${towns[i % towns.length]}${firm}汽车零部件有限公司`,
      useFlagStr: useFlag(i),
      createTime,
      items,
    })
  })
}
