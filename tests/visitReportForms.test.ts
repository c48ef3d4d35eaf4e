/*
 * Plays through the visit report forms as a user would: the new report, the draft editor and the
 * window of development stages. A scenario starts a page, adjusts server.world, taps and types,
 * and compares the request body that went out or what the screen shows. The first group needs no
 * screen: it calls visitProblem directly and answers one complaint after another. Records in
 * server.world are live, so a change has to be made before the request that should see it is
 * answered, and a record can serve as input and as expected value alike.
 */
import { describe, expect, it, test } from 'vitest'
import { formatDateTime } from '@/core/format'
import { draftChecks, newReportChecks, visitProblem } from '@/pages/visitReport/visitChecks'
import { emptyReport, newSupplier, type VisitForm } from '@/pages/visitReport/visitForm'
import { visitText } from '@/records/reportText'
import {
  back,
  become,
  front,
  gone,
  onTop,
  open as openWindow,
  see,
  sent,
  server,
  start,
  tap,
  tapTwice,
  type,
  windows,
} from './screen'

const day = 86_400_000
/**
 * Real time passes here, so the wait has to outlast the delay it is paired with: 400 ms against an
 * answer held back for 300, 500 against one of 400.
 */
const later = (time: number) => new Promise(wake => setTimeout(wake, time))
const today = formatDateTime(Date.now(), true)
/** Three customers of the salesperson. */
const [trader, factory, developed] = [2001, 2017, 2009]
const nameOf = (id: number) => server.world.customers.find(one => one.id === id)!.fullName

/**
 * Form controls answer with their value, other elements with their trimmed text; that is how an
 * unfilled choice yields its prompt 请选择. Looks in the front window alone, and throws while the
 * label is not there, so fields that fill up later are read through holds.
 */
const valueOf = (label: string, nth = 0) => {
  const field = front().querySelectorAll<HTMLTextAreaElement>(`[aria-label="${label}"]`)[nth]
  return field.value || field.textContent!.trim()
}
const holds = (label: string, value: string) => expect.poll(() => valueOf(label)).toBe(value)

/** What is ticked, by name. */
const marked = () =>
  [...front().querySelectorAll('[aria-checked=true]')].map(mark =>
    mark.getAttribute('aria-label')!.slice(2),
  )

/**
 * The form starts without a customer unless keys brings its own visitRepoutObj. Await the result:
 * it settles once the reviewer's name is on the screen, and the next step needs the form to be
 * there.
 */
function write(keys: Record<string, unknown> = {}) {
  start('AddVisitReport', 'VisitReport/AddVisitReport', { visitRepoutObj: {}, ...keys })
  return see('周建国') // the reviewer
}
/**
 * Finds the customer by the full name the server has for it. It is done when the first window in
 * the list is on top again, so the form must have been opened first. It does not wait for the
 * customer's last report; callers do that with holds.
 */
async function choose(customer: number) {
  await tap('客户名称')
  await tap(nameOf(customer))
  await onTop(windows()[0])
}
/** The customer has ordered nothing yet. */
function develop(customer: number) {
  server.world.customers.find(({ id }) => id === customer)!.developState = 0
}
/** Nobody has reported about the customer yet. */
function forget(customer: number) {
  const { visitReports } = server.world
  // Replaces the contents in place, so that whoever holds the same array sees the change too. The
  // filter runs before splice removes anything, because arguments are evaluated first.
  visitReports.splice(0, Infinity, ...visitReports.filter(({ customId }) => customId !== customer))
}
/**
 * Returns the record itself, not a copy: Object.assign on it changes what the server will answer.
 * With several reports about a customer it is the first in the array.
 */
const reportAbout = (customer: number) =>
  server.world.visitReports.find(({ customId }) => customId === customer)!

describe('what a report is refused for', () => {
  // The given values win over the blanks, and these over emptyReport. With developState 0 the
  // customer counts as one without orders, so the development stage is asked for as well.
  const visit = (values: Partial<VisitForm>): VisitForm => ({
    ...emptyReport(),
    visitDate: '',
    customId: '',
    customName: '',
    custTypeStr: '',
    developState: 0,
    ...values,
  })
  const supplier = { ...newSupplier(), supplier: '甲', goods: 'PP', weight: '5' }
  // Maps a complaint to the values that settle it. Some answers lead on purpose into a later
  // complaint: tomorrow's date satisfies 请选择拜访日期 but is refused at the end, and the emoji in the
  // address likewise. The emoji in 被拜访人 draws no complaint. The supplier lists advance one gap at
  // a time: a blank second supplier, then one with only a name, then one whose weight is mere
  // white space, then a single complete one.
  const corrections: Record<string, Partial<VisitForm>> = {
    请选择拜访日期: { visitDate: formatDateTime(Date.now() + day, true) },
    请选择客户: { customName: '恒泰' },
    请填写地址: { addr: '上海😀' },
    请填写被拜访人: { respondents: '李明😀' },
    请填写联系人: { contact: '李明' },
    请填写电话: { tel: '139' },
    请选择开发阶段: { stage: { checkedCode: { cvCode: '1', cvName: '' }, subChanceCode: [] } },
    请添加至少一个供应商: { oaVisitDetailList: [supplier, newSupplier()] },
    请填写第2个供应商的供应商: {
      oaVisitDetailList: [supplier, { ...newSupplier(), supplier: '乙' }],
    },
    请填写第2个供应商的商品: { oaVisitDetailList: [supplier, { ...supplier, weight: ' \n' }] },
    '请填写第2个供应商的需求量（吨/月）': { oaVisitDetailList: [supplier] },
    请填写拜访内容: { visitingContent: '洽谈事项：报价' },
    请填写后期跟进内容: { followUp: '寄样板' },
    请填写备注内容: { summary: '顺利' },
    拜访日期不能大于今天: { visitDate: today },
    '地址此处目前不支持Emoji表情，请重新输入': { addr: '上海' },
  }
  const about = ['请选择拜访日期', '请选择客户', '请填写地址']
  const people = ['请填写被拜访人', '请填写联系人', '请填写电话', '请选择开发阶段']
  // Depends on the order in which corrections is written: its entries 7 to 10 are the four
  // complaints about suppliers. An entry added above them shifts the slice.
  const suppliers = Object.keys(corrections).slice(7, 11)
  // These two are checked after the required fields, and also when a report is merely saved.
  const saved = ['拜访日期不能大于今天', '地址此处目前不支持Emoji表情，请重新输入']

  // Both forms raise the same 16 complaints. A draft asks for 拜访内容 right after the address, and
  // for the remark before the follow-up; a new report asks for all three after the suppliers.
  it.each([
    {
      form: 'a new report',
      checks: newReportChecks,
      order: [
        ...about,
        ...people,
        ...suppliers,
        '请填写拜访内容',
        '请填写后期跟进内容',
        '请填写备注内容',
        ...saved,
      ],
    },
    {
      form: 'a draft',
      checks: draftChecks,
      order: [
        ...about,
        '请填写拜访内容',
        ...people,
        ...suppliers,
        '请填写备注内容',
        '请填写后期跟进内容',
        ...saved,
      ],
    },
  ])('$form complains in its own order', ({ checks, order }) => {
    // An emptied field says as little as its bare headings.
    const form = visit({ oaVisitDetailList: [], visitingContent: ' \n', demand: '耐热 PP 120℃' })
    const complaints: string[] = []
    // The limit of 30 lies well above the 16 expected complaints. It ends the loop when a
    // correction does not settle its complaint, which would otherwise come back forever; the
    // comparison below then shows the repetition.
    for (let problem = visitProblem(form, checks, 1); problem && complaints.length < 30;) {
      complaints.push(problem)
      // The corrections pile up in one form, so a later answer may replace an earlier one, as 上海
      // replaces 上海😀.
      Object.assign(form, corrections[problem])
      problem = visitProblem(form, checks, 1)
    }
    expect(complaints).toEqual(order)
  })

  // The last argument is 0 for saving and 1 for submitting, like isSubmit in the requests. Saving
  // skips the required fields but still refuses a date after today.
  it('a saved draft may be empty, but not from tomorrow', () => {
    expect(visitProblem(visit({}), draftChecks, 0)).toBeUndefined()
    const { visitDate } = corrections.请选择拜访日期
    expect(visitProblem(visit({ visitDate }), newReportChecks, 0)).toBe('拜访日期不能大于今天')
  })
})

test('nothing that is known of one customer goes out under the name of the next', async () => {
  await write()
  await choose(trader)
  await holds('地址', reportAbout(trader).addr)
  await type('联系人', '李明')
  await type('拜访内容', '谈了新车型的内饰')
  // Only the call for the second customer is lost. The form then knows nothing about the factory,
  // and must not fall back on what it showed for the trader.
  server.nextCall(`visit/getCustomDevelopStage/${factory}`, { drop: true })
  await choose(factory)
  await see('网络不给力，请稍后重试！')
  await tap('保存')
  // The contact typed for the trader is dropped with the address, since it belongs to that
  // customer. The account of the visit is the user's own text and stays.
  expect(await sent('POST visit/create')).toMatchObject({
    customId: factory,
    addr: '',
    contact: '',
    oaVisitDetailList: [newSupplier()],
    visitingContent: '谈了新车型的内饰',
  })
})

test('a first report about a customer goes to the leader as it was typed, once', async () => {
  await write()
  // Both changes have to precede choose, because choosing the customer makes the form ask for its
  // state and its last report.
  develop(trader)
  forget(trader)
  await choose(trader)
  await tap('保存并提交')
  await see('请选择拜访日期')
  // The message names just the first gap, while the missing fields are marked together. The local
  // name hides the helper marked, which reads ticks instead.
  const marked = [...front().querySelectorAll('.missing .name')].map(name => name.textContent)
  expect(marked).toEqual(expect.arrayContaining(['*开发阶段', '*拜访内容', '*备注']))
  await tap('拜访日期')
  await tap('确定')
  // Spaces and line breaks are put in deliberately. In the long texts and the supplier's fields
  // they go out as &nbsp; and <br/>, so 'PP\nABS' becomes 'PP<br/>ABS'; the address and the
  // telephone number keep their plain space.
  for (const [field, text] of [
    ['地址', '金桥路 8号'],
    ['被拜访人', '李明'],
    ['联系人', '王芳'],
    ['电话', '139 1000'],
    ['供应商', '华东 塑料'],
    ['商品', 'PP\nABS'],
    ['需求量（吨/月）', '约 25'],
    ['拜访内容', '洽谈事项： 报价'],
    ['后期跟进', '寄样板'],
    ['备注', '第一行\n第二 行'],
  ]) {
    await type(field, text)
  }
  await tap('同行人')
  await tap('选择李芳')
  expect(front().querySelector('[aria-label=选择陈晓]')).toBeNull() // the author is no companion
  await tap('选择王伟')
  await tap('确定')
  await tap('协助人')
  await tap('选择孙磊')
  await tap('确定')
  await tap('开发阶段')
  await tap('需求确认')
  await tap('确认月需求量')
  await tap('确定')
  await holds('开发阶段', '需求确认')

  // An added supplier is blank and blocks the submission until it is filled in or deleted, though
  // the first one is complete.
  await tap('增加现存供应商')
  await see('现存供应商(2)')
  await tap('保存并提交')
  await see('请填写第2个供应商的供应商')
  await tap('删除')
  await see('您是确认要删除该供应商吗？')
  await tap('确定')
  await gone('现存供应商(2)')

  // The first attempt gets lost, so the form must stay open with its contents. The double tap that
  // follows must not create a second report.
  server.nextCall('visit/create', { drop: true })
  await tap('保存并提交')
  await see('网络不给力，请稍后重试！')
  tapTwice('保存并提交')
  await expect.poll(windows).toEqual([])
  const assistant = server.world.staff.find(({ name }) => name === '孙磊')!
  // The lost attempt counts as the first request, hence the 2. toEqual compares the whole body, so
  // a field that is added to the form or renamed has to be changed here too.
  expect(await sent('POST visit/create', 2)).toEqual({
    isSubmit: 1,
    visitDate: today,
    customId: trader,
    customName: nameOf(trader),
    addr: '金桥路 8号',
    respondents: '李明',
    contact: '王芳',
    tel: '139 1000',
    fellowWorkers: expect.stringMatching(/^\d+,\d+$/),
    assistingVisitors: [
      {
        memberId: String(assistant.id),
        realName: '孙磊',
        deptId: String(assistant.deptId),
        deptPath: assistant.idPath,
      },
    ],
    cc: '',
    developStage: '2',
    missionObjectives: '201',
    oaVisitDetailList: [
      {
        supplier: '华东&nbsp;塑料',
        goods: 'PP<br/>ABS',
        weight: '约&nbsp;25',
        priceTrend: '',
        cooperationAdv: '',
      },
    ],
    demand: expect.not.stringMatching(/^$/),
    evaluation: expect.stringMatching(/^客户拜访评价填写：<br\/>1.整体印象：&nbsp;<br\/>2/),
    visitingContent: '洽谈事项：&nbsp;报价',
    followUp: '寄样板',
    summary: '第一行<br/>第二&nbsp;行',
  })
})

describe('the last report about a customer', () => {
  // Opens the form from a customer's page, where the id arrives as a string. That is why customId
  // is expected as String(trader) here, but as a number after a choice from the list.
  const customer = (id: number) => ({
    visitRepoutObj: { pageName: 'customer', id: String(id), fullName: '恒泰', developState: 0 },
    Addcustomtype: 'trader',
  })

  it('begins the next one, whose customer stands', async () => {
    start('AddVisitReport', 'VisitReport/AddVisitReport', customer(trader))
    // No await stands between start and these changes, so they are in place before any
    // asynchronous answer can be handled.
    develop(trader)
    const { addr, followUp } = Object.assign(reportAbout(trader), {
      fellowWorkers: '1102',
      developStage: '3',
    })
    await holds('地址', addr)
    await tap('同行人')
    await tap('选择王伟')
    await tap('确定')
    await holds('同行人', '王伟') // who came along last time is nobody's news
    // The stored text carries <br/> and &nbsp;, which the field shows as line breaks and spaces.
    // The request further down must contain the stored form again, unchanged by the round trip.
    expect(valueOf('后期跟进')).toBe(followUp.replaceAll('<br/>', '\n').replaceAll('&nbsp;', ' '))
    await expect.poll(() => valueOf('开发阶段')).not.toBe('请选择')
    // The customer was given from outside, so the tap must not open the list of customers.
    await tap('客户名称')
    expect(windows()).toEqual(['AddVisitReport'])
    await tap('保存')
    const body = await sent('POST visit/create')
    expect(body).toMatchObject({ isSubmit: 0, visitDate: '', customId: String(trader), followUp })
    // An id would turn the new report into a change of the old one.
    expect(body).not.toHaveProperty('id')
  })

  it('names its own readers when a colleague has written it', async () => {
    start('AddVisitReport', 'VisitReport/AddVisitReport', customer(trader))
    // The readers named in cc were chosen by the colleague for his own report; the rest of it,
    // such as the address, is still taken over.
    const { addr } = Object.assign(reportAbout(trader), { creator: 1101, cc: '1001,1102' })
    await holds('地址', addr)
    expect(valueOf('抄送人')).toBe('请选择')
  })

  it('takes nothing from what has been typed', async () => {
    start('AddVisitReport', 'VisitReport/AddVisitReport', customer(trader))
    // The delay leaves time to type before the last report arrives. Fields that are still empty
    // get filled from it, the remark does not.
    server.nextCall('visit/getCustomDevelopStage', { delay: 200 })
    await type('备注', '今天谈得很好')
    await holds('地址', reportAbout(trader).addr)
    expect(valueOf('备注')).toBe('今天谈得很好')
  })

  it('is asked for again once it was lost, and its missing texts are filled in by the next one', async () => {
    await write()
    server.nextCall('visit/getCustomDevelopStage', { drop: true })
    await choose(trader)
    await see('网络不给力，请稍后重试！')
    Object.assign(reportAbout(trader), { addr: '金桥路8号', contact: null })
    // Choosing the same customer again has to send a new request, since the first one brought
    // nothing.
    await choose(trader)
    await holds('地址', '金桥路8号')
    // Typing and wiping out leaves the field empty, so the next customer's contact may fill it.
    await type('联系人', '李明')
    await type('联系人', '')
    await choose(developed)
    await holds('联系人', reportAbout(developed).contact)
  })

  it('says nothing about another customer, however late it comes', async () => {
    await write()
    develop(factory)
    // Without a report of its own the factory leaves the fields empty. Had the trader's late
    // answer been applied, 旧地址 would show up.
    forget(factory)
    Object.assign(reportAbout(trader), { addr: '旧地址', developStage: '3' })
    server.nextCall('visit/getCustomDevelopStage', { delay: 300 })
    await choose(trader)
    await choose(factory)
    await later(400)
    expect(valueOf('地址')).toBe('')
    expect(valueOf('开发阶段')).toBe('请选择')
    await tap('保存')
    const body = await sent('POST visit/create')
    expect(body).toMatchObject({ customId: factory, customName: nameOf(factory), developStage: '' })
  })

  it('leaves the stage open when the customer has turned out to be of the other type', async () => {
    await write()
    develop(trader)
    Object.assign(reportAbout(trader), { addr: '金桥路8号', developStage: '3' })
    // The stage in the last report belongs to the stages of a trader. After the change of type the
    // form offers another set, which contains 初次拜访, so stage 3 must not be carried over.
    server.world.customers.find(({ id }) => id === trader)!.custType = '1'
    await choose(trader)
    await holds('地址', '金桥路8号')
    expect(valueOf('开发阶段')).toBe('请选择')
    await tap('开发阶段')
    await see('初次拜访')
  })

  it('leaves the next one its own stages: its customer has become a factory', async () => {
    // The list was opened for a factory, while the old report still has a trader's stage. Looking
    // at that stage hands the type over through the same stored key, Addcustomtype; the form
    // opened afterwards must still get the factory's stages.
    const keys = { ...customer(trader), Addcustomtype: 'factory' }
    start('VisitReport', 'VisitReport/VisitReport', keys)
    const { id } = Object.assign(reportAbout(trader), { developStage: '3' })
    become('car', { VisitReportDetailID: id })
    openWindow('VisitReportDetail', 'VisitReport/VisitReportDetail')
    await tap('报价洽谈')
    await see('价格达成一致')
    back()
    back()
    await tap('新建客户拜访报告')
    await tap('开发阶段')
    await see('初次拜访')
  })

  it('gives way to the next customer, with the demand that nobody sees', async () => {
    await write()
    // The demand comes from a separate call, held back for 400 ms so that it arrives when another
    // customer has already been chosen.
    server.world.demands.find(({ customerId }) => customerId === trader)!.material = '旧需求'
    server.nextCall('demand/list', { delay: 400 })
    await choose(trader)
    await holds('地址', reportAbout(trader).addr)
    await choose(developed)
    await holds('地址', reportAbout(developed).addr)
    await gone('开发阶段')
    await later(500)
    await tap('保存')
    expect((await sent('POST visit/create')).demand).not.toContain('旧需求')
  })
})

describe('a draft', () => {
  /** Opens a report about the first customer, as if it had not been submitted yet. */
  function open() {
    // The page is started with id 1 and the record gets that id right afterwards, before the
    // answer is due. State '0' makes it a draft. The record is returned so that a test can change
    // it further.
    start('SubVisitReport', 'VisitReport/SubVisitReport', { VisitReportDetailID: '1' })
    const companion = server.world.staff.find(({ name }) => name === '李芳')!
    const changes = { id: 1, states: '0', fellowWorkers: String(companion.id) }
    return Object.assign(reportAbout(trader), changes)
  }

  it('opens as it was saved, with those who were named ticked', async () => {
    const { visitDate, summary } = open()
    await holds('拜访日期', formatDateTime(visitDate, true))
    await tap('同行人')
    // marked cuts the first two characters off a label, so 选择李芳 is compared as 李芳.
    await expect.poll(marked).toEqual(['李芳'])
    await tap('选择李芳')
    await tap('确定')
    await holds('同行人', '请选择')
    await type('地址', '上海😀')
    await tap('保存')
    await see('地址此处目前不支持Emoji表情，请重新输入')
    await type('地址', '上海')
    await tap('保存')
    const body = await sent('POST visit/edit')
    expect(body).toMatchObject({ id: 1, isSubmit: 0, fellowWorkers: '', addr: '上海', summary })
  })

  // A colleague from another sector was named earlier. Adding 王伟 must keep him, and he goes only
  // when he is unticked himself.
  it('loses only the colleagues whom the user unticks, also those of another division', async () => {
    const report = open()
    const { id, name, deptId, idPath } = server.world.staff.find(
      ({ secondarySector }) => secondarySector !== 'CAR',
    )!
    const abroad = { memberId: id, realName: name, deptId, deptPath: idPath }
    Object.assign(report, { cc: String(id), assistingVisitors: [abroad] })
    for (const field of ['抄送人', '协助人']) {
      await holds(field, name)
      await tap(field)
      await tap('选择王伟')
      await tap('确定')
      await holds(field, `王伟、${name}`)
    }
    await tap('抄送人')
    await tap(`选择${name}`)
    await tap('确定')
    await holds('抄送人', '王伟')
    await tap('保存')
    const { cc, assistingVisitors } = await sent('POST visit/edit')
    expect(cc).toBe('1101')
    // Second place, because 王伟 is listed before him, as in the field. Ids are sent as strings even
    // where the record has numbers.
    expect(assistingVisitors[1]).toEqual({
      ...abroad,
      memberId: String(id),
      deptId: String(deptId),
    })
  })

  it.each([
    ['late', { delay: 300 }],
    ['lost at first', { drop: true }],
  ])('is compared with the last report, also when that is %s', async (_, trouble) => {
    const draft = open()
    // Has to be read before the draft gets the same customer: afterwards two records match, and
    // reportAbout might return the draft itself.
    const { visitingContent } = reportAbout(developed)
    Object.assign(draft, { customId: developed, visitingContent })
    // The trouble concerns one call only. Submitting therefore has to wait for the late answer, or
    // ask again after the lost one, before it can compare the texts.
    server.nextCall('visit/getCustomDevelopStage', trouble)
    await tap('保存并提交')
    await see('现为上次拜访的内容')
  })

  it('stays the same report when its customer changes', async () => {
    open()
    await choose(developed)
    await holds('地址', reportAbout(developed).addr)
    await tap('保存并提交')
    await see('现为上次拜访的内容')
    for (const field of ['拜访内容', '后期跟进']) await type(field, '今天谈过')
    const remark = valueOf('备注')
    // The remark ends up with the same words as last time, yet it is accepted because the user has
    // written it. Untouched text from the last report is refused.
    for (const text of ['', remark]) await type('备注', text) // there is still as much to say as last time
    await tap('保存并提交')
    await expect.poll(windows).toEqual([])
    const body = await sent('POST visit/edit')
    expect(body).toMatchObject({ id: 1, customId: developed })
    expect(visitText.toTextarea(body.summary)).toBe(remark)
    expect(body).not.toHaveProperty('states')
  })

  it('keeps what was typed before it had a customer', async () => {
    // The draft has a remark but no customer and no address. The last report may fill the gap and
    // must leave the remark alone.
    const { summary } = Object.assign(open(), { customId: null, addr: '', summary: '谈得很好' })
    await choose(developed)
    await holds('地址', reportAbout(developed).addr)
    expect(valueOf('备注')).toBe(summary)
  })

  it('is never kept from being saved by a demand that it does not show', async () => {
    const report = Object.assign(open(), { demand: `耐热 PP 120℃${'长'.repeat(300)}` })
    await holds('地址', report.addr)
    await tap('保存')
    const { demand } = await sent('POST visit/edit')
    // The demand is cut to 200 characters before spaces are encoded: '耐热 PP 120℃' has 10, which
    // leaves room for 190 of the 300 that follow. Encoding two spaces then makes the sent text 210
    // long.
    expect(demand).toMatch(/^耐热&nbsp;PP&nbsp;120℃长{190}$/)
    await expect.poll(windows).toEqual([])
  })

  it('that was submitted although the answer was lost closes at the next try', async () => {
    const { addr } = open()
    await holds('地址', addr)
    // The request arrives and only its answer is lost, so the server has the report as submitted.
    // The second try is turned down for that reason, and the form closes as after a success.
    server.nextCall('visit/edit', { drop: 'answer' })
    await tap('保存并提交')
    await see('网络不给力，请稍后重试！')
    await tap('保存并提交')
    await see('该拜访报告已提交')
    await expect.poll(windows).toEqual([])
  })

  it('that is gone leaves nothing to save', async () => {
    open()
    server.nextCall('visit/getDetail', { status: 9999, message: '该拜访报告已被删除' })
    await see('该拜访报告已被删除')
    await gone('保存')
  })
})

describe('the development stages', () => {
  const objective = { cvCode: '302', cvName: '价格达成一致' }
  const open = (PageName: string) =>
    start('TransferStage', 'VisitReport/TransferStage', {
      ownerObj: { PageName, FunName: 'CodeDetails', source: '' },
      Addcustomtype: 'trader',
      CodeDetailsobj: {
        checkedCode: { cvCode: '3', cvName: '报价洽谈' },
        subChanceCode: [objective],
      },
    })
  it('stand as they were chosen, and their objectives are ticked anew with every other stage', async () => {
    open('AddVisitReport')
    await see('价格达成一致')
    // A chosen stage ticks the ones before it as well, so stage 3 gives three ticks plus its
    // objective.
    expect(marked()).toEqual(['初步接触', '需求确认', '报价洽谈', '价格达成一致'])
    await tap('需求确认')
    await see('了解现有货源')
    expect(marked()).toEqual(['初步接触', '需求确认'])
    await tap('了解现有货源')
    await expect.poll(marked).toContain('了解现有货源')
    // Tapping the chosen stage again folds its objectives away without forgetting them; the next
    // tap shows the same tick. Choosing a different stage, as above, drops them.
    await tap('需求确认')
    await gone('了解现有货源')
    await tap('需求确认')
    await expect.poll(marked).toContain('了解现有货源')
  })

  it('are only shown to the reader of a report', async () => {
    open('VisitReportDetail')
    await see('开发阶段详情')
    await see('价格达成一致')
    await gone('确定')
    await tap('初步接触')
    // The three stages and the objective stay ticked; a tap on the first stage would otherwise
    // leave one.
    expect(marked()).toHaveLength(4)
  })
})
