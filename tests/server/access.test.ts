// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { submittedSeenBy } from '../../server/business/access.ts'
import { ask, memberOf, server, startServer } from './ask'

beforeEach(startServer)

/** A customer of car material, and a salesperson who has nothing to do with it. */
const customer = { id: 2001, name: '上海恒泰汽车零部件有限公司' }
const outsider = 'engineering'

// Requests that read something of customer 2001 by different ways: by its id, its team, its
// addresses, its notes, its name and its contacts.
test.each([
  [`GET customer/${customer.id}`],
  [`GET customer/credentials/${customer.id}`],
  [`GET member/league/list/Customer/${customer.id}`],
  ['POST deliveryaddr/list/0/2001/1/10'],
  ['POST DynamicNote/GetList/10000/1', { operClass: 0, operId: customer.id }],
  ['POST customer/fullname/poolId/1/20', { fullName: '恒泰', poolId: 501 }],
  ['POST contact/queryContactIdList', { contactId: [20_001] }],
])('an outsider learns nothing from %s', async (request, body?: object) => {
  // An answer without data counts as an empty list, so a refusal and an empty result pass alike.
  const seenBy = async (account: string) => (await ask(account, request, body)).data ?? []
  // The salesperson for car material has to get something first; otherwise an empty answer to the
  // outsider would prove nothing.
  expect(await seenBy('car')).not.toEqual([])
  expect(await seenBy(outsider)).toEqual([])
})

test('an outsider does not find out which names are taken, but whoever may rename a customer does', async () => {
  const isFree = (fullName: string, id?: number) =>
    ask(outsider, 'POST customer/exist', { fullName, poolId: 501, id })
  // Whole answers are compared, so not even the message may differ between a taken name and a free
  // one.
  expect(await isFree(customer.name)).toEqual(await isFree('没有这个名称'))

  // From here on the outsider belongs to the customer's team with level 2. Asking with the
  // customer's id now gets a true answer: 0 for a free name, 1 for that of another customer.
  server.world
    .matesOf('Customer', customer.id)
    .push({ league: 1002, level: 2, hasDynamicNoteRight: true })
  expect(await isFree('没有这个名称', customer.id)).toMatchObject({ status: 0 })
  expect(await isFree(server.world.customers[4].fullName, customer.id)).toMatchObject({ status: 1 })
})

test('nobody gets at a customer by way of a record of their own', async () => {
  const { id } = server.world.opportunities.find(({ ownerId }) => ownerId === 1002)!
  const contact = { name: '宋雅', contactDept: '采购部', resourceType: 'Customer' }
  // Names the outsider's own opportunity as the source but the other customer as the owner of the
  // contact. Having a right to the first may not open the second.
  const place = { resourceId: customer.id, srcType: 'Chance', srcId: id }
  await ask(outsider, 'POST contact/create', { ...contact, ...place })
  expect(server.world.contacts[0].customerId).not.toBe(customer.id)
})

// The applicant, the reviewer, both people in copy, the manager and the administrator may read it;
// two other members may not.
test.each([
  ['car', true],
  ['li.fang', true],
  ['wang.wei', true],
  ['liu.yang', true],
  ['manager', true],
  ['admin', true],
  ['engineering', false],
  ['shen.yue', false],
])('a report that was submitted with copies is open to %s: %s', (account, isOpen) => {
  // The first of the three reviews the report, and the other two receive copies, kept as ids
  // joined by commas.
  const [reviewId, ...copies] = ['li.fang', 'wang.wei', 'liu.yang'].map(name => memberOf(name).id)
  const report = { id: 7, creator: memberOf('car').id, reviewId, cc: copies.join(',') }
  // Wrapped in a function, because toThrow has to make the call itself. The id is passed as text
  // and must still find the number 7.
  const read = () => submittedSeenBy(server.world, memberOf(account), [report], '7')
  if (isOpen) expect(read()).toBe(report)
  else expect(read).toThrow('您无权查看该数据')
})

test('what a member types never becomes a link', async () => {
  const link = '<a class="checkThis" type="U" id="1" operType="1">点我</a>'
  await ask('car', 'POST DynamicNote/Create', {
    operClass: 0,
    operId: customer.id,
    recordType: 1,
    operContent: `a<b ${link}`,
  })
  // The reason for giving a customer back ends up in a note too, so it is a second way in for
  // typed text.
  await ask('car', 'PUT customer/returnocean', { id: customer.id, rejReason: link })
  // The newest note stands first, so the return precedes the typed one.
  const [returned, typed] = server.world.notes
  for (const { operContent } of [returned, typed]) {
    expect(operContent).toContain('点我')
    // Looks for a less-than sign and a letter, with checkThis following before any other angle
    // bracket. Replacing just the link's own bracket would not do: the match could then begin at
    // the b of 'a<b '.
    expect(operContent).not.toMatch(/<\w[^<>]*checkThis/)
  }
  expect(typed.operContent).toContain('a<b ')
})

test.each([
  [
    'a colleague in the team',
    'POST member/league/batchAdd/Customer',
    [{ resourceId: 2001, league: 1002 }],
  ],
  [
    'the rights of a member',
    'PUT member/league/toEditor/Customer',
    { resourceId: 2001, league: 1003 },
  ],
  ['a decision about trial material', 'POST tryModelAppl/approve', undefined],
])('an outsider does not change %s', async (_, request, body?: object) => {
  const { world } = server
  // Gives 1003 a place in the team, so that there is a member whose rights could be changed.
  world.matesOf('Customer', customer.id).push({ league: 1003, level: 1, hasDynamicNoteRight: true })
  const waiting = world.trialMolds.find(({ status }) => status === '待审阅')!
  // The row about trial material has no body of its own, since the id is known only once the
  // server has started, after the table is built.
  expect(await ask(outsider, request, body ?? { id: waiting.id })).toMatchObject({ status: 1 })
})

test('whoever adds a colleague to a customer gives away nothing of others', async () => {
  const chance = server.world.opportunities.find(
    ({ ownerId }) => ownerId === memberOf(outsider).id,
  )!
  // Puts the outsider's opportunity under the shared customer. Joining with 'Chance' must not hand
  // the right to it to somebody who hasn't got it.
  chance.customerId = customer.id
  const joining = { resourceId: customer.id, league: memberOf('car').id, withOther: ['Chance'] }
  await ask('car', 'POST member/league/batchAdd/Customer', [joining])
  expect(await ask('car', `GET member/league/right/Chance/${chance.id}`)).toMatchObject({
    data: 'NONE',
  })
})

test('an outsider does not learn which opportunity an order came from', async () => {
  // Needs an order that did come from an opportunity, or there would be nothing to withhold.
  const order = server.world.orders.find(({ chanceIds }) => chanceIds?.length)!
  const links = await ask('car', `GET member/res_link/targets/Orders/${order.id}`)
  expect(links).toMatchObject({ message: '您不在该工程料订单的团队中', data: null })
})

const contact = { id: 20_001, name: '宋雅', contactDept: '采购部' }
const sold = { salePrice: 1e5, quantity: 1 }
test.each<[string, string, object | undefined, string]>([
  ['engineering', 'GET contact/getDetail/20001', undefined, '该联系人不存在'],
  ['manager', 'PUT contact/update', contact, '只能修改自己的联系人'],
  ['manager', 'POST chance/updateCarChance', { id: 40_001 }, '您没有该操作的权限'],
  ['manager', 'POST chance/updateChanceItem', sold, '您没有该操作的权限'],
  ['manager', 'GET chance/locked/40001', undefined, '您没有该操作的权限'],
  ['engineering', 'POST chance/deleteChance', { id: 40_003 }, '锁定的销售机会不能删除'],
  ['manager', 'GET report/recall/76002', undefined, '只能撤回自己的工作报告'],
])('%s may not %s %j', async (account, request, body, message) => {
  const [own, locked] = [40_001, 40_003].map(id =>
    server.world.opportunities.find(one => one.id === id)!,
  )
  // Locked for every row, though just the deletion of 40003 depends on it. That row is asked by
  // engineering, so that the lock is the reason given.
  locked.lockStatus = 1
  const chanceitems = [{ ...sold, chanceId: own.id, id: own.items[0].id }]
  // Rows without a body stay without one, as a GET can't carry it. The others get the item of
  // opportunity 40001 as well, which only some of them use.
  expect(await ask(account, request, body && { ...body, chanceitems })).toMatchObject({ message })
})
