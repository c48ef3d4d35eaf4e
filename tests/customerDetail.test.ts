/*
 * Checks what the detail page of a customer shows, which actions it offers to whom, what it hands
 * to the pages opened from it and when it closes. Most tests go through visit, which starts the
 * page and queues one answer each for the customer, the role and the feed; the others start the
 * page themselves and script an answer or change the server's own records. The tests then wait for
 * a text of the loaded page before they act, because the menu and the buttons depend on those
 * answers. What is handed over is read back from the local store, and a closed page shows as an
 * empty window stack.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { handOver } from '@/core/handOff'
import { getLocVal } from '@/platform/store'
import { evaluate, stack } from '@/platform/windows'
import { back, front, see, sent, server, start, tap, type Account } from './screen'

/**
 * The department of the customer (11) differs from that of the pool (10), so a test can tell which
 * of the two was handed over. The owner 1001 is also the user signed in when a case names no
 * account.
 */
const customer = {
  id: 31,
  fullName: '苏州恒泰塑业',
  enable: '1',
  enableName: '启用',
  approvalViewStatus: '1',
  approvalViewStatusName: '可编辑',
  locked: '0',
  ownerId: 1001,
  ownerName: '陈晓',
  deptId: 11,
  enpId: 77,
  custPool: { code: 'jp', deptId: 10 },
  custType: '1',
  country: 'CN',
}
/**
 * Its text is what most tests wait for as the sign that the feed has loaded.
 */
const note = {
  id: 9,
  creator: 1001,
  creatorName: '陈晓',
  createTime: Date.now(),
  recordType: 1,
  recordTypeTxt: '快速记录',
  operContent: '客户要样板',
  attachType: 0,
}

/**
 * A field left out keeps the default of visit: the role ADMIN, the customer unchanged, a feed of
 * one note and the account that start chooses.
 */
interface Case {
  role?: string
  change?: object
  feed?: object[]
  account?: Account
}
/** Opens the detail of a customer as the server answers it this once. */
function visit({ role = 'ADMIN', change, feed = [note], account }: Case = {}) {
  // The store begins with another customer, number 5, so a page that trusted cusData instead of
  // its own answer would be noticed.
  start(
    'CustomerDetail',
    'Customer/CustomerDetail',
    { CusID: '31', cusData: { id: 5, fullName: '别的客户' } },
    account,
  )
  // The answers are queued right after start, without an await in between that would let the
  // page's requests get ahead of them. The change is spread last and so wins over the fixture.
  server.nextCall('customer/31', { status: 0, data: { ...customer, ...change } })
  server.nextCall('member/league/right/Customer/31', { status: 0, data: role })
  server.nextCall('DynamicNote/GetList', { status: 0, data: feed })
}
/**
 * Opens the menu anew on each call and leaves it open, so a test can go on by tapping an entry.
 */
const menu = async () => {
  await tap('更多')
  return [...front().querySelectorAll('[role=menuitem]')].map(entry => entry.textContent?.trim())
}
/**
 * Finds an input by its placeholder or a button by its exact trimmed text, so a longer label that
 * merely contains the name does not count.
 */
const offered = (name: string) =>
  front().querySelector(`[placeholder="${name}"]`) !== null ||
  [...front().querySelectorAll('button')].some(key => key.textContent?.trim() === name)

it('names who has followed the customer up last, not who has approved it since', async () => {
  const approval = { ...note, id: 10, creator: 1201, creatorName: '沈悦', recordType: 0 }
  // The approval stands first, so taking the newest entry would name 沈悦; the page has to pass over
  // its recordType 0.
  visit({ feed: [approval, note] })
  await see('客户要样板')
  await tap('详细资料')
  await see('最新跟进人:陈晓')
})

describe('customer detail', () => {
  beforeEach(() => visit())

  it('hands the customer on screen to what is opened from it', async () => {
    await see('客户要样板')
    expect(JSON.parse(getLocVal('cusData'))).toMatchObject({
      id: 31,
      fullName: '苏州恒泰塑业',
      deptId: 11,
    })
    await tap('订单')
    expect([getLocVal('openOrderType'), JSON.parse(getLocVal('goToOrderList'))]).toEqual([
      '2',
      { id: '31', CustomerName: '苏州恒泰塑业', enpId: 77, code: 'customerId', isEnable: '1' },
    ])
    back()
    // Plays another page that overwrites the shared key while this one is open. A new demand must
    // still be written for customer 31, so the key has to be set again on the way there.
    handOver('cusData', { id: 5, fullName: '从动态打开的客户', deptId: 12 })
    await tap('商品需求')
    await tap('新建商品需求')
    expect(JSON.parse(getLocVal('cusData'))).toMatchObject({
      id: 31,
      fullName: '苏州恒泰塑业',
      deptId: 11,
    })
    back()
    back()
    await tap('团队')
    // poolId is the deptId of the custPool, 10, and not the customer's own 11; InternationalType
    // is the code of the same pool.
    expect(JSON.parse(getLocVal('TeamObj'))).toEqual({
      poolId: 10,
      code: 'Customer',
      id: '31',
      pageName: 'CustomerDetail',
      InternationalType: 'jp',
    })
  })

  // The refusal 601 comes as a string and says that the lock is already there, so it has to end in
  // the same state as a success.
  it.each([
    { status: 0, message: '锁定成功' },
    { status: '601', message: '客户已被锁定' },
  ])('is locked after %o', async answer => {
    await see('客户要样板')
    await menu()
    server.nextCall('customer/lock/31', answer)
    // This empty feed is there for the reload after the lock; 暂无数据 proves that the page has asked
    // again.
    server.nextCall('DynamicNote/GetList', { status: 0, data: [] })
    await tap('锁定')
    await tap('确定')
    await see(answer.message)
    await see('暂无数据')
    expect(await menu()).toContain('解锁')
  })

  it('waits for the answer to its question, whatever else is told meanwhile', async () => {
    await see('客户要样板')
    // The feed is lost 60 ms later, while the question about the lock stands open. Its message
    // must neither close that question nor take over its 确定, which still has to send the lock.
    server.nextCall('DynamicNote/GetList', { drop: true, delay: 60 })
    evaluate('CustomerDetail', 'getRecord()')
    await menu()
    await tap('锁定')
    await see('获取跟进记录失败，请重试！')
    await tap('确定')
    await sent('PUT customer/lock/31')
  })

  it('gives the customer back to the pool and closes', async () => {
    await see('客户要样板')
    await menu()
    server.nextCall('customer/returnocean', { status: 0, message: '退回成功' })
    await tap('退回公海池')
    await tap('没有购买需求')
    expect(await sent('PUT customer/returnocean')).toEqual({ id: '31', rejReason: '没有购买需求' })
    // The detail was the only window, so closing it leaves the stack empty.
    await expect.poll(() => stack).toHaveLength(0)
  })
})

const always = ['新建联系人', '新建销售机会', '新建商品需求']
// The columns are the title, the situation, the menu in its order, whether a quick record can be
// written and whether the data can be edited. For example, locked '1' turns 锁定 into 解锁, removes 删除
// and forbids editing, while quick records stay possible; approvalViewStatus '2' puts 撤回 in the
// place of 删除.
it.each<[string, Case, string[], boolean, boolean]>([
  ['the owner', {}, [...always, '转移给其他人', '锁定', '删除', '退回公海池'], true, true],
  [
    'the owner of a customer without a pool',
    { change: { custPool: null } },
    [...always, '转移给其他人', '锁定', '删除', '退回公海池'],
    true,
    true,
  ],
  [
    'the owner of a locked customer',
    { change: { locked: '1' } },
    [...always, '转移给其他人', '解锁', '退回公海池'],
    true,
    false,
  ],
  [
    'the owner during the approval',
    { change: { approvalViewStatus: '2' } },
    [...always, '转移给其他人', '锁定', '撤回', '退回公海池'],
    true,
    false,
  ],
  ['an editor', { role: 'EDITOR', change: { ownerId: 8 } }, always, true, true],
  [
    'a member of the same name as the owner',
    { role: 'MEMBER', change: { ownerId: 8 } },
    always,
    true,
    false,
  ],
  [
    'somebody outside the team',
    { role: 'NONE', change: { ownerId: 8 } },
    ['新建销售机会'],
    false,
    false,
  ],
  [
    'an administrator during the approval',
    { account: 'admin', change: { approvalViewStatus: '2', custPool: { code: 'proj' } } },
    [
      '新建联系人',
      '新建销售机会',
      '新建订单',
      '新建商品需求',
      '转移给其他人',
      '锁定',
      '撤回',
      '退回公海池',
    ],
    true,
    true,
  ],
])('offers %s what they may do', async (_, situation, actions, writes, edits) => {
  visit(situation)
  await see('客户要样板')
  // Polled because the entries settle only when both the customer and the role have been answered.
  await expect.poll(menu).toEqual(actions)
  expect(offered('快速记录')).toBe(writes)
  await tap('详细资料')
  await see('基本信息')
  expect(offered('编辑资料')).toBe(edits)
})

it('only shows the files: they are changed elsewhere', async () => {
  const file = { id: 5, orgName: '执照.jpg', attachExt: '.jpg', attach: '/web/files/5' }
  visit({ change: { credentialsList: [file] } })
  await see('客户要样板')
  await tap('详细资料')
  await see('公司资质')
  expect(front().querySelectorAll('img')).toHaveLength(1)
  expect(front().textContent).not.toContain('点击拍照')
  // The selector matches the beginning of a label, so a delete button that carries a number is
  // caught as well.
  expect(front().querySelector('[aria-label^=删除]')).toBeNull()
})

// A deleted customer still comes with status 0 and is known by its delFlag, whereas one out of
// sight is refused by the status; both must end with the text and a closed page.
it.each([
  [
    'deleted',
    { status: 0, data: { ...customer, delFlag: '1', delFlagName: '该客户已被删除' } },
    '该客户已被删除',
  ],
  ['out of sight', { status: 600, message: '您无权查看该客户' }, '您无权查看该客户'],
])('closes when the customer is %s', async (_, answer, text) => {
  start('CustomerDetail', 'Customer/CustomerDetail', { CusID: '31' })
  server.nextCall('customer/31', answer)
  await see(text)
  expect(stack).toHaveLength(0)
})

it('can be loaded again after a lost connection', async () => {
  start('CustomerDetail', 'Customer/CustomerDetail', { CusID: '31' })
  server.nextCall('customer/31', { drop: true })
  await see('网络不给力，请点击重试!')
  // Queued before the tap, because the message is itself the button that asks again.
  server.nextCall('customer/31', { status: 0, data: customer })
  await tap('网络不给力，请点击重试!')
  await see('苏州恒泰塑业')
})

it.each<[string, Account, string[]]>([
  ['offers the former owner of a customer nothing that adds to them', 'car', []],
  ['lets whoever leads the new owner add to a customer', 'manager', ['新建联系人', '新建商品需求']],
])('%s', async (_, account, adds) => {
  start('CustomerDetail', 'Customer/CustomerDetail', { CusID: '2001' }, account)
  const customer = server.world.customers.find(({ id }) => id === 2001)!
  // The record is changed in place right after start, so the page's first answer already names the
  // new owner.
  Object.assign(customer, { ownerId: 1101, ownerName: '王伟' })
  await see(customer.fullName)
  const additions = ['新建联系人', '新建商品需求']
  await expect
    .poll(async () => (await menu()).filter(entry => additions.includes(entry!)))
    .toEqual(adds)
  // Closes the menu that the last poll left open.
  back()

  for (const [list, button] of [
    ['联系人', '新建联系人'],
    ['商品需求', '新建商品需求'],
  ]) {
    await tap(list)
    // The heading is awaited because the name of the list also stands on the detail page, where
    // the button would be looked for too early.
    await expect.poll(() => front().querySelector('h1')?.textContent).toBe(list)
    expect(front().querySelector(`[aria-label="${button}"]`) !== null).toBe(adds.includes(button))
    back()
  }
})
