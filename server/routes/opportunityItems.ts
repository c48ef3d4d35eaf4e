// The products that a sales opportunity is about.
import { isForCars, type StoredChanceItem } from '../../src/records/chance.ts'
import { foundBy } from '../../src/records/search.ts'
import { priceIn } from '../../src/records/units.ts'
import { recordSeenBy, recordSharedBy } from '../business/access.ts'
import { mayChange, refuseClosed, touch } from '../business/opportunities.ts'
import { figures, itemsOf, sellNext, unitOf } from '../business/opportunityItems.ts'
import { sentOpportunity } from '../business/sentOpportunity.ts'
import { body, find, ok, pageOf, pageQuery, refuse, type Routes } from '../http.ts'
import type { Opportunity, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/** Whoever has added a product may change it; the others need the right to the whole opportunity. */
const mayChangeItem = (world: World, me: Staff, chance: Opportunity, item: StoredChanceItem) =>
  item.creator === me.id || mayChange(world, me, chance)

/**
 * The refusing form of mayChangeItem, for routes that act on single lines.
 */
function needItem(world: World, me: Staff, chance: Opportunity, item: StoredChanceItem) {
  if (!mayChangeItem(world, me, chance, item)) refuse('您没有该操作的权限')
}

/** An opportunity has one price list: whoever takes another one deletes the earlier products next. */
function needPriceList(world: World, me: Staff, chance: Opportunity, priceId: unknown) {
  // Having no list yet counts as the same one, since there are no earlier prices to clash with.
  // Both sides are made numbers, so a stored 5 and a sent '5' agree.
  const isSame = !chance.priceId || Number(priceId) === Number(chance.priceId)
  if (isSame || !isForCars(chance)) return
  // Every product present must be one that this member could delete, because the change of list
  // obliges them to do so. Without products the condition holds. Nothing is deleted here.
  const isFree = chance.items.every(item => mayChangeItem(world, me, chance, item))
  if (!isFree) refuse('您不能删除原价格表的产品，请沿用原价格表！')
}

export const opportunityItemRoutes: Routes = (api, world) => {
  /** An open opportunity, for those who take part in it. */
  function openChance(me: Staff, id: unknown) {
    const chance = recordSharedBy(world, me, 'Chance', id)
    // Comes after the check of access, so only those who take part learn that the opportunity is
    // closed.
    refuseClosed(chance)
    return chance
  }

  api.post('/chance/queryItemByChanceId/', async c => {
    const query = await body(c, { id: Number, productName: String, ...pageQuery })
    const { id, productName, pageNum = 1, pageSize = 10 } = query
    // Reading the products asks only that the member may see the opportunity, whereas the changes
    // below go through openChance.
    const { items } = recordSeenBy(world, c.var.me, 'Chance', id)
    const isFound = foundBy(productName)
    const found = items.filter(item => isFound(item.productName))
    return ok(c, pageOf(found, pageNum, pageSize))
  })

  api.post('/chance/createChanceItems', async c => {
    const { me } = c.var
    const { id, chanceitems, priceId } = await sentOpportunity(c)
    const chance = openChance(me, id)
    // Has to run before priceId is replaced below; after that the old and the new list would look
    // the same and the check would pass for anybody.
    needPriceList(world, me, chance, priceId)
    const { serviceTypeCode } = chance
    const origin = { serviceTypeCode, priceId, isAddition: true }
    // The new lines are complete before push touches the list, so an error in itemsOf adds none of
    // them.
    chance.items.push(...itemsOf(world, me, chanceitems, origin))
    sellNext(world, chance)
    // Only opportunities about cars are bound to one price list, so the others keep the priceId
    // they have.
    if (isForCars(chance)) chance.priceId = Number(priceId)
    touch(chance, me)
    return ok(c, null, '创建成功')
  })

  api.post('/chance/deleteChanceItem', async c => {
    const { me } = c.var
    const { id, chanceitems = [] } = await sentOpportunity(c)
    const chance = openChance(me, id)
    // First all lines are found, then all rights are checked, and only then is anything removed,
    // so one refusal leaves the whole list as it was.
    const gone = chanceitems.map(line => find(chance.items, line.id, '该商机明细已被删除'))
    for (const item of gone) needItem(world, me, chance, item)
    // Compares the objects themselves, which works because find took them from this same list.
    chance.items = chance.items.filter(item => !gone.includes(item))
    // Removing lines without a quantity does not call for sellNext.
    if (gone.some(({ quantity }) => quantity)) sellNext(world, chance)
    touch(chance, me)
    return ok(c, null, '删除成功')
  })

  api.post('/chance/updateChanceItem', async c => {
    const { me } = c.var
    const { chanceitems = [] } = await sentOpportunity(c)
    for (const line of chanceitems) {
      // Each line names its own opportunity, so access and closure are checked line by line.
      const chance = openChance(me, line.chanceId)
      const item = find(chance.items, line.id, '该商机明细已被删除')
      needItem(world, me, chance, item)
      const unit = unitOf(line)
      // The cost is taken from the stored item, never from the request, and carried over from the
      // item's old unit to the new one. This must come before Object.assign, which overwrites the
      // old unit.
      const costPrice = priceIn(unit.productUnitName, item.costPrice, item.productUnitName)
      // The type also comes from the stored item: it stands after the spread and so replaces any
      // type in the request.
      const sold = figures({ ...line, type: item.type }, costPrice, !isForCars(chance))
      // Later sources win, so the converted cost prevails. A memo left out of the request is
      // cleared.
      Object.assign(item, unit, sold, { costPrice, memo: line.memo ?? '' })
      touch(chance, me)
    }
    return ok(c, null, '修改成功')
  })
}
