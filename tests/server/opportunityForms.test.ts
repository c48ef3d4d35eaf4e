/*
 * Exercises the requests that create, copy, change and close opportunities, and compares the
 * replies with what is then kept in server.world. Most tests spread a valid body and override the
 * one value they are about, so that a refusal can be put down to that value. The server starts
 * anew before each test, because the tests create opportunities and also write into the kept
 * objects directly. A newly created opportunity is expected at the front of the list, which is why
 * many tests read opportunities[0] straight after a create request.
 */
import { beforeEach, expect, test } from 'vitest'
import type { ChanceRecord } from '../../src/records/chance'
import { isApproved } from '../../server/business/approvals'
import { decidePartner } from '../../server/business/partnerApprovals'
import { ask, memberOf, server, startServer } from './ask'

beforeEach(startServer)

/** Priced by the list of its customer, at 8900 and more. */
const product = { productId: 4001, productName: 'PP T20', locations: '上海市', salePrice: '9000' }
/**
 * A body that the server accepts as it stands. Its one product comes to 3 × 9000 = 27,000, a
 * figure that later tests count on.
 */
const opportunity = {
  serviceTypeCode: '1',
  enpId: 2001,
  priceId: 5001,
  carId: 3001,
  machineFactory: '1',
  projectType: '1',
  component: '灯壳',
  compWeight: '1.5',
  chanceitems: [{ ...product, quantity: '3' }],
}

// The amounts that are sent, '1.000' for the line and 1 for the whole, must be ignored: 0.0333 ×
// 9000 = 299.7 is what has to come back.
test('takes an opportunity, and adds it up itself', async () => {
  const chanceitems = [{ ...product, quantity: '0.0333', saleAmount: '1.000' }]
  const sent = { ...opportunity, chanceitems, purchaseAmount: 1 }
  const { data: id } = await ask('car', 'POST chance/create', sent)
  const { data } = await ask('car', `POST chance/getChanceDetail/${id}`)
  expect(data).toMatchObject({ purchaseAmount: 299.7, ownerId: memberOf('car').id })
})

test('a new customer has a price list once they are approved, and is sold to by it', async () => {
  const priceLists = (enpId: number) =>
    ask<{ id: number }[]>('car', 'POST pricelist/selectPrice', { enpId })
  const customer = {
    fullName: '宁波新锐汽车饰件有限公司',
    poolId: 501,
    locations: '宁波市江北区1号',
  }
  const submitted = { ...customer, submitType: 1, approver: memberOf('shen.yue').id }
  const { data: enpId } = await ask<number>('car', 'POST customer', submitted)
  expect((await priceLists(enpId)).message).toMatch('审批通过后才有价格表')
  // Approves the customer by calling the business code directly instead of sending a request. The
  // price list asked for in the next step exists only after this.
  decidePartner(server.world, memberOf('shen.yue'), 'Customer', enpId, true, '')
  const [{ id: priceId }] = (await priceLists(enpId)).data
  const chanceitems = [{ ...product, locations: customer.locations, quantity: 1 }]
  const sent = { ...opportunity, enpId, priceId, chanceitems }
  expect(await ask('car', 'POST chance/create', sent)).toMatchObject({ status: 0 })
  // The line was sent without a cost price, so 8900 must have come from the new price list.
  expect(server.world.opportunities[0].items[0].costPrice).toBe(8900)
})

test('customers of the demo who have opportunities have prices, and one customer is without', () => {
  const { customers, opportunities, priceLists } = server.world
  // Price lists are matched by the full name of the customer, not by an id, and a list that is not
  // enabled does not count.
  const isPriced = ({ fullName }: (typeof customers)[0]) =>
    priceLists.some(list => list.customerName === fullName && list.useFlagStr === '启用')
  const without = customers.filter(
    customer => customer.poolId === 501 && isApproved(customer) && !isPriced(customer),
  )
  expect(without).toHaveLength(1)
  expect(opportunities.some(({ customerId }) => customerId === without[0].id)).toBe(false)
})

// Each row replaces part of the valid body. 8899 lies just 1 below the cost of 8900, and the row
// with a costPrice of 1 shows that a cost sent along does not lower that limit.
test.each([
  ['without products', 'car', { chanceitems: [] }],
  ['below its cost', 'car', { chanceitems: [{ ...product, salePrice: '8899', quantity: 1 }] }],
  [
    'at a cost of its own',
    'car',
    { chanceitems: [{ ...product, salePrice: 1, costPrice: 1, quantity: 1 }] },
  ],
  ['without a quantity', 'car', { chanceitems: [{ ...product, quantity: '0' }] }],
  ['at the prices of another department', 'car', { priceId: 5002 }],
  ['for a car that nobody builds', 'car', { carId: 1 }],
  ['for the customer of somebody else', 'engineering', {}],
])('takes no opportunity %s', async (_, account, wrong) => {
  // Counted before the request, so that a refusal which had still stored something would be
  // noticed.
  const count = server.world.opportunities.length
  const reply = await ask(account, 'POST chance/create', { ...opportunity, ...wrong })
  expect(reply.status).not.toBe(0)
  expect(server.world.opportunities).toHaveLength(count)
})

// Both units must lead to the same limit and the same amount: 3000 kg × 8.9 = 26,700 and 3 t ×
// 8900 = 26,700. A price just below the cost, 8.899 or 8899, is refused in either unit.
test('the same goods cost the same by the ton and by the kilogram', async () => {
  const byTheKilogram = { ...product, productUnitCode: 'U02', quantity: '3000' }
  const create = (salePrice: string) => {
    const chanceitems = [{ ...byTheKilogram, salePrice }]
    return ask('car', 'POST chance/create', { ...opportunity, chanceitems })
  }
  expect((await create('8.899')).status).not.toBe(0)
  const { data: chanceId } = await create('8.9')
  // This is the kept object itself, not a copy. The last check reads it again after the change, so
  // the server has to update the line in place.
  const [item] = server.world.opportunities[0].items
  expect(item).toMatchObject({ productUnitName: '千克', costPrice: 8.9, saleAmount: 26_700 })

  const line = { ...item, chanceId, productUnitCode: 'U01', quantity: 3 }
  const change = (salePrice: number) =>
    ask('car', 'POST chance/updateChanceItem', { chanceitems: [{ ...line, salePrice }] })
  expect((await change(8899)).status).not.toBe(0)
  expect((await change(8900)).status).toBe(0)
  expect(item).toMatchObject({ productUnitName: '公吨', costPrice: 8900, saleAmount: 26_700 })
})

test('keeps an opportunity to one price list, unless the sender may delete the earlier products', async () => {
  const { data: id } = await ask('car', 'POST chance/create', opportunity)
  const [chance] = server.world.opportunities
  // The location is taken from list 5003 and the price set far up at 100,000, so that neither of
  // them should be the reason for the refusal.
  const [{ locations }] = server.world.priceLists.find(one => one.id === 5003)!.items
  const line = { ...product, locations, salePrice: 1e5, quantity: 1 }
  const add = async (account: string, priceId: number) =>
    (await ask(account, 'POST chance/createChanceItems', { id, priceId, chanceitems: [line] }))
      .status
  expect(await add('manager', 5003)).not.toBe(0)
  // toMatchObject compares the length of arrays too, so [{}] stands for exactly one product: the
  // refused line was not added.
  expect(chance).toMatchObject({ priceId: 5001, items: [{}] })
  // The same account may add to the list already in use, which shows that the refusal above was
  // about the other list and not about the account.
  expect(await add('manager', 5001)).toBe(0)
  expect(await add('car', 5003)).toBe(0)
})

test.each(['manager', 'admin'])(
  'keeps the copy of a colleague’s opportunity as its form shows it: for %s',
  async account => {
    // The form is sent back unchanged by the account that asked for it. The department and owner
    // it shows must survive, rather than be replaced by those of the sender.
    const { data: form } = await ask<ChanceRecord>(account, 'GET chance/copy/40001')
    const { deptId, deptName, ownerName } = form
    const { data: id } = await ask(account, 'POST chance/create', form)
    const { data: copy } = await ask(account, `POST chance/getChanceDetail/${id}`)
    expect(copy).toMatchObject({ deptId, deptName, ownerName })
  },
)

test('lets nobody change the products of an opportunity of others, or of a closed one', async () => {
  const { data: id } = await ask('car', 'POST chance/create', opportunity)
  const [chance] = server.world.opportunities
  const [item] = chance.items
  const change = { chanceitems: [{ ...item, chanceId: id, salePrice: 10_000 }] }
  const status = async (account: string) =>
    (await ask(account, 'POST chance/updateChanceItem', change)).status
  expect(await status('engineering')).not.toBe(0)
  // Closes the opportunity directly in the kept data. It is opened again below, where the same
  // change passes, so the lock alone explains the second refusal.
  chance.lockStatus = 1
  expect(await status('car')).not.toBe(0)
  // Neither refused request may have touched the price. It was sent as the string '9000' and is
  // kept as a number.
  expect(item.salePrice).toBe(9000)
  chance.lockStatus = 0
  expect(await status('car')).toBe(0)
})

const units = [
  { code: 'U01', name: '公吨' },
  { code: 'U02', name: '千克' },
]
/** 2.25 tons are needed for 1.5 kg in each car. */
test.each([
  ['what was needed', 2.25, 'U01', 3],
  ['the same in kilograms', 2250, 'U02', 3000],
  ['what somebody has typed', 5, 'U01', 5],
  ['the same figure in another unit', 2.25, 'U02', 2.25],
])('has %s follow a corrected weight, or stay', async (_, quantity, productUnitCode, expected) => {
  const line = { ...product, quantity, productUnitCode, units }
  // The second line has a quantity of 0 and must stay at 0, while the first may follow the weight.
  const { data: id } = await ask('car', 'POST chance/create', {
    ...opportunity,
    chanceitems: [line, { ...line, quantity: 0 }],
  })
  // From 1.5 to 2 kg the need grows to 2.25 × 2 / 1.5 = 3 tons, or 3000 kg. A quantity of 5, or of
  // 2.25 kg, was not the former need and therefore stays.
  await ask('car', 'POST chance/updateCarChance', { ...opportunity, id, compWeight: 2 })
  const [{ items }] = server.world.opportunities
  expect(items).toMatchObject([
    { quantity: expected, saleAmount: expected * 9000 },
    { quantity: 0, saleAmount: 0 },
  ])
})

// Only one line carries the needed quantity. Removing an empty line changes nothing, but removing
// the filled one passes the need on to the next: 2.25 t × 8900 = 20,025.
test('sells one product of car material, and the next one where that has gone', async () => {
  const { data: id } = await ask('car', 'POST chance/create', opportunity)
  const [chance] = server.world.opportunities
  const more = { ...product, salePrice: 8900, quantity: 0, units, productUnitCode: 'U01' }
  await ask('car', 'POST chance/createChanceItems', {
    id,
    priceId: 5001,
    chanceitems: [more, more],
  })
  const amounts = () => chance.items.map(({ saleAmount }) => saleAmount)
  expect(amounts()).toEqual([27_000, 0, 0])
  // The id of the product is renamed to item, because id already means the opportunity here.
  const remove = ({ id: item }: { id: number }) =>
    ask('car', 'POST chance/deleteChanceItem', { id, chanceitems: [{ id: item }] })
  await remove(chance.items[1])
  expect(amounts()).toEqual([27_000, 0])
  await remove(chance.items[0])
  expect(amounts()).toEqual([20_025])
})

test.each([
  ['moves', 'chance/getCalculationRate', { chanceId: 40_001, code: 3 }],
  ['loses', 'chance/chanceClose', { id: 40_001, closeReson: '1' }],
])('an opportunity names whoever %s it as who changed it last', async (_, path, body) => {
  // Kept as a live object, so the checks after the request see what the server has written to it.
  const chance = server.world.opportunities.find(({ id }) => id === 40_001)!
  expect(await ask('admin', `POST ${path}`, body)).toMatchObject({ status: 0 })
  expect(chance.updater).toBe(memberOf('admin').id)
  expect(chance.updateTime).toBeGreaterThan(Date.now() - 60_000)
})

test('the feed of an opportunity tells of another stage, and not of the same one', async () => {
  const chance = server.world.opportunities.find(({ id }) => id === 40_001)!
  // Taken once before the loop, so the figures in the rows are totals: still 0 notes after the
  // current stage is sent again, then 1 after the move to stage 3.
  const { length } = server.world.notes
  for (const [code, more] of [
    [chance.stageCode, 0],
    [3, 1],
  ]) {
    await ask('admin', 'POST chance/getCalculationRate', { chanceId: 40_001, code })
    expect(server.world.notes).toHaveLength(length + more)
  }
})
