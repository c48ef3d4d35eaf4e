// New orders, as the app sends them, and what their forms are filled in from.
import type { CurrencyRate } from '../../src/records/orderForm.ts'
import { need, recordSeenBy, refuseGone } from '../business/access.ts'
import { linkTo, tell } from '../business/activities.ts'
import { companies, currencies } from '../business/codes.ts'
import { approversFor } from '../business/lineApprovers.ts'
import { remember, submitOrder } from '../business/orderApprovals.ts'
import { checkComplete, checkDelivery, checkLines } from '../business/orderChecks.ts'
import { headOf, lineOf, partnerFor } from '../business/orderContent.ts'
import { chancesOf, kindOfOrder } from '../business/orders.ts'
import { sentOrder, type SentOrder } from '../business/sentOrder.ts'
import { informOf, join } from '../business/teams.ts'
import { body, find, ok, refuseForm, type Routes } from '../http.ts'
import type { Order, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/** Writes down a new order. Nobody has approved it yet. */
function addOrder(world: World, me: Staff, sent: SentOrder) {
  // Partner and owner are looked up before anything is written, so a refusal here leaves no order
  // behind.
  const partner = partnerFor(world, me, sent)
  const owner = find(world.staff, sent.ownerId, '该同事不存在')
  // What sort of order this is follows from the partner that was found: a record with custType
  // makes it a sale, any other a purchase.
  const isSale = 'custType' in partner
  const isForCars = String(sent.orderBizType) === '1'
  const list = isForCars ? world.carOrders : world.orders
  const now = Date.now()
  // Car orders and the others are numbered apart, each by the length of its own list. With 41 car
  // orders there, the next one made in 2025 is QC202500042. The count doesn't start again with a
  // new year.
  const number = String(list.length + 1).padStart(5, '0')
  // The order of the keys matters: what headOf returns replaces a key of the same name above it,
  // and the items come last.
  const order: Order = {
    id: world.newId(),
    no: `${isForCars ? 'QC' : 'GC'}${new Date(now).getFullYear()}${number}`,
    typeKey: isSale ? '0' : '1',
    statusKey: '0',
    orderBizType: isForCars ? '1' : '2',
    priceListId: sent.priceListId,
    priceListName: sent.priceName,
    approvingParty: '1',
    ownerId: owner.id,
    ownerName: owner.name,
    creator: me.id,
    deptId: owner.deptId,
    createTime: now,
    updateTime: now,
    orderTime: now,
    customerId: isSale ? partner.id : undefined,
    supplierId: isSale ? undefined : partner.id,
    chanceIds: isSale ? chancesOf(world, partner.id, [Number(sent.chanceId)]) : [],
    creditedKey: String(sent.credited ?? 0),
    ...headOf(sent),
    items: (sent.items ?? []).map(item => lineOf(world, item, isSale)),
  }
  list.unshift(order)
  const kind = kindOfOrder(order)
  // Whoever writes an order for a colleague may go on with it.
  join(world, kind, order, me.id, 2)
  informOf(world, me, owner, kind, order, '为您新建了$')
  tell(world, me, kind, order.id, '新建了订单')
  // changeDraft recognises these notes by this link when a draft moves to another partner or loses
  // an opportunity. A text without it would stay behind in the old feed.
  const link = linkTo(kind, order.id, order.no)
  tell(world, me, isSale ? 'Customer' : 'Supplier', partner.id, `新建了订单 ${link}`)
  for (const id of order.chanceIds ?? []) tell(world, me, 'Chance', id, `新建了订单 ${link}`)
  return order
}

/** The same of an order that isn't submitted at once: its history begins with the draft. */
function addDraft(world: World, me: Staff, sent: SentOrder) {
  const order = addOrder(world, me, sent)
  remember(world, order)
  return order
}

/** An opportunity leads to orders of its own customer alone. */
function mayOrder(world: World, me: Staff, { chanceId, salesForm }: SentOrder) {
  // The permission is needed with or without an opportunity. When one is named, a form without a
  // customer is refused as well, since its id becomes NaN and equals nothing.
  need(me, 'addOrder')
  if (!chanceId) return
  const chance = recordSeenBy(world, me, 'Chance', chanceId)
  refuseGone('Chance', chance)
  if (chance.customerId !== Number(salesForm?.customerId)) refuseForm('该销售机会属于其他客户')
}

export const orderFormRoutes: Routes = (api, world) => {
  api.post('/order/getCompany', c => ok(c, companies))
  api.post('/unit/getUnitByCode', c =>
    ok(
      c,
      currencies.map(({ number, rate }): CurrencyRate => ({ code: number, convertRate: rate })),
    ),
  )
  api.post('/supplyAuditor/getAuditor', async c => {
    const { suppIds = [], currency = '' } = await body(c, { suppIds: [Number], currency: String })
    // A supplier that stands on several lines is asked about once: [7, 7, 9] looks up 7 and 9.
    // Approvers that two suppliers share are not merged.
    return ok(
      c,
      [...new Set(suppIds)].flatMap(id => approversFor(world, id, currency)),
    )
  })

  api.post('/engineerOrder/save', async c => {
    const { me } = c.var
    const sent = await sentOrder(c)
    mayOrder(world, me, sent)
    return ok(c, addDraft(world, me, sent).id)
  })
  api.post('/engineerOrder/saveSubmit', async c => {
    const { me } = c.var
    const sent = await sentOrder(c)
    mayOrder(world, me, sent)
    // All checks come before addOrder, because that one already writes the order and its news. A
    // draft skips them and may be saved incomplete.
    checkLines(world, sent)
    checkComplete(sent)
    checkDelivery(sent)
    const order = addOrder(world, me, sent)
    submitOrder(world, me, order)
    return ok(c, order.id)
  })

  // The new id travels as the message.
  api.post('/engineerOrder/copy', async c => {
    const { me } = c.var
    need(me, 'copyOrder')
    // The request carries the whole content of the copy, so no source order is looked up. The copy
    // is a new draft with its own id and number.
    const { id } = addDraft(world, me, await sentOrder(c))
    return ok(c, null, String(id))
  })
}
