// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { stagesOf } from '../../server/business/stages'
import { daysAgo } from '../../server/time'
import { ask, memberOf, server, startServer } from './ask'

// The tests edit records in server.world directly and lean on fixed ids such as 2001 and 2005, so
// a fresh start comes before each of them.
beforeEach(startServer)

interface Row {
  id: number
  ownerName: string
}
/**
 * The account decides whose view is asked for and ptype which list. The status of the answer is
 * dropped, so a refused call shows up here only as data that doesn't fit.
 */
const named = async (account: string, ptype: string) =>
  (await ask<Row[]>(account, 'POST customer/list/1/1000', { ptype })).data

test('everybody finds the customers of their pools, their own, and those that they take part in', async () => {
  const [first] = await named('car', '1')
  // Comparing sets ignores how many customers there are, yet an empty list would still fail, as
  // its set lacks the one name. List '1' thus holds the asker's own customers and nobody else's.
  expect(new Set((await named('car', '1')).map(row => row.ownerName))).toEqual(new Set(['陈晓']))
  // List '0' has to be strictly longer than the asker's own list, so it must bring in customers of
  // other owners as well.
  expect((await named('car', '0')).length).toBeGreaterThan((await named('car', '1')).length)
  // Both checks run before the team grows. Without them, the same customer turning up later would
  // not prove that joining the team made the difference.
  expect((await named('engineering', '0')).some(({ id }) => id === first.id)).toBe(false)
  expect(await ask('engineering', `GET customer/${first.id}`)).toMatchObject({
    status: 600,
    data: null,
  })

  // 1002 is the member behind the engineering account. From here on the same request that was
  // answered with 600 has to succeed.
  await ask('car', 'POST member/league/batchAdd/Customer', [
    { resourceId: first.id, league: 1002, withOther: [] },
  ])
  expect(await named('engineering', '3')).toContainEqual(expect.objectContaining({ id: first.id }))
  expect(await ask('engineering', `GET customer/${first.id}`)).toMatchObject({
    status: 0,
    data: { id: first.id },
  })
  // The test doesn't add the manager to the team, yet list '5' shows them this customer too.
  expect(await named('manager', '5')).toContainEqual(expect.objectContaining({ id: first.id }))
})

test('a customer waits for its owner once nobody has followed it up for a week', async () => {
  const { customers, notes, visitReports } = server.world
  const { data: id } = await ask<number>('car', 'POST customer', { fullName: '海棠', poolId: 501 })
  const waits = async () => (await named('car', '4')).some(row => row.id === id)
  expect(await waits()).toBe(false)
  // A new customer goes to the front of the array, so index 0 is the one just created. Eight days
  // put it past the week; nothing else about it changes, so age alone turns the answer from false
  // to true.
  customers[0].createTime = daysAgo(8)
  expect(await waits()).toBe(true) // though the system has just written down who entered it
  // The note about the entry is there and fresh. If notes of recordType 0 counted as a follow-up,
  // the check above would have been false.
  expect(notes[0]).toMatchObject({ of: id, recordType: 0 })

  // The visit lies one day back, well within the week. Both calls send this same report, so
  // isSubmit is the one difference between them: a draft leaves the customer waiting, a submitted
  // report ends the wait.
  const report = { customId: id, visitDate: daysAgo(1), developStage: '11' }
  await ask('car', 'POST visit/create', { ...report, isSubmit: 0 })
  expect(await waits()).toBe(true)
  await ask('car', 'POST visit/create', { ...report, isSubmit: 1 })
  // Reports are appended, so the newest one is last, while the newest customer and the newest note
  // are found at index 0.
  expect(visitReports.at(-1)).toMatchObject({ customId: id, states: '1' })
  expect(await waits()).toBe(false)
})

test('an opportunity that is won or new waits for nobody', async () => {
  const chance = server.world.opportunities.find(({ ownerId }) => ownerId === 1002)!
  // splice empties the array in place, so the server, which may hold the same array, sees it empty
  // too. A note left over could count as a follow-up and hide the opportunity from the list.
  server.world.notes.splice(0)
  const waits = async () => {
    // A pageSize of 0 still has to bring rows, since the first check below looks for the
    // opportunity among them.
    const query = { type: 'SevenNoFollowedUp', pageSize: 0 }
    const { data } = await ask<Row[]>('engineering', 'POST chance/query', query)
    return data.some(({ id }) => id === chance.id)
  }
  // The same open opportunity is tried on both sides of the week: created 8 days ago it waits,
  // created 6 days ago it does not.
  Object.assign(chance, { createTime: daysAgo(8), closeFlag: 0, stageCode: 1 })
  expect(await waits()).toBe(true)
  chance.createTime = daysAgo(6)
  expect(await waits()).toBe(false)
  // Won means here that the last stage is reached with its sub-steps done, while closeFlag is
  // still 0. The age goes back to 8 days, because with 6 days the answer would be false anyway and
  // prove nothing.
  const { code, subChanceStages } = stagesOf(chance.serviceTypeCode).at(-1)!
  const doneSteps = subChanceStages!.map(step => step.code)
  Object.assign(chance, { createTime: daysAgo(8), stageCode: code, doneSteps })
  expect(await waits()).toBe(false)
})

test.each([
  ['PUT customer/lock/2001', undefined],
  ['DELETE customer/2001', undefined],
  ['POST customer/withdraw/2001', undefined],
  ['PUT customer/returnocean', { id: 2001, rejReason: '其它' }],
  ['PUT customer/modify', { id: 2001, intro: '改' }],
  [
    'POST contact/create',
    {
      name: '甲',
      contactDept: '乙',
      resourceType: 'Customer',
      resourceId: 2001,
      srcType: 'Customer',
      srcId: 2001,
    },
  ],
  ['PUT contact/update', { id: 20_001, name: '甲' }],
  ['POST demand/create', { custId: 2001, material: 'PP' }],
  ['POST DynamicNote/Create', { operClass: 0, operId: 2001, recordType: 1, operContent: '你好' }],
  ['POST customer/credentials/2001/90002', undefined],
])('a colleague of the same pool is refused %s', async (request, body) => {
  // The snapshot is text because the server changes its records in place. Kept references would be
  // compared with themselves and hide a change.
  const before = JSON.stringify([
    server.world.customers,
    server.world.contacts,
    server.world.demands,
    server.world.notes,
  ])
  // Refusals carry different codes, such as 1, 600 or the text '601', so the test asks merely that
  // the status isn't 0. The comparison that follows shows that nothing was written before the
  // refusal.
  expect((await ask('li.fang', request, body)).status).not.toBe(0)
  expect(
    JSON.stringify([
      server.world.customers,
      server.world.contacts,
      server.world.demands,
      server.world.notes,
    ]),
  ).toBe(before)
})

test('a customer walks from its creation through approval, lock and pool to the next owner', async () => {
  // The blanks around the name and the pool id given as text are deliberate input: the name has to
  // come back trimmed, and the text '501' has to be accepted as a pool.
  const record = {
    fullName: ' 嘉兴海棠塑业 ',
    poolId: '501',
    regTime: '2010-03-01',
    demands: [{ material: 'PP' }],
    contact: { name: '宋雅', tel: '1' },
    addrs: [{ addressCode: '', locations: '南湖路', def: '1' }],
  }
  // The pool is the one thing changed in this record, so the 400 is about pool 502, which this
  // account can't enter customers into.
  expect(await ask('car', 'POST customer', { ...record, poolId: '502' })).toMatchObject({
    status: 400,
  })
  const { data: id } = await ask('car', 'POST customer', {
    ...record,
    submitType: '1',
    approver: 1201,
  })
  // The account can be chosen because the customer changes hands at the end, and the next owner
  // has to read it through the same request.
  const read = async (account = 'car') =>
    (await ask(account, `GET customer/${id}`)) as { status: number; data: Record<string, unknown> }
  // The picked day 2010-03-01 is kept as 10:00 UTC; months count from 0, so 2 is March. That
  // moment is 00:00 in Honolulu and 23:00 in Auckland, hence the same date in both. The single
  // address has become the default one.
  expect((await read()).data).toMatchObject({
    fullName: '嘉兴海棠塑业',
    approvalViewStatus: '2',
    approverName: '沈悦',
    regTime: Date.UTC(2010, 2, 1, 10),
    defAddr: { locations: '南湖路' },
  })
  expect((await named('car', '0'))[0].id).toBe(id)
  // The same record a second time is refused, so resending the form doesn't leave two customers of
  // one name in the pool.
  expect(await ask('car', 'POST customer', record)).toMatchObject({ status: 400 })
  // The contact and the demand sent along with the customer show up as things linked to it. The
  // order of the keys is compared too.
  expect(
    Object.keys((await ask('car', `GET member/res_link/targets/Customer/${id}`)).data),
  ).toEqual(['Contact', 'Requirement'])

  // While the approval is pending, a change is refused. Withdrawing takes the view status from '2'
  // back to '1'.
  expect((await ask('car', 'PUT customer/modify', { id, fullName: '新名' })).status).toBe(1)
  await ask('car', `POST customer/withdraw/${id}`)
  expect((await read()).data).toMatchObject({ approvalViewStatus: '1', enable: '0' })
  // The approval is written straight into the record, which is still at index 0 because no other
  // customer has been created since. With '4' in place, handing it in again gets 9999.
  server.world.customers[0].approvalStatus = '4' // approved on the computer
  expect((await ask('car', 'PUT customer', { id, submitType: '1', approver: 1201 })).status).toBe(
    9999,
  )
  // An approved customer still takes a new intro, and a country as long as none was given; the
  // record above had none.
  await ask('car', 'PUT customer/modify', { id, intro: '改过', country: 'DE' })
  // It has a name and a country by now: nothing of such a change is kept.
  for (const settled of [{ fullName: '新名' }, { country: 'FR' }, { credentials: '1' }]) {
    // Every round pairs the harmless intro '又改' with one settled field. The intro must stay '改过'
    // afterwards, which shows that a refused change isn't saved in part.
    const refused = await ask('car', 'PUT customer/modify', { id, intro: '又改', ...settled })
    expect(refused).toMatchObject({ status: 1, message: expect.stringContaining('已审批通过') })
  }
  expect((await read()).data).toMatchObject({
    fullName: '嘉兴海棠塑业',
    intro: '改过',
    country: 'DE',
  })

  await ask('car', `PUT customer/lock/${id}`)
  // The second lock is answered with the text '601', not a number, and toBe tells the two apart.
  expect((await ask('car', `PUT customer/lock/${id}`)).status).toBe('601')
  expect((await ask('car', `DELETE customer/${id}`)).status).toBe(1)
  // The customer is still locked here: the lock stands in the way of deleting, but not of
  // returning it to the pool.
  await ask('car', 'PUT customer/returnocean', { id, rejReason: '其它' })
  // Once in the pool, the customer is closed to its former owner under the customer path and is
  // found through custocean, with its reason and a first count of returns.
  expect((await read()).status).toBe(600)
  expect((await ask('car', 'POST custocean/list/1/100', {})).data).toContainEqual(
    expect.objectContaining({ id, rejReason: '其它', rejTotalCount: 1 }),
  )
  expect((await ask('engineering', `PUT custocean/receive/${id}`)).status).toBe(600)
  const { contacts } = server.world
  // A copy of the contact under another owner, 1101. It is pushed to the end so that index 0 stays
  // the contact created with the customer. Taking the customer over moves the former owner's
  // contact and must leave the colleague's alone.
  const ofColleague = { ...contacts[0], ownerId: 1101 }
  contacts.push(ofColleague)
  await ask('li.fang', `PUT custocean/receive/${id}`)
  expect((await read('li.fang')).data).toMatchObject({ ownerName: '李芳', hold: true })
  expect(contacts[0]).toMatchObject({ name: '宋雅', ownerName: '李芳' })
  expect(ofColleague.ownerId).toBe(1101)
})

// In the allocation paths the member comes first and the customer second: allocation/1004/2005
// gives customer 2005 to member 1004.
test.each([
  ['somebody of another pool', 'engineering', 'receive/2005'],
  ['somebody who may not allocate', 'car', 'allocation/1001/2005'],
  ['a leader, for somebody who is none of their people', 'manager', 'allocation/1004/2005'],
])('a customer stays in the pool when %s asks for it', async (_, account, path) => {
  expect((await ask(account, `PUT custocean/${path}`)).status).not.toBe(0)
  expect(server.world.customers.find(({ id }) => id === 2005)!.pooled).toBe(true)
})

test('the owner of a locked customer of the demo can unlock it', async () => {
  const locked = server.world.customers.filter(customer => customer.locked === '1')
  // Without this check the loop would pass unnoticed if the demo had no locked customer.
  expect(locked).not.toEqual([])
  for (const { id, ownerId } of locked) {
    const { account } = server.world.staff.find(member => member.id === ownerId)!
    expect(await ask(account, `GET customer/${id}`)).toMatchObject({ data: { enable: '1' } })
    expect(await ask(account, `PUT customer/unLock/${id}`)).toMatchObject({ status: 0 })
  }
})

/**
 * Turns an inbox into pairs of text and target, newest first. The target joins code and id as
 * text: code '0' and id 2001 give '02001'.
 */
const newsOf = (account: string) =>
  server.world.inboxes
    .get(memberOf(account).id)!
    .notices.map(({ eventDesc, resourceCode, resourceId }) => [
      eventDesc,
      resourceCode + resourceId,
    ])

test('whoever gains or loses a record hears of it, but never of their own deeds', async () => {
  // The inboxes are emptied first, so the exact lists below hold nothing but what this test
  // causes.
  for (const inbox of server.world.inboxes.values()) inbox.notices = []
  const customer = '客户“上海恒泰汽车零部件有限公司”'
  const joining = [{ resourceId: 2001, league: 1002, withOther: [] }]
  await ask('car', 'POST member/league/batchAdd/Customer', joining)
  // Adding the same member again must not tell them a second time, so one notice is expected after
  // two calls.
  await ask('car', 'POST member/league/batchAdd/Customer', joining)
  expect(newsOf('engineering')).toEqual([[`将您加入了${customer}的团队`, '02001']])
  await ask('car', 'DELETE member/league/del/Customer', { resourceId: 2001, league: 1002 })
  // The notice about the removal points at member 1001, who did it, and not at the customer, which
  // the receiver has just lost.
  expect(newsOf('engineering')[0]).toEqual([`将您移出了${customer}的团队`, 'U1001'])

  await ask('car', 'POST customer/changeowner', { custId: 2001, destOwnerId: 1101 })
  expect(newsOf('wang.wei')).toEqual([[`将${customer}转移给了您`, '02001']])
  // This account did everything so far, so its inbox must still be empty. It fills only when
  // somebody else acts on its records.
  expect(newsOf('car')).toEqual([])

  // The former owner can't open the opportunity any more.
  const { id, title } = server.world.opportunities.find(({ ownerId }) => ownerId === 1001)!
  const transfer = { chanceId: id, targetOwnerId: 1003, isPersist: '0' }
  await ask('admin', 'POST chance/chanceTransform', transfer)
  expect(newsOf('car')).toEqual([[`将您的销售机会“${title}”转移给了周建国`, 'U1003']])

  await ask('manager', 'PUT custocean/allocation/1102/2005')
  expect(newsOf('li.fang')).toEqual([
    [expect.stringMatching(/^从公海将客户“.+”分配给了您$/), '02005'],
  ])

  // The owner adds a team mate before the customer goes back to the pool, so that both the owner
  // and the mate lose it. Both notices then carry 'S2005' in place of '02005'.
  await ask('li.fang', 'POST member/league/batchAdd/Customer', [{ resourceId: 2005, league: 1101 }])
  await ask('admin', 'PUT customer/returnocean', { id: 2005, rejReason: '其它' })
  for (const account of ['li.fang', 'wang.wei']) {
    expect(newsOf(account)[0]).toEqual([expect.stringMatching(/^将客户“.+”退回了公海$/), 'S2005'])
  }
})

test('an opportunity that moves with its customer names its new owner once', async () => {
  const { id, customerId } = server.world.opportunities.find(({ ownerId }) => ownerId === 1001)!
  // The next owner joins the team before the transfer. That is the case in which they could end up
  // listed twice, as a mate and as the owner.
  await ask('car', 'POST member/league/batchAdd/Chance', [{ resourceId: id, league: 1101 }])
  // With '2' in resTypeLimts the opportunities move along with the customer; a transfer without
  // the field leaves them with the former owner.
  const transfer = { custId: customerId, destOwnerId: 1101, resTypeLimts: ['2'] }
  await ask('car', 'POST customer/changeowner', transfer)
  const { data } = await ask<{ league: number }[]>(
    'wang.wei',
    `GET member/league/list/Chance/${id}`,
  )
  expect(data.map(({ league }) => league)).toEqual([1101])
})

test('whoever takes an opportunity over works with its customer, too', async () => {
  const chance = server.world.opportunities.find(({ ownerId }) => ownerId === 1002)!
  const address = { resourceType: '0', resourceId: chance.customerId, locations: '南湖路' }
  // The refusal comes first, so the success of the very same request after the transfer can be put
  // down to the opportunity alone.
  expect((await ask('car', 'POST deliveryaddr', address)).status).not.toBe(0)
  const transfer = { chanceId: chance.id, targetOwnerId: 1001, isPersist: '0' }
  await ask('engineering', 'POST chance/chanceTransform', transfer)
  expect(await ask('car', 'POST deliveryaddr', address)).toMatchObject({ status: 0 })
})

test('an opportunity takes the contacts of its own customer alone', async () => {
  const { contacts, opportunities } = server.world
  const { id: chanceId, customerId } = opportunities.find(({ ownerId }) => ownerId === 1001)!
  const search = 'POST contact/selectContactByName'
  const { data } = await ask<Row[]>('car', search, { name: '', chanceId, pageSize: 1000 })
  const own = contacts.filter(contact => contact.customerId === customerId)
  // Ids are compared in order, so a missing, foreign or extra contact fails, and so does another
  // sequence.
  expect(data.map(({ id }) => id)).toEqual(own.map(({ id }) => id))
  // This contact belongs to the asker as well. The refusal can therefore not be about ownership,
  // only about the contact's customer.
  const other = contacts.find(one => one.ownerId === 1001 && one.customerId !== customerId)!
  const answer = await ask('car', `POST contact/addContact/${chanceId}/${other.id}`)
  expect(answer.message).toBe(`${other.name}属于其他客户`)
})

test('the records of both lines offer a leader the colleagues of their own line', async () => {
  const { carOrders, orders, opportunities } = server.world
  const [car, engineering] = [1, 2].map(type =>
    opportunities.find(({ serviceTypeCode }) => serviceTypeCode === type)!,
  )
  // One owner for the four records rules out that the department is taken from the owner: 10 or 20
  // has to come from the line of the record itself.
  for (const record of [car, engineering, carOrders[0], orders[0]]) record.ownerId = 1003
  const lineOf = async (request: string) =>
    (await ask<{ deptCenterId: number }>('manager', request)).data.deptCenterId
  expect([
    await lineOf(`POST chance/getChanceDetail/${car.id}`),
    await lineOf(`POST chance/getChanceDetail/${engineering.id}`),
    await lineOf(`GET order/${carOrders[0].id}`),
    await lineOf(`GET order/${orders[0].id}`),
  ]).toEqual([10, 20, 10, 20])

  // Both accounts send the same query for department 20. The leader is offered 1001 and 1002, the
  // other account not 1001, so the answer depends on who asks and not on deptId alone.
  const offered = async (account: string) => {
    const query = { busiFlag: 'false', deptId: 20, name: '' }
    const { data } = await ask<Row[]>(account, 'POST member/member/select/all', query)
    return data.map(({ id }) => id)
  }
  expect(await offered('manager')).toEqual(expect.arrayContaining([1001, 1002]))
  expect(await offered('engineering')).not.toContain(1001)
})

// The bodies are functions because the customer's id is looked up in the running world, after this
// table has been built.
test.each([
  [
    'the next owner',
    'POST customer/changeowner',
    (custId: number) => ({ custId, destOwnerId: 1002, resTypeLimts: ['a'] }),
  ],
  [
    'a new member of the team',
    'POST member/league/batchAdd/Customer',
    (resourceId: number) => [{ resourceId, league: 1002, withOther: ['CustomVisit'] }],
  ],
])(
  '%s reads the reports about the visits to a customer, but no drafts',
  async (_, request, body) => {
    const { customers, visitReports } = server.world
    const customer = customers.find(({ ownerId, pooled }) => ownerId === 1001 && !pooled)!
    // Two reports of the same author are turned into a submitted one and a draft about one
    // customer, so that they differ in what matters here: states, submitTime and cc.
    const [submitted, draft] = visitReports.filter(({ creator }) => creator === 1001)
    Object.assign(submitted, { customId: customer.id, states: '3', submitTime: 1, cc: '1101' })
    Object.assign(draft, { customId: customer.id, states: '0', submitTime: null, cc: '' })
    expect(await ask('car', request, body(customer.id))).toMatchObject({ status: 0 })
    // The new reader is appended to the comma-separated list, '1101' becoming '1101,1002', while
    // the draft's list stays as it was.
    expect([submitted.cc, draft.cc]).toEqual(['1101,1002', ''])
    const read = await ask('engineering', `GET visit/getDetail/${submitted.id}`)
    expect(read).toMatchObject({ status: 0 })
  },
)

test('a customer keeps their 客户属性 in the pool', async () => {
  const [{ id }] = await named('car', '1')
  const customer = server.world.customers.find(one => one.id === id)!
  // The customer is put in the pool after list '1' has supplied its id, since that list holds
  // owned customers. The class R02 must still be shown by its name.
  Object.assign(customer, { resClass: 'R02', pooled: true })
  expect((await ask('car', `GET custocean/${id}`)).data).toMatchObject({ typeName: '间接客户' })
})

test('whoever takes over a customer sees the opportunities that stayed with the former owner', async () => {
  const { id } = server.world.opportunities.find(one => one.customerId === 2001)!
  const seenBy = async (account: string, call: string, query: object) =>
    (await ask<{ id: number }[]>(account, call, query)).data.map(row => row.id)
  // No resTypeLimts is sent, so the opportunity stays with the former owner. The new owner of the
  // customer can look it up by id and open it, but doesn't find it in their own list and can't
  // delete it.
  await ask('car', 'POST customer/changeowner', { custId: 2001, destOwnerId: 1101 })
  expect(await seenBy('wang.wei', 'POST chance/queryChanceIdList', { chanceId: [id] })).toEqual([
    id,
  ])
  expect(await ask('wang.wei', `POST chance/getChanceDetail/${id}`)).toMatchObject({ status: 0 })
  expect(await seenBy('wang.wei', 'POST chance/query', { pageSize: 100 })).not.toContain(id)
  expect(await ask('wang.wei', 'DELETE chance/deleteChance', { id })).not.toMatchObject({
    status: 0,
  })
})
