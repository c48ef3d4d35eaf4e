// The products that a sales opportunity is about.
import { isForCars, type StoredChanceItem } from '../../src/records/chance.ts'
import { amountOf } from '../../src/records/money.ts'
import { recordSeenBy, recordSharedBy } from '../access.ts'
import { codeName } from '../codes.ts'
import { body, find, ok, pageOf, pageQuery, refuse, refuseForm, type Routes } from '../http.ts'
import type { Opportunity, Staff } from '../kept.ts'
import { isNamed } from '../search.ts'
import type { World } from '../world.ts'
import { sentOpportunity, type SentOpportunityLine } from './sentOpportunity.ts'
import { mayChange, refuseClosed } from './opportunities.ts'
import { priceListFor } from './priceLists.ts'

const isFigure = (value: unknown) => Number.isFinite(Number(value)) && Number(value) >= 0

interface ItemOrigin {
  serviceTypeCode: number
  priceId?: unknown
}

/** What a product costs: car material as its price list says. */
function costOf(world: World, me: Staff, line: SentOpportunityLine, origin: ItemOrigin) {
  const { costPrice = 0 } = line
  if (!isForCars(origin)) return costPrice
  const { items } = priceListFor(world, me, origin.priceId, '请选择价格表！')
  const priced = items.find(
    ({ productName, locations }) =>
      productName === line.productName && locations === line.locations,
  )
  return priced?.costPrice ?? costPrice
}

type TypedLine = SentOpportunityLine & { type: number | string }

function figures(line: TypedLine, costPrice: number, mustSell: boolean) {
  const salePrice = Number(line.salePrice)
  const quantity = Number(line.quantity)
  if (!isFigure(line.salePrice) || (mustSell && !salePrice)) refuseForm('请输入正确的销售单价！')
  if (!isFigure(line.quantity) || (mustSell && !quantity)) refuseForm('请输入正确的数量！')
  if (Number(line.type) === 1 && salePrice < costPrice) refuseForm('销售单价不能低于成本价格！')
  return { salePrice, quantity, saleAmount: amountOf(salePrice, quantity) }
}

function unitOf({ productUnitCode = '' }: SentOpportunityLine) {
  return { productUnitCode, productUnitName: codeName('DATA.UnitEnum', productUnitCode) }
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
      ...figures({ ...line, type }, costPrice, type !== 1 || i === 0),
      ...unitOf(line),
      units: (line.units ?? []).map(({ code = '', name = '' }) => ({ code, name })),
      desc: line.desc ?? '',
      memo: line.memo ?? '',
      creator: me.id,
    }
  })
}

/** Whoever has added a product may change it; the others need the right to the whole opportunity. */
const mayChangeItem = (world: World, me: Staff, chance: Opportunity, item: StoredChanceItem) =>
  item.creator === me.id || mayChange(world, me, chance)

function needItem(world: World, me: Staff, chance: Opportunity, item: StoredChanceItem) {
  if (!mayChangeItem(world, me, chance, item)) refuse('您没有该操作的权限')
}

/** An opportunity has one price list: whoever takes another one deletes the earlier products next. */
function needPriceList(world: World, me: Staff, chance: Opportunity, priceId: unknown) {
  const isSame = !chance.priceId || Number(priceId) === Number(chance.priceId)
  if (isSame || !isForCars(chance)) return
  const isFree = chance.items.every(item => mayChangeItem(world, me, chance, item))
  if (!isFree) refuse('您不能删除原价格表的产品，请沿用原价格表！')
}

export const touch = (chance: Opportunity, me: Staff) =>
  Object.assign(chance, { updater: me.id, updateTime: Date.now() })

export const opportunityItemRoutes: Routes = (api, world) => {
  /** An open opportunity, for those who take part in it. */
  function openChance(me: Staff, id: unknown) {
    const chance = recordSharedBy(world, me, 'Chance', id)
    refuseClosed(chance)
    return chance
  }

  api.post('/chance/queryItemByChanceId/', async c => {
    const query = await body(c, { id: Number, productName: String, ...pageQuery })
    const { id, productName, pageNum = 1, pageSize = 10 } = query
    const { items } = recordSeenBy(world, c.var.me, 'Chance', id)
    const found = items.filter(item => isNamed(item.productName, productName))
    return ok(c, pageOf(found, pageNum, pageSize))
  })

  api.post('/chance/createChanceItems', async c => {
    const { me } = c.var
    const { id, chanceitems, priceId } = await sentOpportunity(c)
    const chance = openChance(me, id)
    needPriceList(world, me, chance, priceId)
    const { serviceTypeCode } = chance
    chance.items.push(...itemsOf(world, me, chanceitems, { serviceTypeCode, priceId }))
    if (isForCars(chance)) chance.priceId = Number(priceId)
    touch(chance, me)
    return ok(c, null, '创建成功')
  })

  api.post('/chance/deleteChanceItem', async c => {
    const { me } = c.var
    const { id, chanceitems = [] } = await sentOpportunity(c)
    const chance = openChance(me, id)
    const gone = chanceitems.map(line => find(chance.items, line.id, '该商机明细已被删除'))
    for (const item of gone) needItem(world, me, chance, item)
    chance.items = chance.items.filter(item => !gone.includes(item))
    touch(chance, me)
    return ok(c, null, '删除成功')
  })

  api.post('/chance/updateChanceItem', async c => {
    const { me } = c.var
    const { chanceitems = [] } = await sentOpportunity(c)
    for (const line of chanceitems) {
      const chance = openChance(me, line.chanceId)
      const item = find(chance.items, line.id, '该商机明细已被删除')
      needItem(world, me, chance, item)
      const sold = figures({ ...line, type: item.type }, item.costPrice, !isForCars(chance))
      Object.assign(item, sold, unitOf(line), { memo: line.memo ?? '' })
      touch(chance, me)
    }
    return ok(c, null, '修改成功')
  })
}
