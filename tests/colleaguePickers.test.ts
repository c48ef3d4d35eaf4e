/*
 * Checks the screens that pick one or several colleagues, opened above another window whose
 * functions they call when they are done. openOver starts the lower window, puts the shared mocks
 * into its offers and then opens the picker, so a test sees both the request and what the caller
 * gets. The mocks serve all tests here, which is why their calls are cleared before each one. A
 * picker that succeeds must leave just the lower window on the stack.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { emailSort } from '@/pages/pickers/colleagues'
import { setLocVal } from '@/platform/store'
import { nameOf, stack, type Address } from '@/platform/windows'
import {
  front,
  gone,
  open,
  see,
  sent,
  server,
  start,
  tap,
  type,
  windows,
  type Account,
} from './screen'

const offered = { take: vi.fn(), reloadData: vi.fn(), reload: vi.fn() }
beforeEach(() => vi.clearAllMocks())

/** Opens a screen over another one that offers its functions. */
function openOver(
  below: string,
  page: Address,
  keys: Record<string, unknown>,
  account: Account = 'car',
) {
  // The order matters: stack[0] is the lower window only after start, and its offers have to be in
  // place before the picker above it looks for them.
  start(below, 'CommonUnopen', keys, account)
  for (const [name, run] of Object.entries(offered)) stack[0].offers.set(name, run)
  open(nameOf(page), page)
}
const caller = { PageName: 'Form', FunName: 'take' }
/**
 * Windows close some time after the tap, so the stack is polled instead of read once.
 */
const closed = (below: string) => expect.poll(windows).toEqual([below])
const marked = () =>
  [...front().querySelectorAll('[aria-checked=true]')].map(mark => mark.getAttribute('aria-label'))

test('colleagues stand under the first letter of their address, the others at the end', () => {
  // Upper and lower case share a letter, and within a letter the given order stays: bo remains
  // before Bai. A digit, an empty or missing address and a Chinese character all end up under #.
  const people = ['bo', '9a', 'Bai', '', undefined, 'an', '张@x'].map(email => ({ email }))
  expect(
    emailSort(people).map(({ letter, data }) => [letter, data.map(({ email }) => email)]),
  ).toEqual([
    ['A', ['an']],
    ['B', ['bo', 'Bai']],
    ['#', ['9a', '', undefined, '张@x']],
  ])
})

const record = { custId: 2001, fullName: '华翔零部件', ownerId: 1001, ownerName: '陈晓' }

test('a customer goes to a colleague once, with what the user has ticked, and the screens below show it', async () => {
  openOver('CustomerDetail', 'ChooseWorkmate', { ownerObj: { ...record, source: 'customer' } })
  await tap('选择王伟')
  await see('客户转移后无法恢复，请确认是否将「华翔零部件」转移给「王伟」')
  await tap('取消')
  await gone('客户转移后无法恢复')
  await tap('选择王伟')
  await tap('保留【陈晓】为客户团队成员')
  await tap('销售机会')
  await tap('客户拜访报告')
  // The request below must still carry customer 2001, so the picker may not read the key again
  // when the user confirms.
  setLocVal('ownerObj', '{}') // somebody else writes the key meanwhile
  const confirm = [...front().querySelectorAll('button')].find(
    button => button.textContent === '确认',
  )!
  // Both clicks fall into the same run, with no time for the dialog to redraw in between. A guard
  // that relies on a disabled button showing up first would let two transfers out.
  confirm.click()
  confirm.click()
  // Each of the two ticked kinds of record adds one code to resTypeLimts, and the tick that keeps
  // the former owner sets isMber to 1.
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
  // The former owner 1001 is now an ordinary member of the team, because that box was ticked.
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
    // Takes the method and the trailing ids away, as nextCall is given the bare path: "GET
    // order/transfer/2001/1101" becomes "order/transfer".
    const path = request.split(' ')[1].replace(/(\/\d+)+$/, '')
    openOver(
      'List',
      'ChooseWorkmate',
      { ownerObj: { ...record, source, deptCenterId: 10 } },
      source === 'consumerPoolList' ? 'manager' : 'car',
    )
    // The first round loses the connection and shows the picker's own words, which differ for the
    // pool; the second is refused and shows the words of the server.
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
    expect(marked()).toEqual(['选择王伟'])
    // After two failures the user can still choose somebody else, and only this success closes the
    // picker.
    server.nextCall(path, { status: 0, message: '好了' })
    await tap('选择曹艳')
    await tap(ok)
    await closed('List')
  },
)

test('a transfer succeeds when it is sent again after its answer was lost', async () => {
  openOver('CustomerDetail', 'ChooseWorkmate', { ownerObj: { ...record, source: 'customer' } })
  // With 'answer' the request itself arrives and only the reply is lost. The second try therefore
  // meets a customer who already belongs to 王伟, and must still report success.
  server.nextCall('customer/changeowner', { drop: 'answer' })
  for (const message of ['网络不给力，请稍后重试！', '客户转移成功！']) {
    await tap('选择王伟')
    await tap('确认')
    await see(message)
  }
})

test('allocating from the detail of a pool customer closes that detail', async () => {
  openOver(
    'ClientPoolList',
    'ChooseWorkmate',
    { ownerObj: { ...record, custId: 2005, source: 'clientPoolDetail' } },
    'manager',
  )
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

// Each row names the screen, what it was opened with, the path and the body. The department comes
// from a different place by source: deptCenterId gives 10, the poolId of TeamObj 20 and
// orderDeptId the string '30'. Single choice trims the keyword, except for a new report; multiple
// choice sends it with its spaces.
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
  openOver('Form', page as Address, { ownerObj, TeamObj: { poolId: 20 }, orderDeptId: '30' })
  await type('请输入关键字', ' 王 ')
  await tap('搜索')
  // It is the second request because the screen has already asked for its list once on opening.
  expect(await sent(`POST member/member/${path}`, 2)).toEqual(body)
})

test('a form gets its colleagues back in the order of the list, with the ticks that a search hides', async () => {
  // The ids in ccidarry arrive ticked. 999 belongs to nobody in the list and is missing from the
  // result.
  openOver('Form', 'MutiChooseWorkmate', {
    ownerObj: { ...caller, source: 'SubReport' },
    ccidarry: ['1101', '1105', '999'],
  })
  await tap('李芳汽车料华南组') // anywhere on the line
  await type('请输入关键字', '王')
  await tap('搜索')
  await gone('李芳')
  await see('王伟')
  // 1102 and 1105 are still ticked though the search hides them, as the result below shows.
  expect(marked()).toEqual(['选择王伟'])
  await tap('确定')
  await closed('Form')
  expect(offered.take.mock.calls).toEqual([
    [['1102', '1101', '1105'].map(id => expect.objectContaining({ id }))],
  ])
  // This form gets ids as strings and no more than these five fields, whatever else the list knows
  // of a colleague.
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
  // 杨艳 is tapped twice, which takes the tick away again, so 王伟 and 李芳 remain.
  for (const name of ['王伟', '杨艳', '李芳', '杨艳']) await tap(`选择${name}`)
  await tap('确定')
  await closed('Form')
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
