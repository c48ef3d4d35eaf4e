/*
 * Covers choosing colleagues and departments and looking after the team of a record. Every screen
 * is opened by openOver above a window that offers mocked functions, and most tests follow one
 * path: tap, compare the request, wait until the upper window has closed, then look at what the
 * mocks received. The test server keeps a world of customers, teams and departments, so some tests
 * also check what a request has changed there. The mocks are shared, and their calls are cleared
 * before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { emailSort, pySort } from '@/pages/pickers/colleagues'
import { setLocVal } from '@/platform/store'
import { nameOf, stack, type Address } from '@/platform/windows'
import { front, gone, open, see, sent, server, start, tap, type, type Account } from './screen'

const offered = { take: vi.fn(), reloadData: vi.fn(), reload: vi.fn(), getRecord: vi.fn() }
beforeEach(() => vi.clearAllMocks())

/** Opens a screen over another one that offers its functions. */
function openOver(
  below: string,
  page: Address,
  keys: Record<string, unknown>,
  account: Account = 'car',
) {
  // start creates the window that stack[0] refers to, so the mocks can be attached only now, and
  // they must be there before the second window opens.
  start(below, 'CommonUnopen', keys, account)
  for (const [name, run] of Object.entries(offered)) stack[0].offers.set(name, run)
  open(nameOf(page), page)
}
const caller = { PageName: 'Form', FunName: 'take' }
const closed = (below: string) => expect.poll(() => stack.map(({ name }) => name)).toEqual([below])
/**
 * Reads the labels of the ticked boxes in the window in front, so colleagues hidden by a search do
 * not appear here.
 */
const marked = () =>
  [...front().querySelectorAll('[aria-checked=true]')].map(mark => mark.getAttribute('aria-label'))

test('colleagues stand under the first letter of their address, the others at the end', () => {
  // Three spellings of "no usable address" are covered: empty, undefined and one that starts with
  // something other than a Latin letter. They keep their given order under #.
  const people = ['bo', '9a', 'Bai', '', undefined, 'an', '张@x'].map(email => ({ email }))
  expect(
    emailSort(people).map(({ letter, data }) => [letter, data.map(({ email }) => email)]),
  ).toEqual([
    ['A', ['an']],
    ['B', ['bo', 'Bai']],
    ['#', ['9a', '', undefined, '张@x']],
  ])
})

test('departments stand under their initial as it is spoken', () => {
  const depts = ['上海分公司', '阿拉善办事处', 'Beijing Office', 'IT部', '成都', '*临时'].map(
    name => ({ name }),
  )
  // Chinese names are filed by the first letter of their pinyin: 成都 is Chengdu and goes to C, 上海
  // is Shanghai and goes to S. The letter is joined with the names, hence the doubled star in the
  // first entry, whose group is itself called *.
  expect(pySort(depts).map(({ letter, data }) => letter + data.map(({ name }) => name))).toEqual([
    '**临时',
    'A阿拉善办事处',
    'BBeijing Office',
    'C成都',
    'S上海分公司',
  ])
})

const record = { custId: 2001, fullName: '华翔零部件', ownerId: 1001, ownerName: '陈晓' }

test('a customer goes to a colleague once, with what the user has ticked, and the screens below show it', async () => {
  openOver('CustomerDetail', 'ChooseWorkmate', { ownerObj: { ...record, source: 'customer' } })
  await tap('选择王伟')
  await see('客户转移后无法恢复，请确认是否将「华翔零部件」转移给「王伟」')
  // Cancelling must send nothing and must not block the same colleague from being chosen again.
  await tap('取消')
  await gone('客户转移后无法恢复')
  await tap('选择王伟')
  await tap('保留【陈晓】为客户团队成员')
  await tap('销售机会')
  await tap('客户拜访报告')
  // The screen has to work with the record it was opened with; reading the key now would yield
  // neither customer nor owner.
  setLocVal('ownerObj', '{}') // somebody else writes the key meanwhile
  const confirm = [...front().querySelectorAll('button')].find(
    button => button.textContent === '确认',
  )!
  // Two clicks without an await stand for an impatient double tap. tap would wait in between, so
  // the button is looked up by hand.
  confirm.click()
  confirm.click()
  expect(await sent('POST customer/changeowner')).toEqual({
    custId: 2001,
    ownerId: 1001,
    destOwnerId: 1101,
    resTypeLimts: ['1', 'C'],
    isMber: 1,
  })
  await see('客户转移成功！')
  await closed('CustomerDetail')
  expect(offered.reload).toHaveBeenCalledOnce()
  await sent('POST customer/changeowner')
  expect(server.world.customers[0].ownerName).toBe('王伟')
  // Proves that keeping the former owner took effect on the server: 1001 is the one member of the
  // team after the transfer.
  expect(server.world.matesOf('Customer', 2001).map(({ league }) => league)).toEqual([1001])
})

test.each([
  [
    'opportunity',
    '确定',
    'POST chance/chanceTransform',
    { chanceId: 2001, ownerId: 1001, targetOwnerId: 1101, isPersist: '0' },
    '网络不给力，请稍后重试！',
  ],
  ['order', '确认', 'GET order/transfer/2001/1101', null, '网络不给力，请稍后重试！'],
  ['consumerPoolList', '确认', 'PUT custocean/allocation/1101/2001', null, '分配失败，请重试！'],
])(
  'a lost or refused %s transfer leaves the picker open for another try',
  async (source, ok, request, body, failed) => {
    // nextCall is keyed by the path without ids: "PUT custocean/allocation/1101/2001" gives
    // "custocean/allocation", while "chance/chanceTransform" has no numbers at its end and stays
    // whole.
    const path = request.split(' ')[1].replace(/(\/\d+)+$/, '')
    openOver(
      'List',
      'ChooseWorkmate',
      { ownerObj: { ...record, source, deptCenterId: 10 } },
      source === 'consumerPoolList' ? 'manager' : 'car',
    )
    // A lost connection has no message, so the screen supplies one; a refusal brings its own,
    // which must be shown as it is.
    for (const [trouble, message] of [
      [{ drop: true }, failed],
      [{ status: 1, message: '已被转移' }, '已被转移'],
    ] as const) {
      server.nextCall(path, trouble)
      await tap('选择王伟')
      await tap(ok)
      await see(message)
    }
    expect(await sent(request, 2)).toEqual(body)
    // A failure keeps the chosen colleague ticked, and still there is only one tick after two
    // rounds.
    expect(marked()).toEqual(['选择王伟'])
    server.nextCall(path, { status: 0, message: '好了' })
    await tap('选择曹艳')
    await tap(ok)
    await closed('List')
  },
)

test('allocating from the detail of a pool customer closes that detail', async () => {
  openOver(
    'ClientPoolList',
    'ChooseWorkmate',
    { ownerObj: { ...record, custId: 2005, source: 'clientPoolDetail' } },
    'manager',
  )
  // The copy sits at position 1, between list and picker. An empty map instead of the list's
  // offers keeps the two windows apart, and closing has to remove this one too.
  stack.splice(1, 0, { ...stack[0], id: -1, name: 'ClientPoolDetail', offers: new Map() })
  await tap('选择王伟')
  await tap('确认')
  await see('客户分配成功')
  await closed('ClientPoolList')
  expect(offered.reloadData).toHaveBeenCalledOnce()
  expect(server.world.customers.find(({ id }) => id === 2005)).toMatchObject({
    ownerName: '王伟',
    pooled: false,
  })
})

// The columns are screen, opening data, path and body. The types differ from row to row and are
// compared strictly: busiFlag is a string for select/all but a boolean for getSuborUser, and
// deptId is a number or a string depending on where it comes from.
test.each([
  [
    'ChooseWorkmate',
    { source: 'customer' },
    'select/all',
    { busiFlag: 'false', deptId: 11, transFlag: 'true', name: '王' },
  ],
  [
    'ChooseWorkmate',
    { source: 'opportunity', deptCenterId: 10 },
    'select/all',
    { busiFlag: 'false', deptId: 10, transFlag: 'true', name: '王' },
  ],
  [
    'ChooseWorkmate',
    { source: 'consumerPoolList' },
    'getSuborUser',
    { id: '1001', busiFlag: false, name: '王' },
  ],
  ['ChooseWorkmate', { source: 'AddReport' }, 'select/fuzzyAll', { key: ' 王 ' }],
  [
    'MutiChooseWorkmate',
    { source: 'TeamMembers', ResourceType: 'Supplier' },
    'select/all',
    { busiFlag: 'false', deptId: 20, name: ' 王 ' },
  ],
  [
    'MutiChooseWorkmate',
    { source: 'TeamMembers', ResourceType: 'Chance' },
    'select/all',
    { busiFlag: 'false', deptId: '30', name: ' 王 ' },
  ],
  [
    'MutiChooseWorkmate',
    { source: 'SubReport', PageName: 'EditLeave' },
    'selectMemberByVisit',
    { secondarySector: 'CAR', name: ' 王 ' },
  ],
  [
    'MutiChooseWorkmate',
    { source: 'TeamMembers', ResourceType: 'PreOrder' },
    'select/all',
    { busiFlag: 'true', name: ' 王 ', deptId: '-1' },
  ],
])('%s for %o asks %s', async (page, ownerObj, path, body) => {
  // All rows get the same TeamObj and orderDeptId, so a row also shows which of the two its source
  // uses and which it ignores.
  openOver('Form', page as Address, { ownerObj, TeamObj: { poolId: 20 }, orderDeptId: '30' })
  await type('请输入关键字', ' 王 ')
  await tap('搜索')
  expect(await sent(`POST member/member/${path}`, 2)).toEqual(body)
})

test('a form gets its colleagues back in the order of the list, with the ticks that a search hides', async () => {
  // 王伟 and 杨艳 or others may be given as ids only; the form still gets full records back, while an
  // id without a colleague, such as 999, is dropped.
  openOver('Form', 'MutiChooseWorkmate', {
    ownerObj: { ...caller, source: 'SubReport' },
    ccidarry: ['1101', '1105', '999'],
  })
  await tap('李芳汽车料华南组') // anywhere on the line
  await type('请输入关键字', '王')
  await tap('搜索')
  await gone('李芳')
  await see('王伟')
  expect(marked()).toEqual(['选择王伟'])
  await tap('确定')
  await closed('Form')
  // The tick for 1102 came last but is returned first, since this source follows the list and not
  // the order of tapping.
  expect(offered.take.mock.calls).toEqual([
    [['1102', '1101', '1105'].map(id => expect.objectContaining({ id }))],
  ])
  expect(offered.take.mock.calls[0][0][0]).toEqual({
    id: '1102',
    name: '李芳',
    deptName: '汽车料华南组',
    deptId: '12',
    idPath: '/1/10/12',
  })
})

test('a new report gets its colleagues in the order of ticking', async () => {
  openOver('Form', 'MutiChooseWorkmate', { ownerObj: { ...caller, source: 'AddReport' } })
  // The second tap on 杨艳 undoes the first, so the order of ticking is 王伟, then 李芳.
  for (const name of ['王伟', '杨艳', '李芳', '杨艳']) await tap(`选择${name}`)
  await tap('确定')
  await closed('Form')
  // Unlike the form above, a new report gets numeric ids together with league, level and
  // withOther, the fields that a team member is made of.
  expect(offered.take).toHaveBeenCalledWith([
    {
      name: '王伟',
      id: 1101,
      deptName: '汽车料华东组',
      deptId: 11,
      idPath: '/1/10/11',
      league: 1101,
      level: 1,
      withOther: [],
    },
    expect.objectContaining({ name: '李芳' }),
  ])
})

const TeamObj = {
  code: 'Customer',
  id: '2001',
  pageName: 'CustomerDetail',
  poolId: 10,
  InternationalType: 'pd',
}

test('the owner adds colleagues to a customer and to what belongs to it, and sees them in the team', async () => {
  // The team screen reads its record from TeamObj; the id there is a string, and the requests for
  // members repeat it as a string.
  openOver('CustomerDetail', 'Team/TeamMembers', { TeamObj })
  await tap('添加成员')
  await tap('确定')
  await see('至少选择一名人员')
  await tap('杨艳汽车料华东组')
  // The line and its box are the same switch: tapping both leaves 杨艳 without a tick, and only 李芳
  // is sent.
  await tap('选择杨艳')
  await tap('选择李芳')
  await tap('确定')
  await tap('联系人')
  await tap('取消')
  // The picker and its dialog each have buttons to confirm. Waiting until the dialog has gone
  // makes sure that the next tap reaches the picker.
  await expect.poll(() => front().querySelector('[role=alertdialog]')).toBeNull()
  await tap('确定')
  await tap('销售机会')
  await tap('订单')
  server.nextCall('member/league/batchAdd', { status: 1, message: '服务器忙' })
  await tap('确认')
  await see('服务器忙')
  // After the refusal the dialog is opened again and confirmed without new ticks, yet both kinds
  // are sent. 联系人 is not among them, as that dialog was cancelled.
  await tap('确定')
  await tap('确认')
  expect(await sent('POST member/league/batchAdd/Customer', 2)).toEqual([
    {
      name: '李芳',
      id: 1102,
      resourceId: '2001',
      league: 1102,
      level: 1,
      withOther: ['Chance', 'CarOrder'],
    },
  ])
  await expect.poll(() => stack.at(-1)!.name).toBe('TeamMembers')
  await see('李芳')
  expect(offered.getRecord).toHaveBeenCalledOnce()
  // Choosing 销售机会 has carried 李芳 into the team of the customer's opportunity 40001 as well.
  expect(server.world.matesOf('Chance', 40_001)).toHaveLength(1)
})

test('the owner gives and takes rights, and removes members', async () => {
  openOver('CustomerDetail', 'Team/TeamMembers', { TeamObj })
  const body = { resourceId: '2001', league: 1101 }
  // The rounds build on each other: taking a right away turns its button into the one that the
  // next round taps, and the last round removes the member. The two visibility requests send the
  // record's id as a number, the others as a string.
  for (const [key, question, request, sends] of [
    [
      '有修改权限',
      '确定要给王伟移除修改权限吗？他将不能修改客户的详细资料',
      'PUT member/league/toMember/Customer',
      body,
    ],
    [
      '无修改权限',
      '确定要给王伟分配修改权限吗？他将能够修改客户的详细资料',
      'PUT member/league/toEditor/Customer',
      body,
    ],
    [
      '动态可见',
      '确定要给王伟移除动态可见权限吗？他将不能看到客户的动态',
      'PATCH member/league/right/Customer/DynamicNote',
      { ...body, resourceId: 2001 },
    ],
    [
      '动态不可见',
      '确定要给王伟分配修改动态可见吗？他将能够看到客户的动态',
      'PUT member/league/right/Customer/DynamicNote',
      { ...body, resourceId: 2001 },
    ],
    ['移除', '确定要移除王伟？', 'DELETE member/league/del/Customer', body],
  ] as const) {
    await tap(key)
    await see(question)
    await tap('确定')
    expect(await sent(request)).toEqual(sends)
  }
  await gone('王伟')
}, 15_000)

// Each row ends with the texts expected in the list, joined without a gap. The first two accounts
// read the rights but get no button to remove anybody; the owner of a pre-order may remove, but
// sees no rights there.
test.each([
  [
    'an administrator',
    'a pool customer',
    'admin',
    { ...TeamObj, pageName: 'ClienPoolDetail' },
    '陈晓王伟有修改权限动态可见',
  ],
  ['a member', 'a customer', 'manager', TeamObj, '陈晓王伟有修改权限动态可见'],
  [
    'the owner',
    'a pre-order',
    'car',
    { ...TeamObj, code: 'PreOrder', pageName: 'OrderDetailByMold' },
    '陈晓王伟移除',
  ],
] as const)(
  '%s may do with the team of %s what the role allows',
  async (_, _record, account, TeamObj, texts) => {
    openOver('Detail', 'Team/TeamMembers', { TeamObj }, account)
    // Needed for the pre-order row alone: it gives the first pre-order the id and the owner that
    // the screen is opened with, then puts a colleague into its team.
    Object.assign(server.world.preOrders[0], { id: 2001, ownerId: 1001, ownerName: '陈晓' })
    server.world
      .matesOf('PreOrder', 2001)
      .push({ league: 1101, level: 1, hasDynamicNoteRight: true })
    await see('王伟')
    // Takes the leading text of a part and falls back to its whole text where the first child has
    // none, as with an icon.
    await expect
      .poll(() =>
        [...front().querySelectorAll('.name, .right')]
          .map(part => part.firstChild!.textContent?.trim() || part.textContent!.trim())
          .join(''),
      )
      .toBe(texts)
    expect(Boolean(front().querySelector('[aria-label=添加成员]'))).toBe(account === 'car')
  },
)

const ChooseDeptObj = { pageName: 'Form', FunName: 'take' }

test('a department is found in the tree or by its name; without a mark the present one stays', async () => {
  // No department is given here, so confirming without a mark is refused.
  openOver('Form', 'ChooseSubDept', { ChooseDeptObj })
  await see('华东材料贸易')
  await tap('确定')
  await see('请选择部门！')
  await tap('华东材料贸易')
  await see('综合管理部')
  await type('请输入关键字', '没有')
  await tap('搜索')
  await see('暂无相关数据')
  await type('请输入关键字', '华南')
  await tap('搜索')
  await tap('选择汽车料华南组')
  // A blank keyword brings the tree back, and the mark set among the search results survives this.
  await type('请输入关键字', ' ')
  await tap('搜索')
  await see('综合管理部')
  await tap('确定')
  await closed('Form')
  expect(offered.take.mock.calls).toEqual([
    [{ id: 12, name: '汽车料华南组', idPath: '/1/10/12', code: 'CAR-S' }],
  ])
  // Opening the screen and the two searches with words make up the three; going back to the tree
  // must not ask again.
  expect(server.received.filter(({ path }) => path.includes('dept'))).toHaveLength(3)

  openOver('Form', 'ChooseSubDept', {
    ChooseDeptObj: { ...ChooseDeptObj, deptId: 11, deptName: '汽车料华东组' },
  })
  await tap('确定')
  await closed('Form')
  // The present department is handed back as it came, with id and name only, because idPath and
  // code are known just for one picked on the screen.
  expect(offered.take).toHaveBeenLastCalledWith({ id: 11, name: '汽车料华东组' })
})
