// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { VisitReportRecord, VisitReportRow } from '../../src/records/visitReport'
import { reachedStages } from '../../server/business/visits'
import { ask, memberOf, server, startServer } from './ask'

// Follows visit reports from draft through submission to review or withdrawal, and checks who can
// see and change them on the way. write creates a report and gives its id, while rowsOf and
// detailFor read it back as a given account. Other tests look at what the next report about the
// same customer takes over. The world is started anew for each test, and some tests change it
// directly to bring about a situation.
beforeEach(startServer)

/**
 * The Swedish format is YYYY-MM-DD in local time. An ISO string would give the day in UTC, which
 * can be another one around midnight.
 */
const today = () => new Date().toLocaleDateString('sv-SE')

/** A customer of the salesperson for car material that is still being developed. */
const customer = () =>
  server.world.customers.find(
    ({ ownerId, developState, pooled }) => ownerId === 1001 && developState === 0 && !pooled,
  )!

/**
 * A function, since customer() has to look into the server that was started for the test at hand.
 * The values make a complete report that is submitted at once, and callers override what they
 * need.
 */
const written = () => ({
  isSubmit: 1,
  visitDate: today(),
  customId: String(customer().id),
  summary: '第一行<br/>第二行',
  developStage: '1',
  cc: '1002',
})
/** Writes a report as the salesperson, and gives its id. */
async function write(more = {}) {
  // Stops here if the report was refused. Otherwise the last report in the world would be an older
  // one, and its id would mislead the test.
  const { message } = await ask('car', 'POST visit/create', { ...written(), ...more })
  expect(message).toMatch(/^(提交|保存)成功$/)
  return server.world.visitReports.at(-1)!.id
}
const rowsOf = async (account: string, searchType: string) =>
  (await ask<VisitReportRow[]>(account, 'POST visit/getList/0/1', { searchType })).data
const detailFor = (account: string, id: number) =>
  ask<VisitReportRecord>(account, `GET visit/getDetail/${id}`)

test('a report goes from draft to review, and those whom it concerns find it in their lists', async () => {
  const id = await write({ isSubmit: 0 })
  const listsWith = async () => {
    // Each account asks for the list that should concern it: the author for 1, the leader for 2,
    // the reader of a copy for 3 and the administrator for 0.
    const places = [
      ['car', '1'],
      ['manager', '2'],
      ['engineering', '3'],
      ['admin', '0'],
    ]
    const found = []
    for (const [account, scope] of places) {
      const row = (await rowsOf(account, scope)).find(one => one.id === id)
      if (row) found.push(`${account} ${row.statesId}`)
    }
    return found
  }
  expect(await listsWith()).toEqual(['car 0', 'admin 0'])

  // written() has isSubmit at 1, so this edit submits the draft as well.
  await ask('car', 'POST visit/edit', { ...written(), id })
  expect(await listsWith()).toEqual(['car 1', 'manager 1', 'engineering 1', 'admin 1'])
  // Kept as a reference to the entry itself, so that its status can be read again after the
  // review.
  const waiting = server.world.inboxes.get(1003)!.pending[0]
  expect(waiting).toMatchObject({ resourceCode: 'a', resourceId: id, status: false })

  await ask('manager', 'POST visit/review', { id, reviewOpinion: '很好' })
  // To someone without a part in it, the report answers 9999 and gives no data.
  expect(await detailFor('shen.yue', id)).toMatchObject({ status: 9999, data: null })
  expect(waiting.status).toBe(true)
  expect(server.world.inboxes.get(1001)!.notices[0]).toMatchObject({ resourceId: id })
  expect((await detailFor('car', id)).data).toMatchObject({
    states: '3',
    reviewOpinion: '很好',
    customName: customer().fullName,
    summary: '第一行<br/>第二行',
  })
})

// The status tells two refusals apart: 9999 for someone who can't see the report at all, and 1 for
// someone who may read it but not do this to it.
test.each([
  ['a stranger withdraws it', 'shen.yue', 'POST visit/withdraw', 9999],
  ['a reader of its copy withdraws it', 'engineering', 'POST visit/withdraw', 1],
  ['a reader of its copy reviews it', 'engineering', 'POST visit/review', 1],
  ['an administrator reviews it in place of its reviewer', 'admin', 'POST visit/review', 1],
  ['its author deletes it', 'car', 'POST visit/del', 1],
  ['its author changes it', 'car', 'POST visit/edit', 1],
])('a submitted report is refused when %s', async (_, account, request, status) => {
  const id = await write()
  // A deep copy is needed, because the stored report would be equal to itself even after a change.
  const before = structuredClone(server.world.visitReports.at(-1))
  const answer = await ask(account, request, { ...written(), id })
  expect(answer).toMatchObject({ status, data: null })
  expect(server.world.visitReports.at(-1)).toEqual(before)
})

test('what was withdrawn is a draft again, waits for nobody, and can be deleted', async () => {
  const id = await write()
  await ask('car', 'POST visit/withdraw', { id })
  expect(server.world.inboxes.get(1003)!.pending[0].status).toBe(true)
  expect(await detailFor('manager', id)).toMatchObject({ status: 9999 })
  // The reader of the copy gets 9999 here, not 1: once withdrawn, the report is out of their sight
  // again.
  expect(await ask('engineering', 'POST visit/del', { id })).toMatchObject({ status: 9999 })
  expect(await ask('car', 'POST visit/del', { id })).toMatchObject({ status: 0 })
  expect(await detailFor('car', id)).toMatchObject({ status: 9999 })
})

// The first case is a draft, so even a draft may not lie in the future. The others are submissions
// in which one field is empty.
test.each([
  ['拜访日期不能大于今天', { isSubmit: 0, visitDate: '2999-01-01' }],
  ['请选择拜访日期', { visitDate: '' }],
  ['请选择客户', { customId: '' }],
  ['请选择开发阶段', { developStage: '' }],
])('no report is kept that lacks what it must have: %s', async (message, more) => {
  const { length } = server.world.visitReports
  const report = { ...written(), ...more }
  expect(await ask('car', 'POST visit/create', report)).toMatchObject({ status: 1, message })
  expect(server.world.visitReports).toHaveLength(length)
})

test('the next report about a customer begins with the last one that was submitted', async () => {
  const id = await write({ addr: '苏州' })
  // This draft is newer than the submitted report, and must be passed over.
  await write({ addr: '宁波', isSubmit: 0 })
  const last = () => ask('car', `GET visit/getCustomDevelopStage/${customer().id}`)
  expect(await last()).toMatchObject({
    status: 0,
    data: { id, addr: '苏州', visitDate: expect.any(Number) },
  })
})

test('a report keeps its stage when the customer turns out to be of the other type', async () => {
  // The customer has type 0 when the report is written and type 1 when it is read again. The
  // expected values are the same both times, so neither the row nor the detail may follow the
  // current type.
  customer().custType = '0'
  const id = await write({ developStage: '2', missionObjectives: '201' })
  const rowAndTable = async () => {
    const row = (await rowsOf('car', '1')).find(one => one.id === id)!
    const { custTypeStr } = (await detailFor('car', id)).data
    return [row.developStage, row.missionObjectives, custTypeStr]
  }
  const reported = ['需求确认', ['确认月需求量'], 'trader']
  expect(await rowAndTable()).toEqual(reported)
  customer().custType = '1'
  expect(await rowAndTable()).toEqual(reported)
})

test('salespeople and their leader can name each other, in whichever division they are', async () => {
  const offered = async (account: string, name: string) => {
    // The query names the division of whoever asks, and people of another one have to be found
    // nonetheless.
    const { secondarySector } = memberOf(account)
    const query = { secondarySector, name }
    const request = 'POST member/member/selectMemberByVisit'
    return (await ask<object[]>(account, request, query)).data.length
  }
  expect(await offered('engineering', '周建国')).toBe(1)
  expect(await offered('manager', '林静')).toBe(1)
  // A fellow salesperson is neither leader nor led, and isn't offered.
  expect(await offered('engineering', '陈晓')).toBe(0)
})

test('a report that comes late says nothing newer about the stage of its customer', async () => {
  await write({ developStage: '13' })
  // Written second, but about an earlier visit. The day of the visit decides, so 13 stays ahead of
  // 11, both for the next report and in reachedStages.
  await write({ developStage: '11', visitDate: '2026-01-05' })
  const last = `GET visit/getCustomDevelopStage/${customer().id}`
  expect((await ask<VisitReportRecord>('car', last)).data.developStage).toBe('13')
  expect(reachedStages(server.world).get(customer().id)).toBe('13')
})

test('the next report goes on from where a colleague has brought the customer', async () => {
  await write({ developStage: '12', missionObjectives: '1201' })
  const last = `GET visit/getCustomDevelopStage/${customer().id}`
  const own = { developStage: '12', missionObjectives: '1201' }
  expect((await ask<VisitReportRecord>('car', last)).data).toMatchObject(own)
  const report = server.world.visitReports.at(-1)!
  // One millisecond makes the colleague's report the newer one, though its id is lower and its
  // visit is on the same day.
  const submitTime = report.submitTime! + 1
  const colleague = { id: 1, creator: 1002, developStage: '14', submitTime, cc: '' }
  server.world.visitReports.push({ ...report, ...colleague })
  // The answer is still the salesperson's own report, with the stage moved from 12 to 14. The
  // objective 1201 was reported for stage 12 and is emptied, as it says nothing about stage 14.
  expect((await ask<VisitReportRecord>('car', last)).data).toMatchObject({
    creator: 1001,
    developStage: '14',
    missionObjectives: '',
  })
})
