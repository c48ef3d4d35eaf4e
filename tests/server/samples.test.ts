// @vitest-environment node
import { expect, test } from 'vitest'
import { kinds } from '../../src/records/kinds'
import { amountOf, sumOf } from '../../src/records/money'
import { orderAmount } from '../../src/records/order'
import { currencyOf } from '../../server/business/codes'
import { orderRecord } from '../../server/business/orders'
import { stageOf } from '../../server/business/stages'
import { find } from '../../server/http'
import type { Message } from '../../server/kept'
import { materials } from '../../server/samples/words'
import { dayText } from '../../server/time'
import { send, server, startServer } from './ask'

/** What opens each kind of record that a message leads to. */
const details = {
  Customer: 'GET customer',
  PoolCustomer: 'GET custocean',
  Supplier: 'GET supplier',
  Chance: 'POST chance/getChanceDetail',
  TrialMold: 'GET tryModelAppl/getDetail',
  CarOrder: 'GET order',
  Orders: 'GET order',
  PreOrder: 'GET preOrder',
  Product: 'GET product/getDetail',
  Schedule: 'GET schedule/getScheduleById',
  Leave: 'GET leave/getLeave',
  Evection: 'GET busi/trip/getBusiTripById',
  CustomVisit: 'GET visit/getDetail',
  WorkReport: 'GET report/getReportById',
}
/**
 * Messages carry the code of a kind and not its name, so the calls are keyed by code. A kind that
 * messages start to lead to needs an entry in `details`, or its request would begin with
 * 'undefined'.
 */
const detailOf = new Map<string, string>(
  Object.entries(details).map(([kind, call]) => [kinds[kind as keyof typeof details].code, call]),
)

/** All figures of a record, by their names, however deep they stand. */
const figuresIn = (record: object): [name: string, figure: unknown][] =>
  Object.entries(record).flatMap(([name, value]) =>
    value && typeof value === 'object' ? figuresIn(value) : [[name, value]],
  )

test('the samples are a world in which nothing contradicts another', async () => {
  startServer()
  const { world } = server
  const { customers, opportunities, trialMolds, carOrders, orders, preOrders, products } = world
  // Broken rules are gathered here instead of failing at once, so that one run reports all
  // contradictions in the samples.
  const faults = new Set<string>()
  const check = (rule: string, id: unknown, holds: boolean) => holds || faults.add(`${rule}: ${id}`)
  /** Each has happened, and none before the one that stands before it. */
  const inOrder = (rule: string, id: unknown, ...times: (number | null | undefined)[]) => {
    // Missing times are dropped and the present is added at the end, so nothing may lie in the
    // future. For example, 100, null, 90 becomes 100, 90, now and fails, while equal times pass.
    const known = [...times.filter(time => typeof time === 'number'), Date.now()]
    check(
      rule,
      id,
      known.every((time, i) => !i || time >= known[i - 1]),
    )
  }
  const costs = new Map(materials.map(({ name, price }) => [name, price]))
  const costOf = (productId: unknown) => costs.get(find(products, productId).name)

  for (const chance of opportunities) {
    const { id, createTime, stageUpdTime, updateTime, endOrderTime, closeFlag, items } = chance
    const customer = find(customers, chance.customerId)
    inOrder('opportunity', id, customer.createTime, createTime, stageUpdTime, updateTime)
    // An opportunity has moved if it is past stage 1 or closed; its stage time must then be
    // strictly later than its creation. One that never moved is free of this rule.
    const isMoved = chance.stageCode > 1 || closeFlag
    check('a change of the stage has its time', id, !isMoved || stageUpdTime > createTime)
    // This holds in both directions: a rate of 100 requires the end time to equal the stage time,
    // and no other opportunity may have the two equal.
    check('won', id, (stageOf(chance).rate === 100) === (endOrderTime === stageUpdTime))
    for (const line of items) {
      // The cost comes from the opportunity's own price list if that has the product, and
      // otherwise from the price of the material. Because of the ??, a listed cost of 0 would
      // still count as a cost.
      const cost = chance.priceId
        ? find(world.priceLists, chance.priceId).items.find(
            ({ productId }) => productId === line.productId,
          )?.costPrice
        : undefined
      check('cost', line.id, line.costPrice === (cost ?? costOf(line.productId)))
      check('amount', line.id, line.saleAmount === amountOf(line.salePrice, line.quantity))
    }

    const trials = trialMolds.filter(({ chanceId }) => chanceId === id)
    const times = trials.flatMap(({ createTime, approverTime }) => [createTime, approverTime])
    // Flattening gives entry, approval, entry, approval and so on, so a trial may not be entered
    // before the previous one was approved. A trial without a decision adds just its entry.
    inOrder('trial moulds', id, createTime, ...times)
    trials.forEach(({ moldName }, i) =>
      check('name', moldName, moldName.endsWith(`第${i + 1}次试模`)),
    )
  }

  for (const order of [...carOrders, ...orders]) {
    const { id, no, createTime, applyTime, items, customerId } = order
    const partner = customers.find(one => one.id === customerId)
    const chance = opportunities.find(one => order.chanceIds?.includes(one.id))
    const isApproved = '3456'.includes(order.statusKey)
    // An approved order, in status 3 to 6, requires its customer to have developState 1. Orders
    // without a known customer pass.
    check('won by an order', no, !partner || !isApproved || partner.developState === 1)
    const preOrder = preOrders.find(({ orderNo }) => orderNo === order.preOrderNo)
    inOrder('order', no, partner?.createTime, chance?.createTime, createTime, applyTime)
    inOrder('pre-order', no, preOrder?.createTime, createTime)
    for (const item of items) check('cost', no, item.costPrice === costOf(item.productId))
    // Profit is recomputed only for orders of type '1' with a customer. The sale is converted by
    // the rate of its currency while costs are taken as they stand: 1000 at a rate of 7 with costs
    // of 5000 leaves 2000.
    if (order.orderBizType === '1' && customerId) {
      const sold = amountOf(orderAmount(order), currencyOf(order.currencyKey).rate)
      const spent = sumOf(items.map(({ costPrice, num }) => amountOf(costPrice, num)))
      check('profit', no, orderRecord(world, order).profit === sumOf([sold, -spent]))
    }
    for (const { note } of world.deliveries.filter(({ orderId }) => orderId === id)) {
      const { lNStateName, bizDate } = note.warehouseInfoVo!
      const isOut = lNStateName === '已出库'
      // Goods that have left need a day that is not in the future; in any other state the day must
      // be exactly null.
      check('goods leave on their day', no, isOut ? bizDate! <= Date.now() : bizDate === null)
    }
  }
  for (const { id, customId, visitDate, submitTime } of world.visitReports) {
    // A report not yet submitted takes the present as its last time, so its visit may not lie on a
    // later day.
    const times = [find(customers, customId).createTime, visitDate!, submitTime ?? Date.now()]
    // The day of a visit is known, and not its hour.
    const days = times.map(dayText)
    // toSorted returns a copy, which leaves the given sequence to compare with. Sorting goes by
    // text, so it relies on day texts that sort like their dates.
    check('visit', id, String(days) === String(days.toSorted()))
  }
  const kept = [
    opportunities,
    trialMolds,
    carOrders,
    orders,
    preOrders,
    world.formerOrders,
    world.deliveries,
  ]
  for (const record of kept.flat()) {
    for (const [name, figure] of figuresIn(record)) {
      // This picks names such as num, quantity, sQuantity or dquantity_1, whatever their case.
      const isQuantity = /^(num|quantity|s?d?quantity(_1)?)$/i.test(name)
      // Up to four decimals are allowed: 12 and 3.0001 pass, while 1.23456, a negative number or
      // null fails.
      check('decimals', record.id, !isQuantity || /^\d+(\.\d{1,4})?$/.test(String(figure)))
    }
  }

  /** By letter and id: when a record was entered, and when it was decided about. */
  const events = new Map<string, { entered: number; decided?: number | null }>()
  const { Customer, Supplier, Chance, TrialMold, CarOrder, Orders } = kinds
  // The code in front of the id keeps records of different kinds apart when their ids coincide.
  // Rows without an applyTime leave `decided` undefined.
  const add = (
    { code }: { code: string },
    rows: { id: number; createTime: number; applyTime?: number | null }[],
  ) =>
    rows.forEach(({ id, createTime, applyTime }) =>
      events.set(code + id, { entered: createTime, decided: applyTime }),
    )
  add(Customer, customers)
  add(Supplier, world.suppliers)
  add(Chance, opportunities)
  add(TrialMold, trialMolds)
  add(CarOrder, carOrders)
  add(Orders, orders)

  for (const me of world.staff) {
    // Each member gets a session of their own, because a message must open with the rights of
    // whoever received it.
    const key = server.openSession(me)
    // The copy keeps these lists unchanged while the requests below run against the live world.
    const { pending, notices, reminders } = structuredClone(world.inboxes.get(me.id)!)
    const leadsOn = async ({ resourceCode, resourceId, eventDesc, time }: Message) => {
      const reply = await send(key, `${detailOf.get(resourceCode)}/${resourceId}`)
      const { status, message } = (await reply.json()) as { status: number; message: string }
      check('notice', `${me.name}, ${eventDesc}, ${message}`, status === 0)
      // A record outside `events` counts as entered at 0, which leaves only the rule that the
      // message is not from the future.
      const { entered = 0, decided } = events.get(resourceCode + resourceId) ?? {}
      // News of an approval may not precede the decision; other messages are measured against the
      // entry of the record.
      const event = eventDesc.startsWith('审批通过') && decided ? decided : entered
      inOrder('notice before its event', `${me.name}, ${eventDesc}`, event, time)
    }
    for (const message of [...pending, ...notices]) await leadsOn(message)
    for (const { eventDesc, customers: meant } of reminders) {
      // The text has to state as many customers as the reminder carries: three of them need
      // '3个客户'.
      check('reminder', eventDesc, eventDesc.includes(`${meant!.length}个客户`))
    }
  }
  expect([...faults]).toEqual([])
})
