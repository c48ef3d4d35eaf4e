/*
 * Sends product and price list requests to a test server under different accounts and checks who
 * may do what, and at which cost a product is offered. Tests usually send a request through `ask`,
 * read status 0 as success, and then look either at the reply or at what server.world keeps. They
 * share one valid product, which they spread and override to make the variant they need. Several
 * steps depend on the ones before them, since a product has to be entered, approved and only then
 * offered. Some tests edit kept records directly, so the server is started before each.
 */
import { beforeEach, expect, test } from 'vitest'
import type { OfferedProduct } from '../../src/records/product'
import { codeName } from '../../server/business/codes'
import { ask, memberOf, server, startServer, upload } from './ask'

beforeEach(startServer)

/**
 * Its approver, 1003, is the manager account. Tests that enter it as the manager must name another
 * approver, because an owner may not approve their own product.
 */
const product = {
  name: '聚丙烯',
  mark: 'PP X9',
  catagory: 301,
  supplierId: 6001,
  productPlace: '宁波',
  unitCode: 'U01',
  dangerousStr: '0',
  companyType: 'pd',
  auditPerson: '1003',
}

// Each row spoils one field of a valid product, so a refusal can be put down to that field. The
// first mark differs from 'PP T20' only in case, a full-width letter and a trailing space, and
// must still count as the same mark.
test.each([
  ['a mark that another product has', { mark: 'pp Ｔ20 ' }],
  ['an unknown class', { catagory: 1 }],
  ['an unknown supplier', { supplierId: 1 }],
  ['a danger without a class', { dangerousStr: '1' }],
  ['no company', { companyType: '' }],
  ['an approver who may not decide', { auditPerson: '1001' }],
])('takes no product with %s', async (_, wrong) => {
  const count = server.world.products.length
  const reply = await ask('car', 'POST product/pendingApprove', { ...product, ...wrong })
  expect(reply.status).not.toBe(0)
  // A refusal must also leave nothing behind, which the status alone would not show.
  expect(server.world.products).toHaveLength(count)
})

test('only its approver decides about a product, and only its owner changes it or takes it back', async () => {
  const [own, strange] = [await upload('manager'), await upload('engineering')]
  // The reply of an upload carries a '|' that has to go before the path can serve as an image
  // address.
  const imgUrls = [own, strange].map(({ files }) => files.replace('|', ''))
  const { data: id } = await ask('manager', 'POST product/pendingApprove', {
    ...product,
    imgUrls,
    auditPerson: '1004',
  })
  const kept = server.world.products[0]
  // Both images were sent, but only the one that the manager uploaded is kept; the one from
  // engineering is dropped.
  expect(kept).toMatchObject({ id, imgUrls: [imgUrls[0]], ownerId: 1003, audited: '0' })

  const decision = { id: String(id), reviewOpinion: '可以' }
  const change = { ...product, id, supplierId: 6002 }
  // Each row lets the wrong person act while the product waits for approval: its owner tries to
  // approve or change it, its approver to take it back, and others to do either.
  for (const [account, request, body] of [
    ['manager', 'PUT product/approve', decision],
    ['shen.yue', 'PUT product/reCall', decision],
    ['car', 'PUT product/approve', decision],
    ['admin', 'PUT product/reCall', { id }],
    ['admin', `GET product/refuse/${id}`],
    ['manager', 'PUT product/update', change],
  ] as const) {
    // The account stands in both arrays so that a failed comparison names who got through.
    expect([account, (await ask(account, request, body)).status]).not.toEqual([account, 0])
  }
  expect(kept).toMatchObject({ audited: '0', supplyId: 6001 })

  // The owner takes the product back here, which has to come before the update that sends it in
  // again for approval.
  await ask('manager', `GET product/refuse/${id}`)
  expect((await ask('car', 'PUT product/update', change)).status).not.toBe(0)
  const toOwner = { ...change, auditPerson: '1003' }
  // The named approver is compared with the product's owner, not with the sender: admin sends
  // this, but 1003 owns the product.
  expect(await ask('admin', 'PUT product/updateAndapprove', toOwner)).toMatchObject({
    message: '产品不能由其所有人审批',
  })
  await ask('manager', 'PUT product/updateAndapprove', { ...change, auditPerson: '1004' })
  expect(kept).toMatchObject({ audited: '0', supplyId: 6002 })
  await ask('admin', 'PUT product/approve', decision)
  expect(kept).toMatchObject({ audited: '1', approvalInfos: [{ result: '同意：可以' }] })
  const [news] = server.world.inboxes.get(memberOf('manager').id)!.notices
  expect(news).toMatchObject({ resourceId: id, eventDesc: '审批通过了产品“PP X9”' })
})

test('prices are for the people of their department, and for who leads them', async () => {
  const lists = server.world.priceLists
  const foreign = lists.find(({ ownerId }) => ownerId === memberOf('engineering').id)!
  const seen = async (account: string) =>
    (await ask(account, `GET pricelist/getPriceListDetail/${foreign.id}`)).status === 0
  expect([await seen('car'), await seen('engineering'), await seen('manager')]).toEqual([
    false,
    true,
    true,
  ])
  // The same list is tried through two other requests that take its id in the body, since hiding
  // the detail page alone would still give away the prices.
  const lines = { priceListId: foreign.id, productMark: '' }
  expect((await ask('car', 'POST pricelist/queryAllPriceDetail', lines)).status).not.toBe(0)
  expect((await ask('car', 'POST product/selectProducts', lines)).status).not.toBe(0)
  const { id: enpId } = server.world.customers.find(
    ({ fullName }) => fullName === foreign.customerName,
  )!
  for (const [request, body] of [
    ['POST pricelist/commonSearch', {}],
    ['POST pricelist/selectPrice', { enpId }],
  ] as const) {
    // A large page and the check that something came back make the absence of the foreign list
    // mean more than a short or empty reply.
    const { data } = await ask<object[]>('car', request, { ...body, pageSize: 100 })
    expect(data).not.toEqual([])
    expect(data).not.toContainEqual(expect.objectContaining({ id: foreign.id }))
  }
})

test('products cost what a price list says that the member may see', async () => {
  const costFor = async (account: string) => {
    const query = { keyWord: 'PP T20' }
    const { data } = await ask<OfferedProduct[]>(account, 'POST product/selectUsedProducts', query)
    return data[0].costPrice
  }
  // The first two price lists belong to different departments, and each holds its own cost for the
  // product searched here.
  const [ofCars, ofEngineering] = server.world.priceLists.map(({ items }) => items[0]?.costPrice)
  expect(await costFor('car')).toBe(ofCars)
  expect(await costFor('engineering')).toBe(ofEngineering)
  expect(await costFor('shen.yue')).toBeNull()
  // Once engineering's list is disabled the cost becomes null; it must not fall back to the other
  // department's.
  server.world.priceLists[1].useFlagStr = '停用'
  expect(await costFor('engineering')).toBeNull()
})

test('a new product is offered once it is approved, at a cost, whatever its mark is by then', async () => {
  const offered = async (keyWord: string) => {
    const query = { priceListId: 5001, keyWord }
    return (await ask<OfferedProduct[]>('car', 'POST product/selectProducts', query)).data
  }
  const { data: id } = await ask<number>('car', 'POST product/pendingApprove', product)
  expect(await offered('PP X9')).toEqual([])
  await ask('manager', 'PUT product/approve', { id, reviewOpinion: '' })
  expect(await offered('PP X9')).toMatchObject([{ id, costPrice: 8900 }])
  // The mark changes after approval while the id stays, so a cost that was looked up by mark would
  // be lost here.
  await ask('car', 'PUT product/update', { ...product, id, mark: 'PP X10' })
  expect(await offered('PP X10')).toMatchObject([{ id, costPrice: 8900 }])
  const lines = { priceListId: 5001, productMark: 'PP X10' }
  expect((await ask('car', 'POST pricelist/queryAllPriceDetail', lines)).data).toHaveLength(1)

  // The newest product stands first in the list, so this disables the one just entered.
  server.world.products[0].useFlagStr = '停用'
  expect(await offered('PP X10')).toEqual([])
})

test('nobody makes up what a barrel costs', async () => {
  const barrel = { ...product, unitCode: 'U05' }
  const { data: id } = await ask<number>('car', 'POST product/pendingApprove', barrel)
  await ask('manager', 'PUT product/approve', { id, reviewOpinion: '' })
  const query = { priceListId: 5001, keyWord: product.mark }
  const { data } = await ask<OfferedProduct[]>('car', 'POST product/selectProducts', query)
  // The cost is 0 here, whereas the same product entered in U01 was offered at 8900 above.
  expect(data).toMatchObject([{ id, costPrice: 0 }])
})

// The figure follows the unit: 8900 for a tonne is 8900 / 1000 = 8.9 for a kilogram. A barrel has
// no such ratio, so it offers no other unit and keeps the 8900 unconverted.
test.each([
  ['U01', ['公吨', '千克'], 8900],
  ['U02', ['公吨', '千克'], 8.9],
  ['U05', ['桶'], 8900],
])('a product in %s is offered in %s, and costs %s', async (unitCode, names, costPrice) => {
  server.world.products[0].unitCode = unitCode
  const query = { keyWord: 'PP T20' }
  const { data } = await ask<OfferedProduct[]>('car', 'POST product/selectUsedProducts', query)
  expect(data[0].units.map(({ name }) => name)).toEqual(names)
  expect(data[0]).toMatchObject({ unitName: codeName('DATA.UnitEnum', unitCode), costPrice })
})
