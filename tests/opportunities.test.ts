/*
 * Exercises the sales opportunity pages through a rendered screen against a demo server: the list,
 * the detail, the stages, trial moulds and the feed, then the server alone and the markup reader.
 * A test opens a page with an account and stored keys, acts by visible labels, and checks the text
 * shown, the requests sent, what was handed to the next page or the stack of windows. Tests share
 * the demo data in server.world and prepare single answers with server.nextCall, which have to be
 * set before the request they are meant for. Expected values come either from the fixture chance
 * below or from the demo data itself.
 */
import { beforeEach, describe, expect, it, test } from 'vitest'
import { formatDateTime, formatMoney } from '@/core/format'
import { received } from '@/core/handOff'
import { readMarkup } from '@/parts/feed/markup'
import { setLocVal } from '@/platform/store'
import { evaluate, stack } from '@/platform/windows'
import type { ChanceRecord } from '@/records/chance'
import { sumOf } from '@/records/money'
import { ask, startServer, server as otherServer } from './server/ask'
import {
  back,
  front,
  gone,
  onTop,
  see,
  sent,
  server,
  start,
  tap,
  type,
  type Account,
  windows,
} from './screen'

/**
 * Reads only the window in front, so a page lying beneath it adds nothing to the result. Texts
 * come in document order, which is why the tests compare whole arrays.
 */
const texts = (selector: string) =>
  [...front().querySelectorAll(selector)].map(element => element.textContent!.trim())

describe('the list', () => {
  // The list has two modes. With this origin it queries by conditions through chance/query; with
  // ofCustomer it first fetches the ids linked to customer 2001 and then asks for exactly those
  // through chance/queryChanceIdList.
  const all = { pageName: 'CRMIndex', id: '', srcId: '', code: 'Customer' }
  const ofCustomer = { pageName: 'customer', id: '2001', srcId: '2001', code: 'Customer' }
  const open = (goToOpportunity: object = all, account?: Account) =>
    start(
      'SalesOpportunity',
      'SalesOpportunity/SalesOpportunity',
      { goToOpportunity, opportunityId: '1' },
      account,
    )
  // The body of a query without any narrowing. Later expectations spread it and override single
  // fields, so a condition that was not chosen must still be sent as its empty value here.
  const nothing = {
    type: 'whole',
    pageNum: 1,
    pageSize: 10,
    ownerIds: [],
    servicetypeCodes: [],
    serviceStageCodes: [],
    projectTypes: [],
    startDate: '',
    endDate: '',
    custName: '',
  }

  // Each step adds one condition to those before it, and the last two requests must carry them
  // all.
  it('is narrowed by scope, filters and search together, and so is what it adds up to', async () => {
    open()
    expect(await sent('POST chance/query')).toEqual(nothing)
    await tap('全部销售机会')
    await tap('我负责的销售机会')
    await sent('POST chance/query', 2)
    await tap('销售阶段')
    await tap('更多>')
    await tap('选择试模验证')
    await tap('确定')
    // The sheet on top and the one beneath both close with 确定. Waiting until the upper one is gone
    // makes the next tap reach the lower one; the date picker below needs the same wait.
    await gone('添加')
    await tap('确定')
    await sent('POST chance/query', 3)
    await tap('筛选')
    await tap('开始时间')
    await see('选择日期')
    await tap('确定')
    await gone('选择日期')
    await tap('老客户新项目')
    await type('请输入', ' 苏州 ')
    await tap('确定')
    // The date was confirmed untouched, so it is today, sent as the milliseconds of local
    // midnight: a date and time without a zone is parsed as local. The name was typed as ' 苏州 '
    // and must arrive trimmed. The stage goes out as '1-3', which fits business type 1 and stage 3
    // of 试模验证 in the fixture below.
    const conditions = {
      ...nothing,
      type: 'charge',
      serviceStageCodes: ['1-3'],
      projectTypes: ['2'],
      startDate: new Date(`${formatDateTime(new Date(), true)}T00:00`).getTime(),
      custName: '苏州',
    }
    expect(await sent('POST chance/query', 4)).toEqual(conditions)
    await see('暂无相关数据')
    await tap('总金额合计')
    // The sum repeats the conditions of the list and differs in pageSize alone, so it covers what
    // the list finds and not just the page on screen.
    expect(await sent('POST chance/query', 5)).toEqual({ ...conditions, pageSize: 1 })
    await see('总金额：0元')
  })

  it('adds up all that it finds, to the last decimal', async () => {
    open()
    await see('编号：40001')
    // The first request for the sum gets lost. Opening the sum again after going back has to ask
    // anew instead of keeping the failure.
    server.nextCall('chance/query', { drop: true })
    await tap('总金额合计')
    await see('网络不给力，请稍后重试！')
    back()
    await tap('总金额合计')
    // Works out from the demo data what user 1001 may see: opportunities that are not deleted and
    // that the user owns or belongs to as a mate. The sum on screen must agree with this
    // independent selection.
    const chances = server.world.opportunities.filter(
      ({ id, ownerId, delFlag }) =>
        !delFlag &&
        (ownerId === 1001 ||
          server.world.matesOf('Chance', id).some(({ league }) => league === 1001)),
    )
    const amounts = chances.flatMap(({ items }) => items.map(({ saleAmount }) => saleAmount))
    // Guards the test itself. A page holds 10 rows, so with 10 or fewer a sum over the first page
    // alone would pass as well.
    expect(chances.length).toBeGreaterThan(10)
    await see(`总金额：${formatMoney(sumOf(amounts))}元`)
  })

  it('of a customer shows its opportunities alone, as they are linked by then', async () => {
    open(ofCustomer)
    await see('编号：40001')
    expect(front().textContent).not.toContain('筛选')
    // The linked ids are the whole condition here: one link, 40001, gives a list with one id, and
    // none of the filter fields are sent.
    expect(await sent('POST chance/queryChanceIdList')).toEqual({
      chanceId: [40_001],
      pageNum: 1,
      pageSize: 10,
    })
    await tap('新建销售机会')
    await tap('汽车料')
    await onTop('AddSalesOpportunity')
    // The chosen kind and the customer it belongs to travel to the form together, so the new
    // opportunity can be tied to customer 2001.
    expect(received('OpportunityType')).toEqual({
      name: '汽车料',
      id: '1',
      srcId: '2001',
      srcType: 'Customer',
    })
    back()
    // The links change between loading the list and asking for the sum. The sum must fetch them a
    // second time, and with no link left it shows its label without an amount.
    server.nextCall('member/res_link/targets', { status: 0, data: [] })
    await tap('总金额合计')
    await sent('GET member/res_link/targets/Customer/2001/Chance', 2)
    expect(texts('dl')).toEqual(['总金额：'])
  })

  it('of a colleague’s customer tells why it is empty, and opens no form', async () => {
    open({ ...ofCustomer, id: '2003', srcId: '2003' })
    await see('您不在该客户的团队中')
    await tap('新建销售机会')
    await tap('汽车料')
    // The second request for the links belongs to the attempt to create. Waiting for it matters,
    // as the check below would otherwise pass before the page had any chance to open the form.
    await sent('GET member/res_link/targets/Customer/2003/Chance', 2)
    expect(windows()).toEqual(['SalesOpportunity'])
  })

  it('of a customer goes on after a refresh was lost', async () => {
    open(ofCustomer, 'admin')
    // Twelve links are more than one page of 10, so the list is complete only when the rows beyond
    // the first page have arrived too.
    const links = server.world.opportunities.slice(0, 12).map(({ id }) => ({ tgtId: id }))
    server.nextCall('member/res_link/targets', { status: 0, data: links })
    await see('编号：')
    server.nextCall('member/res_link/targets', { drop: true })
    // Triggers the refresh by calling the page's own function, while the answer prepared just
    // before makes that refresh fail. The links are then prepared again, because a prepared answer
    // serves once.
    evaluate('SalesOpportunity', 'reloadData()')
    await see('网络不给力，请稍后重试！')
    server.nextCall('member/res_link/targets', { status: 0, data: links })
    await tap('拖动加载')
    // Exactly 12 rows, so the recovery neither leaves out the rest nor shows rows twice.
    await expect.poll(() => front().querySelectorAll('li')).toHaveLength(12)
  })

  it('takes a row that lacks what it shows', async () => {
    start('SalesOpportunity', 'SalesOpportunity/SalesOpportunity', { goToOpportunity: all })
    // A missing amount counts as 0 and is shown with three decimals, 0.000, just as 1234.5 becomes
    // 1234.500. Missing names leave their label with nothing behind it. In the second row
    // closeFlag 1 takes precedence over the stage, so 输单 appears instead of 试模验证.
    const row = { id: 7, purchaseAmount: null, fullName: null, closeFlag: 0, chancestageName: null }
    const lost = {
      ...row,
      id: 8,
      closeFlag: 1,
      chancestageName: '试模验证',
      purchaseAmount: 1234.5,
    }
    server.nextCall('chance/query', { status: 0, data: [row, lost] })
    await see('编号：7总金额（元）:0.000客户名称：销售阶段：编号：8')
    await see('总金额（元）:1234.500客户名称：销售阶段：输单')
  })

  // Creating and filtering must offer the same kinds in the same order, so one array serves both
  // checks.
  it.each<[Account, string[]]>([
    ['car', ['汽车料']],
    ['engineering', ['工程（通用料）', '工程（专用料）']],
    ['manager', ['汽车料', '工程（通用料）', '工程（专用料）']],
  ])('offers %s the opportunities that their department sells', async (account, kinds) => {
    open(all, account)
    await tap('新建销售机会')
    const entries = [...front().querySelectorAll('[role=menuitem]')]
    expect(entries.map(entry => entry.textContent!.trim())).toEqual(kinds)
    // Closes the menu first, so that the next tap reaches the filter on the list.
    back()
    await tap('业务类型')
    await expect.poll(() => texts('.chips button')).toEqual(kinds)
  })
})

/**
 * A car opportunity owned by 1001, open and unlocked, from which each situation departs by a few
 * fields. It has two different numbers for its customer, enpId 2001 and enterpId 82001, and the
 * test of what is handed on depends on their not being mixed up.
 */
const chance: Partial<ChanceRecord> = {
  id: 31,
  serviceTypeCode: 1,
  serviceTypeName: '汽车料',
  purchaseAmount: 1200,
  stage: { code: 3, name: '试模验证', rate: 60 },
  closeFlag: 0,
  lockStatus: 0,
  ownerId: 1001,
  ownerName: '陈晓',
  carId: 3001,
  carName: '东江A3',
  enpId: 2001,
  enterpId: 82_001,
  fullName: '上海恒泰',
  deptCenterId: 10,
}

/**
 * What sets one visit apart from the default, an unlocked opportunity read by its owner. The
 * fields of change replace those of chance one by one, also with null or undefined, and keys can
 * replace stored values such as UserRole.
 */
interface Case {
  role?: string
  change?: Partial<ChanceRecord>
  account?: Account
  keys?: object
}
/** Opens the detail of an opportunity as the server answers it this once. */
function visit({ role = 'ADMIN', change, account, keys }: Case = {}) {
  start(
    'SalesOpportunityDetail',
    'SalesOpportunity/SalesOpportunityDetail',
    { opportunityId: '31', ...keys },
    account,
  )
  // Nothing is awaited since start, so the answers are set before the test goes on. They serve one
  // request each: a test that makes the page load the detail again must prepare another answer, as
  // the one without a stage does.
  server.nextCall('chance/getChanceDetail/31', { status: 0, data: { ...chance, ...change } })
  server.nextCall('member/league/right/Chance/31', { status: 0, data: role })
  server.nextCall('DynamicNote/GetList', { status: 0, data: [] })
}
describe('the detail', () => {
  // The menu entries that an editor gets, in the order of the menu. Members and outsiders get them
  // without the lock, and owners get more.
  const always = ['复制销售机会', '添加已有联系人', '锁定', '新建联系人']
  const ofMembers = always.filter(entry => entry !== '锁定')
  const facets = ['联系人', '商机明细', '文件', '订单', '试模申请']

  // Each row gives a situation, the expected menu, the lists, whether a quick note can be written
  // and whether the data can be edited. The last two are separate rights: a member writes notes
  // but edits nothing. Locking, winning or losing ends editing while notes stay possible, and the
  // owner of a locked or won opportunity can also no longer delete it.
  it.each<[string, Case, string[], string[], boolean, boolean]>([
    [
      'the owner',
      {},
      [...always, '转移给其他人', '删除该销售机会'],
      [...facets, '预订单'],
      true,
      true,
    ],
    [
      'the owner of a locked one',
      { change: { lockStatus: 1 } },
      ['复制销售机会', '添加已有联系人', '解锁', '新建联系人', '转移给其他人'],
      [...facets, '预订单'],
      true,
      false,
    ],
    [
      'the owner of a won one',
      { change: { stage: { code: 5, name: '批量供货', rate: 100 } } },
      [...always, '转移给其他人'],
      [...facets, '预订单'],
      true,
      false,
    ],
    [
      'the owner of engineering material',
      { account: 'engineering', change: { serviceTypeCode: 2, enpId: 2002 } },
      [
        '复制销售机会',
        '添加已有联系人',
        '新建订单',
        '锁定',
        '新建联系人',
        '转移给其他人',
        '删除该销售机会',
      ],
      ['联系人', '商机明细', '文件', '订单', '预订单'],
      true,
      true,
    ],
    [
      'the leader of both lines who owns one for cars',
      { account: 'manager' },
      [...always, '转移给其他人', '删除该销售机会'],
      [...facets, '预订单'],
      true,
      true,
    ],
    ['an editor', { role: 'EDITOR' }, always, facets, true, true],
    [
      'an editor of a lost one',
      { role: 'EDITOR', change: { closeFlag: 1 } },
      always,
      facets,
      true,
      false,
    ],
    [
      'an editor without the right',
      { role: 'EDITOR', keys: { UserRole: [1510, 1610] } },
      ['添加已有联系人', '新建联系人'],
      facets,
      true,
      false,
    ],
    ['a member', { role: 'MEMBER' }, ofMembers, facets, true, false],
    ['somebody outside the team', { role: 'NONE' }, ofMembers, facets, false, false],
  ])('offers %s what they may do', async (_, situation, actions, lists, writes, edits) => {
    // The number on screen shows that both detail and role have arrived; only then is it
    // meaningful to compare what is offered.
    visit(situation)
    await see('编号：31')
    expect(texts('.facets button')).toEqual(lists)
    expect(front().querySelector('[placeholder="快速记录"]') !== null).toBe(writes)
    await tap('更多')
    expect(texts('[role=menuitem]')).toEqual(actions)
    back()
    await tap('详细资料')
    await see('总金额（元）:1200.000')
    expect(texts('button').includes('编辑资料')).toBe(edits)
  })

  it('offers no copy to a mate who has no part in the customer', async () => {
    visit({ role: 'MEMBER', change: { enpId: 2002 } })
    await tap('更多')
    await gone('复制销售机会')
    // Seeing another entry proves that the menu is open. Without it, the missing copy could simply
    // mean that no menu had appeared yet.
    await see('添加已有联系人')
  })

  it('leads to nobody where it names nobody', async () => {
    // A name can be absent or be the text 'null', and both count as no name. The ids 1001 and 3001
    // are still there, yet without a name neither may become a button.
    visit({ change: { ownerName: undefined, carName: 'null' } })
    await tap('详细资料')
    await see('销售机会所有人:')
    expect(texts('dd button')).toEqual([])
  })

  it('waits for the role of its reader, and can be loaded again when that was lost', async () => {
    start('SalesOpportunityDetail', 'SalesOpportunity/SalesOpportunityDetail', {
      opportunityId: '40001',
    })
    // Only the request for the role is lost. The detail itself is asked for successfully, but it
    // must stay hidden, since what may be done with it is still unknown. Tapping the message then
    // loads again, this time with the role.
    server.nextCall('member/league/right/Chance', { drop: true })
    await see('查询详情信息失败，请重试！')
    await sent('POST chance/getChanceDetail/40001')
    expect(front().textContent).not.toContain('编号：40001')
    await tap('查询详情信息失败，请重试！')
    await see('编号：40001')
  })

  // The taps in way are made once to reach the place, those in taps twice, before and after the
  // approval.
  it.each([
    ['the menu', [], ['更多', '新建订单']],
    ['the list of orders', ['订单'], ['新建订单', '销售订单']],
  ])('begins no order for a customer who is not approved yet, from %s', async (_, way, taps) => {
    const keys = { opportunityId: '40003' }
    start('SalesOpportunityDetail', 'SalesOpportunity/SalesOpportunityDetail', keys, 'engineering')
    const { customerId } = server.world.opportunities.find(({ id }) => id === 40003)!
    const customer = server.world.customers.find(({ id }) => id === customerId)!
    // This changes the record of the demo server itself. Setting it to '4' later lets the same
    // taps succeed without reopening the detail, so the status must be read afresh at each
    // attempt.
    customer.approvalStatus = '1'
    for (const label of [...way, ...taps]) await tap(label)
    await see(`${customer.fullName}未启用`)
    customer.approvalStatus = '4'
    for (const label of taps) await tap(label)
    await onTop('AddOrder')
  })

  it('of a deleted one tells so and stays', async () => {
    visit({ change: { delFlag: '1', delFlagName: '该销售机会已被删除' } })
    await see('该销售机会已被删除')
    // A deleted opportunity keeps its window but loses the menu, so none of the actions can be
    // reached.
    expect(texts('[aria-label=更多]')).toEqual([])
    await onTop('SalesOpportunityDetail')
  })

  it('is locked and unlocked after a question each', async () => {
    start('SalesOpportunityDetail', 'SalesOpportunity/SalesOpportunityDetail', {
      opportunityId: '40001',
    })
    // The order matters: the menu offers 解锁 only once the opportunity is locked. The state is read
    // in the detailed data after each change, so the page must have taken it over without being
    // opened again.
    for (const [entry, done, state] of [
      ['锁定', '锁定成功！', '锁定状态:锁定'],
      ['解锁', '解锁成功！', '锁定状态:未锁定'],
    ]) {
      await tap('更多')
      await tap(entry)
      await tap('确定')
      await see(done)
      await tap('详细资料')
      await see(state)
    }
  })

  // The request names the origin to which the deletion is credited. A customer counts only if it
  // is the one of this opportunity: srcId 2001 equals its enpId, while 5 is left over from another
  // visit, and then both fields go out empty.
  it.each([
    ['the whole list', { pageName: 'CRMIndex', srcId: '' }, { srcId: '', srcType: 'Chance' }],
    ['its customer', { pageName: 'customer', srcId: 2001 }, { srcId: 2001, srcType: 'Customer' }],
    ['another customer before', { pageName: 'customer', srcId: 5 }, { srcId: '', srcType: '' }],
  ])('is deleted from %s', async (_, goToOpportunity, origin) => {
    visit({ keys: { goToOpportunity } })
    await tap('更多')
    await tap('删除该销售机会')
    server.nextCall('chance/deleteChance', { status: 0 })
    await tap('确定')
    expect(await sent('POST chance/deleteChance')).toEqual({ id: '31', ownerId: '1001', ...origin })
    // The detail was the only window, so closing it after the deletion leaves an empty stack.
    await expect.poll(() => stack).toHaveLength(0)
  })

  it('hands on what belongs to it', async () => {
    visit()
    const customer = { enpId: 2001, fullName: '上海恒泰' }
    // The receiving pages expect different shapes. Contacts get the id as the number 31, the
    // others as the text '31'. Orders get 2001 as CustomerId but 82001 as enpId, whereas contacts
    // get 2001 under that same name. The comparison allows further fields.
    for (const [facet, key, value] of [
      [
        '联系人',
        'ContactObj',
        { code: 'Chance', id: 31, resourceType: 'Customer', name: '东江A3', ...customer },
      ],
      ['文件', 'documentObj', { srcType: 2, id: '31', hasRight: 1 }],
      [
        '订单',
        'goToOrderList',
        { id: '31', code: 'chanceId', CustomerName: '上海恒泰', CustomerId: 2001, enpId: 82_001 },
      ],
      ['预订单', 'openBudgetSheetList', { id: '31', code: 'chanceId', name: '东江A3' }],
      ['团队', 'TeamObj', { code: 'Chance', id: '31', pageName: 'SalesOpportunityDetail' }],
    ] as const) {
      await tap(facet)
      expect(received(key)).toMatchObject(value)
      // Returns to the detail, where the next facet is found.
      back()
    }
    // Stored as text, although the opportunity has the number 10.
    expect(received('orderDeptId')).toBe('10')
  })
})

test.each([
  ['closes where its owner leaves the team', false, []],
  ['stays where the former owner is kept', true, ['SalesOpportunityDetail']],
])('an opportunity that is handed over %s', async (_, isKept, left) => {
  const page = 'SalesOpportunity/SalesOpportunityDetail'
  start('SalesOpportunityDetail', page, { opportunityId: '40001' })
  await tap('更多')
  await tap('转移给其他人')
  await tap('选择王伟')
  // Left unticked, the former owner loses access, and the detail closes. Ticked, the former owner
  // remains a member, so the page stays and its feed tells of the transfer.
  if (isKept) await tap('保留【陈晓】为销售机会团队成员')
  await tap('确定')
  await see('销售机会转移成功！')
  if (isKept) await see('转移给了 王伟')
  await expect.poll(() => stack.map(({ name }) => name)).toEqual(left)
})

describe('its stages', () => {
  /** Opens the stages of an opportunity of the demo. */
  async function openStages(id: number, account: Account) {
    start(
      'SalesOpportunityDetail',
      'SalesOpportunity/SalesOpportunityDetail',
      { opportunityId: String(id) },
      account,
    )
    await see(`编号：${id}`)
    // The button shows the current stage, so its label differs between opportunities and it is
    // found by its place instead.
    front().querySelector<HTMLElement>('.buttons .buttons, .about .buttons button')!.click()
    await see('修改销售阶段')
    // The heading alone does not show that the stages have been loaded; a rate does.
    await see('赢率')
  }
  // The labels of ticked boxes in document order, for stages and steps alike. A step inside a
  // folded stage is missing only if the page does not render it.
  const marks = () =>
    [...front().querySelectorAll('[role=checkbox]')]
      .filter(mark => mark.getAttribute('aria-checked') === 'true')
      .map(mark => mark.getAttribute('aria-label'))

  it('of car material move on with a tap', async () => {
    await openStages(40_001, 'car')
    await see('项目立项（赢率10%）已完成材料认可（赢率30%）进行中试模验证（赢率60%）')
    expect(front().textContent).not.toContain('输单')
    await tap('选择小批试产')
    // The first saving is lost. The choice must survive that, so a second tap on 保存 sends it
    // without choosing again.
    server.nextCall('chance/getCalculationRate', { drop: true })
    await tap('保存')
    await see('转移销售机会失败，请重试！')
    await tap('保存')
    // Numbers go out as text here, the code as '4' and the rate as '90'. Car material has no
    // steps, hence the empty array.
    expect(await sent('POST chance/getCalculationRate', 2)).toEqual({
      moblieType: 'app',
      chanceId: '40001',
      code: '4',
      name: '小批试产',
      servicetypeCode: '1',
      subChanceStages: [],
      rate: '90',
    })
    await onTop('SalesOpportunityDetail')
    await see('销售阶段：小批试产（90%）>')
  })

  it('of engineering material move on step by step, and an earlier one has all its steps', async () => {
    await openStages(40_003, 'engineering') // 需求确认, its first step done
    await see('客户接触（赢率10%）已完成需求确认（赢率20%）进行中') // as its detail says
    // Opens the stages whose steps are to be compared. The boxes can be checked only once they are
    // on screen.
    await tap('需求确认（赢率20%）')
    await tap('报价送样（赢率65%）')
    expect(marks()).toEqual(['选择需求确认', '选择确认用量'])
    await tap('选择提交报价')
    // Ticking a step of a later stage moves the opportunity there. The earlier stage then counts
    // as complete, so 确认性能要求 shows as done although nobody ticked it.
    expect(marks()).toEqual(['选择确认用量', '选择确认性能要求', '选择报价送样', '选择提交报价'])
    await tap('选择需求确认')
    // Going back makes the stage current again with its own progress, so only 确认用量 is ticked. The
    // step ticked in the later stage is kept, not cleared.
    expect(marks()).toEqual(['选择需求确认', '选择确认用量', '选择提交报价'])
    await tap('选择客户接触')
    await tap('保存')
    // Only the steps of the chosen stage are sent. 客户接触 lay before the current stage, so both of
    // its steps go out as done.
    expect(await sent('POST chance/getCalculationRate')).toMatchObject({
      code: '1',
      rate: '10',
      subChanceStages: [
        { code: '1', name: '首次拜访', stageStatus: '1' },
        { code: '2', name: '建立档案', stageStatus: '1' },
      ],
    })
    await see('销售阶段：客户接触（10%）>')
  })

  // Car material is won with a single choice, engineering material by opening the last stage and
  // ticking both of its steps.
  it.each<[string, number, Account, string[]]>([
    ['car material', 40_001, 'car', ['选择批量供货']],
    [
      'engineering material',
      40_003,
      'engineering',
      ['签约供货（赢率100%）', '选择合同签订', '选择首批交付'],
    ],
  ])('of %s end with a won deal once the user agrees', async (_, id, account, taps) => {
    await openStages(id, account)
    for (const label of taps) await tap(label)
    await tap('保存')
    await see('将无法再编辑和删除')
    await tap('取消')
    // Cancelling the question must leave the server untouched, hence the count of 0. Only the
    // second round, confirmed, saves.
    await sent('POST chance/getCalculationRate', 0)
    await tap('保存')
    await tap('确定')
    await see('（100%）>')
  })

  it.each<[string, number, Account, string, string]>([
    ['locked', 40_017, 'engineering', '进行中', '需求分析'],
    ['lost', 40_028, 'car', '已输单', '项目立项'],
    ['won', 40_036, 'engineering', '签约供货（赢率100%）已完成', '客户接触'],
    ['a colleague’s', 40_007, 'car', '进行中', '项目立项'],
  ])('of one that is %s are only read', async (_, id, account, state, other) => {
    await openStages(id, account)
    await see(state)
    expect(texts('button')).not.toContain('保存')
    expect(texts('button')).not.toContain('失去项目')
    // Besides the missing buttons, a tap on another stage must change nothing, so the ticks are
    // compared before and after it.
    const before = marks()
    await tap(`选择${other}`)
    expect(marks()).toEqual(before)
  })

  it('begin with a choice where an opportunity is in none yet', async () => {
    visit({ change: { stage: null } })
    // Gives rates of 10, none and 100 for the codes 1 to 3. The second stage must appear by its
    // name alone, without the word null.
    const stages = [10, null, 100].map((rate, i) => ({ code: i + 1, name: `阶段${i + 1}`, rate }))
    server.nextCall('chance/appChanceStages/31/carService', { status: 0, data: stages })
    const inNone = { status: 0, data: { ...chance, stage: null } }
    await see('销售阶段：>')
    // The answer set by visit has been used by the time the detail shows. Without these two, the
    // later loads would not find the opportunity free of a stage.
    server.nextCall('chance/getChanceDetail/31', inNone) // as the stages open
    server.nextCall('chance/getChanceDetail/31', inNone) // and as the choice is saved
    await tap('销售阶段：>')
    await see('阶段1（赢率10%）阶段2')
    expect(front().textContent).not.toContain('null')
    await tap('保存')
    await see('请选择销售阶段！')
    await tap('选择阶段1')
    await tap('保存')
    expect(await sent('POST chance/getCalculationRate')).toMatchObject({ code: '1', rate: '10' })
  })

  it('end with a loss, which leads back to the list', async () => {
    await openStages(40_001, 'car')
    await tap('失去项目')
    await type('输单描述', '报价偏高')
    // The delay leaves time to go back while the request is still under way. The refusal arrives
    // after that and has to bring the form back.
    const refused = { status: 1, message: '请先处理未完成的订单', delay: 50 }
    server.nextCall('chance/chanceClose', refused)
    await tap('保存')
    await see('将无法恢复和编辑')
    await tap('确定')
    await sent('POST chance/chanceClose')
    back()
    await see('请先处理未完成的订单')
    await onTop('OutputOrder') // what has been typed comes back
    const loss = { id: '40001', closeDesc: '报价偏高', closeStage: '1', serviceTypeCode: '1' }
    // Without a choice the reason is the text '1', while a chosen one is a number, 3. The
    // description is the same in both requests, which shows that the text typed survived the
    // refusal.
    expect(await sent('POST chance/chanceClose')).toEqual({ ...loss, closeReson: '1' })
    await tap('客户关系原因')
    await tap('保存')
    await tap('确定')
    expect(await sent('POST chance/chanceClose', 2)).toEqual({ ...loss, closeReson: 3 })
    await expect.poll(() => stack).toHaveLength(0)
  })
})

describe('a trial mould', () => {
  /** Opens the application of a colleague that the member decides about. */
  async function open() {
    const page = 'SalesOpportunity/SalesOpportunityDetail'
    start('SalesOpportunityDetail', page, { opportunityId: '40007' })
    await tap('试模申请')
    // Found through the opportunity rather than by a fixed id, so the application read is certain
    // to belong to 40007.
    const application = server.world.trialMolds.find(({ chanceId }) => chanceId === 40_007)!
    await tap(application.moldName)
    await see('驳回')
    // A notice names another one while this one is read.
    setLocVal('TryModelID', '45001')
    return String(application.id)
  }

  it('is approved as it stands on screen', async () => {
    const id = await open()
    await tap('同意')
    await tap('确定')
    await see('审批成功！')
    expect(await sent('POST tryModelAppl/approve')).toEqual({ id })
    await onTop('TrialMoldList')
    await see('已审阅')
    // Going back to the opportunity must show the decision in its feed, so the feed has to be up
    // to date on return.
    back()
    await see('同意了试模申请')
  })

  it('is refused once, with the reason that everybody reads', async () => {
    const id = await open()
    await tap('驳回')
    await type('请输入驳回原因（至多500字）', '请补充图纸')
    await tap('确认拒绝')
    // Pressed twice on purpose: a hasty second tap must not refuse again or leave the detail.
    await tap('确认拒绝')
    await onTop('TrialMoldDetail')
    expect(await sent('POST tryModelAppl/refuse')).toEqual({
      id,
      refuseReson: '请补充图纸',
    })
    await see('审批意见：请补充图纸')
    await gone('同意')
    back()
    back()
    await see('驳回了试模申请')
  })
})

// Asks the server directly, without a screen. The account engineering has no part in the car
// opportunity 40001 or its application 45001, and startServer runs before each request, so no case
// depends on another.
describe('the server', () => {
  beforeEach(startServer)

  test.each([
    ['POST chance/getChanceDetail/40001', undefined],
    ['GET chance/appChanceStages/40001/carService', undefined],
    ['GET chance/locked/40001', undefined],
    ['POST chance/getCalculationRate', { chanceId: '40001', code: '2' }],
    ['POST chance/chanceClose', { id: '40001', closeReson: '1' }],
    ['POST chance/deleteChance', { id: '40001' }],
    ['GET tryModelAppl/queryTma/40001/1000/1', undefined],
    ['GET /tryModelAppl/getDetail/45001', undefined],
    ['POST tryModelAppl/approve', { id: '45001' }],
    ['POST chance/queryChanceIdList', { chanceId: [40_001] }],
  ])('gives an outsider nothing for %s', async (request, body) => {
    // A request that changes something could answer with nothing and still have done its work.
    // Comparing the opportunities as text before and after rules that out.
    const before = JSON.stringify(otherServer.world.opportunities)
    const { data } = await ask<unknown[] | null>('engineering', request, body)
    // Null, an absent value and an empty list all count as nothing.
    expect(data ?? []).toEqual([])
    expect(JSON.stringify(otherServer.world.opportunities)).toBe(before)
  })
})

test('the feed of an opportunity shows what somebody has typed as it stands', async () => {
  const page = 'SalesOpportunity/SalesOpportunityDetail'
  start('SalesOpportunityDetail', page, { opportunityId: '40001' })
  // Contains a real tag as well as comparisons that look like one. Everything must appear letter
  // for letter, including the <b>.
  const note = '<b>目标价</b> A<B 且交期 B>C'
  await type('快速记录', note)
  await tap('发送')
  await see(note)
})

// Tags for shape become nodes without their attributes, and a link keeps only its text, type, id
// and operType, so onclick and href vanish. Other tags, such as img and script, stay as plain
// text. 'A<B 且 B>C' must not be taken for a bold tag, although it has the letter b right after the
// bracket.
test('a shaped text keeps its form and its links, and nothing else comes to life', () => {
  const text =
    '<p onclick="x()">由 <b>陈晓</b><br /></p>A<B 且 B>C，5<b 吨 <img src=x onerror="x()"><script>x()</script>' +
    '<a class="checkThis" type="0" id="7" operType="1" href="javascript:x()">恒泰</a>'
  expect(readMarkup(text)).toEqual([
    {
      tag: 'p',
      inside: ['由 ', { tag: 'b', inside: ['陈晓'] }, { tag: 'br', inside: [] }],
    },
    'A<B 且 B>C，5<b 吨 <img src=x onerror="x()"><script>x()</script>',
    { text: '恒泰', type: '0', id: '7', operType: '1' },
  ])
})
