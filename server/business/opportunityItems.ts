// The products of a sales opportunity, as they are sent.
import { isForCars, type StoredChanceItem } from '../../src/records/chance.ts'
import { amountOf } from '../../src/records/money.ts'
import { followNeed, neededTons, takeNeed } from '../../src/records/need.ts'
import { find, refuseForm } from '../http.ts'
import type { Opportunity, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { codeName } from './codes.ts'
import { costIn, priceListInUse } from './priceLists.ts'
import type { SentOpportunityLine } from './sentOpportunity.ts'

const isFigure = (value: unknown) => Number.isFinite(Number(value)) && Number(value) >= 0

interface ItemOrigin {
  serviceTypeCode: number
  priceId?: unknown
  /** They join others: none of them has to be sold. */
  isAddition?: boolean
}

/** What a product costs: car material as its price list says. */
function costOf(world: World, me: Staff, line: SentOpportunityLine, origin: ItemOrigin) {
  const { costPrice = 0 } = line
  if (!isForCars(origin)) return costPrice
  const { items } = priceListInUse(world, me, origin.priceId, '请选择价格表！')
  const priced = items.find(
    ({ productId, locations }) =>
      productId === Number(line.productId) && locations === line.locations,
  )
  return priced ? costIn(unitOf(line).productUnitName, priced) : costPrice
}

type TypedLine = SentOpportunityLine & { type: number | string }

export function figures(line: TypedLine, costPrice: number, mustSell: boolean) {
  const salePrice = Number(line.salePrice)
  const quantity = Number(line.quantity)
  if (!isFigure(line.salePrice) || (mustSell && !salePrice)) refuseForm('请输入正确的销售单价！')
  if (!isFigure(line.quantity) || (mustSell && !quantity)) refuseForm('请输入正确的数量！')
  if (Number(line.type) === 1 && salePrice < costPrice) refuseForm('销售单价不能低于成本价格！')
  return { salePrice, quantity, saleAmount: amountOf(salePrice, quantity) }
}

export function unitOf({ productUnitCode = '' }: SentOpportunityLine) {
  return { productUnitCode, productUnitName: codeName('DATA.UnitEnum', productUnitCode) }
}

/** Tons a month that the cars of an opportunity need. */
function needOf({ carModels }: World, { carId, compWeight }: Opportunity) {
  const car = carModels.find(({ id }) => id === Number(carId))
  return neededTons({ compWeight, monthlyOutput: car?.monthlyOutput })
}

function addUp({ items }: Opportunity) {
  for (const item of items) item.saleAmount = amountOf(item.salePrice, item.quantity)
}

/** Where no car material is sold any more, the next product takes the need. */
export function sellNext(world: World, chance: Opportunity) {
  if (!isForCars(chance)) return
  takeNeed(chance.items, needOf(world, chance))
  addUp(chance)
}

/** Changes an opportunity: what is sold of car material follows the need. */
export function changeHead(world: World, chance: Opportunity, head: Partial<Opportunity>) {
  const before = needOf(world, chance)
  Object.assign(chance, head)
  const sold = chance.items.filter(({ quantity }) => quantity)
  followNeed(sold, before, needOf(world, chance))
  addUp(chance)
}

/** The products that were sent. Of car material the first is sold, the others stand beside it. */
export function itemsOf(
  world: World,
  me: Staff,
  lines: SentOpportunityLine[] | undefined,
  origin: ItemOrigin,
): StoredChanceItem[] {
  if (!lines?.length) refuseForm('请至少选择一个产品！')
  return lines.map((line, i) => {
    const product = find(world.products, line.productId, '该产品不存在')
    const costPrice = costOf(world, me, line, origin)
    const type = origin.serviceTypeCode
    return {
      id: world.newId(),
      type,
      productId: product.id,
      productName: product.mark,
      addressCode: line.addressCode ?? '',
      locations: line.locations ?? '',
      costPrice,
      ...figures({ ...line, type }, costPrice, type !== 1 || (i === 0 && !origin.isAddition)),
      ...unitOf(line),
      units: (line.units ?? []).map(({ code = '', name = '' }) => ({ code, name })),
      desc: line.desc ?? '',
      memo: line.memo ?? '',
      creator: me.id,
    }
  })
}
