/*
 * Follows visit reports after they have been written: in the list, on the detail page, and through
 * review, withdrawal and deletion. Tests sign in as different accounts, pick a record from
 * server.world by author and state, and check which buttons, headings and requests result. The
 * states used are '0' for a draft, '1' for a report that waits for its review and '3' for a
 * reviewed one. Records are shared with the server, so editing one before the page has loaded
 * changes what is shown.
 */
import { expect, test } from 'vitest'
import { getLocVal } from '@/platform/store'
import { rights } from '@/records/rights'
import {
  back,
  become,
  front,
  gone,
  onTop,
  open,
  see,
  sent,
  server,
  start,
  tap,
  type,
  type Account,
} from './screen'

/**
 * Opens the list as the author 陈晓 unless another account is named; keys are the values that the
 * page is started with.
 */
const list = (account: Account = 'car', keys = {}) =>
  start('VisitReport', 'VisitReport/VisitReport', keys, account)
const heading = () => front()?.querySelector('h1')?.textContent.trim()
const labelsIn = (place: Element) =>
  [...place.querySelectorAll('button[aria-label]')].map(one => one.getAttribute('aria-label'))

/** The latest report of a member in a state. */
const reportOf = (creator: number, states: string) =>
  server.world.visitReports.find(report => report.creator === creator && report.states === states)!
const nameOf = ({ customId }: { customId: number | null }) =>
  server.world.customers.find(({ id }) => id === customId)!.fullName
/**
 * Recognises a row by the customer's name, so it finds the first one if several reports concern
 * the same customer. It searches anew at each call, which matters after the list has been redrawn.
 */
const rowOf = (report: { customId: number | null }) =>
  [...front().querySelectorAll('.record')].find(row => row.textContent!.includes(nameOf(report)))!

test('a review whose answer alone was lost is shown, and left without a question', async () => {
  start('backlogList', 'News/backlogList', { openBacklogListType: '104' }, 'manager')
  await tap(`陈晓提交了客户拜访报告“${nameOf(reportOf(1001, '1'))}”，请您批阅`)
  await type('审批意见', '价格请再谈一次')
  // The review is stored although the sender hears nothing of it. The page has to find that out
  // and show the opinion, and the text typed before no longer counts as unsaved work when the user
  // goes back.
  server.nextCall('visit/review', { drop: 'answer' })
  await tap('批阅')
  await see('批阅意见')
  back()
  await onTop('backlogList')
})

test('a report goes from its reviewer back to its author, each led there by a message', async () => {
  start('backlogList', 'News/backlogList', { openBacklogListType: '104' }, 'manager')
  const report = reportOf(1001, '1')
  await tap(`陈晓提交了客户拜访报告“${nameOf(report)}”，请您批阅`)
  await onTop('VisitReportDetail')
  await expect.poll(heading).toBe('审批客户拜访报告')
  await see('供应商')
  expect(front().textContent).not.toContain('批阅意见')
  // One character above the limit of 200; the message tells the actual length, and nothing may be
  // sent.
  await type('审批意见', '改'.repeat(201))
  await tap('批阅')
  await see('审批意见不能超过200个字符，现有201个')
  await type('审批意见', '价格请再谈一次')
  const enter = new InputEvent('beforeinput', { inputType: 'insertLineBreak' })
  front().querySelector('textarea')!.dispatchEvent(enter)
  // The answer is held until refuse is called. That gives the test a moment in which the request
  // is under way and the field must be shut.
  const refuse = server.holdNextCall('visit/review', { status: 1, message: '请稍后再试' })
  await tap('批阅')
  await sent('POST visit/review')
  const isShut = () => front().querySelector('textarea')!.matches('[inert]')
  expect(isShut()).toBe(true)
  refuse()
  await see('请稍后再试')
  // A refusal opens the field again with its text, so the second tap can send the same opinion.
  await expect.poll(isShut).toBe(false)
  await tap('批阅')
  // The refused request was the first one. The id is sent as a string, though the record has a
  // number.
  expect(await sent('POST visit/review', 2)).toEqual({
    id: String(report.id),
    reviewOpinion: '价格请再谈一次',
    updateTime: expect.any(Number),
  })
  await onTop('backlogList')
  await gone(nameOf(report))

  // Changes to the author's side: his message leads to the same report, now with the opinion and
  // under his own heading.
  become('car', { openInformListType: '207' })
  open('informList', 'News/informList')
  await tap(`周建国批阅了您的客户拜访报告“${nameOf(report)}”`)
  await see('价格请再谈一次')
  expect(heading()).toBe('我的客户拜访报告')
})

test('the list offers its scopes, and pages each of them', async () => {
  list()
  await expect.poll(heading).toBe('全部报告')
  // The path ends with the page size and the page number, here ten reports of page 1.
  expect(await sent('POST visit/getList/10/1')).toEqual({ searchType: '0' })
  await tap('全部报告')
  await tap('我提交的报告')
  // Another scope begins at page 1 again, so this is the second request to the same path. Loading
  // more then asks for page 2 and has to keep the scope.
  expect(await sent('POST visit/getList/10/1', 2)).toEqual({ searchType: '1' })
  await tap('拖动加载')
  expect(await sent('POST visit/getList/10/2')).toEqual({ searchType: '1' })
})

// The place from which the list is opened decides the path and the body. Only a customer's own
// page also allows reports to be created or deleted there; the statistics and the visit list are
// for reading.
test.each([
  [{ pageName: 'customer', id: '2001' }, 'getRelevantList', { customId: '2001' }, true],
  [
    { pageName: 'Visitingstatistics', id: '2001', srcId: '2' },
    'getList',
    { customId: '2001', searchType: 0, developStage: '2' },
    false,
  ],
  [
    { pageName: 'CustomerVisitList', calldata: { customId: 2001, salesMan: 1001 } },
    'getCustomVistList',
    { customId: 2001, salesMan: 1001 },
    false,
  ],
])('the list of %o asks for its own reports', async (visitRepoutObj, path, body, mayChange) => {
  list('admin', { visitRepoutObj })
  expect(await sent(`POST visit/${path}/10/1`)).toEqual(body)
  expect(heading()).toBe('拜访报告')
  // The buttons are read once and not polled, so loading has to be over first.
  await gone('数据加载中')
  const buttons = labelsIn(front())
  expect(buttons.includes('新建客户拜访报告')).toBe(mayChange)
  // The administrator can delete reviewed reports, so the button is expected only if one of them,
  // recognised by 已阅, is among the rows.
  expect(buttons.includes('删除')).toBe(mayChange && front().textContent!.includes('已阅'))
})

test('the reports of a customer tell how far it has been developed', async () => {
  list('car', { visitRepoutObj: { pageName: 'customer', id: 2001 } })
  const report = server.world.visitReports.find(({ customId }) => customId === 2001)!
  // The objectives appear in the order in which they are stored: 203 before 201.
  Object.assign(report, { developStage: '2', missionObjectives: '203,201' })
  await see('开发阶段：需求确认任务目标：确认账期要求,确认月需求量')
})

test('an own draft can be deleted, and opens in its editor', async () => {
  list()
  const draft = reportOf(1001, '0')
  await see(nameOf(draft))
  expect(labelsIn(rowOf(draft))).toEqual(['删除'])
  // Clicks the row itself, because the delete button lies in the same record.
  rowOf(draft).querySelector<HTMLElement>('.row')!.click()
  await onTop('SubVisitReport')
  expect(getLocVal('VisitReportDetailID')).toBe(String(draft.id))
})

// Buttons depend on the reader and on the state: the author may withdraw a waiting report but not
// touch a reviewed one, whereas the administrator may delete drafts and reviewed reports. The
// title speaks of reviewing only to the manager whose turn it is.
test.each<[string, Account, string, string[], string]>([
  ['an own report that waits', 'car', '1', ['撤回'], '陈晓的客户拜访报告'],
  ['an own report that was reviewed', 'car', '3', [], '我的客户拜访报告'],
  ['a draft of somebody else', 'admin', '0', ['删除'], '陈晓的客户拜访报告'],
  ['a report to be reviewed', 'manager', '1', [], '审批客户拜访报告'],
  ['a report that somebody else reviews', 'admin', '1', [], '陈晓的客户拜访报告'],
  ['a report that was reviewed', 'admin', '3', ['删除'], '陈晓的客户拜访报告'],
])('%s offers what may be done with it, and opens', async (_, account, states, labels, title) => {
  list(account)
  const report = reportOf(1001, states)
  report.updateTime = Date.now() // the first in the list
  await see(nameOf(report))
  const row = front().querySelector('.record')!
  expect(labelsIn(row)).toEqual(labels)
  row.querySelector<HTMLElement>('.row')!.click()
  await expect.poll(heading).toBe(title)
})

test('whoever lacks the rights finds no buttons, and only reads the draft', async () => {
  // With nothing but the right to see reports, even the author's own draft opens on the reading
  // page instead of in the editor.
  list('car', { UserRole: [rights.seeVisitReports] })
  const draft = reportOf(1001, '0')
  draft.updateTime = Date.now()
  await see(nameOf(draft))
  expect(
    front().querySelectorAll('[aria-label=删除], [aria-label=撤回], header [aria-label^=新建]'),
  ).toHaveLength(0)
  front().querySelector<HTMLElement>('.row')!.click()
  await see('批阅意见')
  expect(heading()).toBe('我的客户拜访报告')
})

test('a withdrawn report waits for nobody, and can be deleted', async () => {
  list()
  const report = reportOf(1001, '1')
  await see(nameOf(report))
  // Looks the row up at each press, since the withdrawal changes its buttons from 撤回 to 删除.
  const press = (label: string) =>
    rowOf(report).querySelector<HTMLElement>(`[aria-label=${label}]`)!.click()
  press('撤回')
  await see('确认要撤回该报告吗？')
  await tap('确定')
  await see('撤回成功')
  expect(await sent('POST visit/withdraw')).toEqual({ id: report.id })
  // The row has to show the new state without the list being opened again.
  await expect.poll(() => rowOf(report).textContent).toContain('#草稿#')

  press('删除')
  await see('确认要删除该报告吗？')
  await tap('确定')
  await see('删除成功')
  await gone(nameOf(report))
})

test('a report reads as it was typed, with its stage and its suppliers', async () => {
  start(
    'VisitReportDetail',
    'VisitReport/VisitReportDetail',
    { VisitReportDetailID: 75_001, VisitPageText: '周建国的客户拜访报告' },
    'admin',
  )
  const report = server.world.visitReports.find(({ id }) => id === 75_001)!
  // Only <br/> and &nbsp; stand for layout in stored texts. Other tags must appear as the
  // characters that were typed and never become markup, hence the <b> and <i>.
  const supplier = { ...report.oaVisitDetailList[0], supplier: '<b>恒泰</b>&nbsp;&nbsp;塑料' }
  Object.assign(report, {
    states: '3',
    customId: 2001,
    developStage: '2',
    missionObjectives: '203,201',
    summary: '第一行<br/>&nbsp;&nbsp;<i>第二行</i>',
    respondents: '王工',
    contact: '李小姐',
    oaVisitDetailList: [supplier, supplier],
  })
  await see('第一行\n  <i>第二行</i>')
  await see('<b>恒泰</b>  塑料')
  await see('现存供应商(2)')
  await see('被拜访人:王工联系人:李小姐')
  expect(heading()).toBe('陈晓的客户拜访报告')

  await tap('需求确认')
  // The tap leaves the customer's type and the chosen codes in the store, from where the window of
  // stages takes them. The stored codes gain their names on the way: '2' becomes 需求确认.
  expect(getLocVal('Addcustomtype')).toBe('trader')
  expect(JSON.parse(getLocVal('CodeDetailsobj'))).toMatchObject({
    checkedCode: { cvCode: '2', cvName: '需求确认' },
    subChanceCode: [{ cvCode: '203' }, { cvCode: '201' }],
  })
})

test('a report that is gone says so', async () => {
  start('VisitReportDetail', 'VisitReport/VisitReportDetail', { VisitReportDetailID: 1 })
  await see('该数据不存在')
  // Neither contents nor a bar of actions may remain for a report that does not exist.
  expect(front().querySelector('.card, footer')).toBeNull()
})
