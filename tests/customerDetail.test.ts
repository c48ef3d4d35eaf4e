import { beforeEach, describe, expect, it, vi } from 'vitest'
import { handOver } from '@/core/handOff'
import { groupByDay, readPieces } from '@/parts/feed/feed'
import { getLocVal } from '@/platform/store'
import { evaluate, stack } from '@/platform/windows'
import { back, front, gone, see, sent, server, start, tap, type, type Account } from './screen'

vi.mock('@/platform/camera', () => import('./pictures'))
vi.mock('@/platform/transfers', () => import('./pictures'))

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

interface Case {
  role?: string
  change?: object
  feed?: object[]
  account?: Account
}
/** Opens the detail of a customer as the server answers him this once. */
function visit({ role = 'ADMIN', change, feed = [note], account }: Case = {}) {
  start(
    'CustomerDetail',
    'Customer/CustomerDetail',
    { CusID: '31', cusData: { id: 5, fullName: '别的客户' } },
    account,
  )
  server.nextCall('customer/31', { status: 0, data: { ...customer, ...change } })
  server.nextCall('member/league/right/Customer/31', { status: 0, data: role })
  server.nextCall('DynamicNote/GetList', { status: 0, data: feed })
}
const menu = async () => {
  await tap('更多')
  return [...front().querySelectorAll('[role=menuitem]')].map(entry => entry.textContent?.trim())
}
const offered = (name: string) =>
  front().querySelector(`[placeholder="${name}"]`) !== null ||
  [...front().querySelectorAll('button')].some(key => key.textContent?.trim() === name)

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
    expect(JSON.parse(getLocVal('TeamObj'))).toEqual({
      poolId: 10,
      code: 'Customer',
      id: '31',
      pageName: 'CustomerDetail',
      InternationalType: 'jp',
    })
  })

  it('keeps what was typed until the server has taken it, and sends it once', async () => {
    await type('快速记录', ' ')
    await tap('发送')
    await see('记录内容不能为空！')
    await type('快速记录', '报价已发😀')
    await tap('发送')
    await see('此处目前不支持Emoji表情')
    await type('快速记录', '报价已发')
    server.nextCall('DynamicNote/Create', { drop: true })
    await tap('发送')
    await see('网络不给力，请稍后重试！')
    await tap('详细资料')
    await tap('动态')
    server.nextCall('DynamicNote/Create', { status: 0, delay: 30 })
    await tap('发送')
    await tap('发送')
    await see('发布成功！')
    await tap('发送') // the end of a double tap
    expect(front().textContent).not.toContain('记录内容不能为空！')
    expect(await sent('POST DynamicNote/Create', 2)).toMatchObject({
      operContent: '报价已发',
      operClass: 0,
      operId: '31',
      recordType: 1,
    })
    await sent('POST DynamicNote/GetList/10000/1', 2)
    expect(front().querySelector<HTMLInputElement>('[placeholder=快速记录]')!.value).toBe('')
  })

  it('takes a photo as a record of its own', async () => {
    await see('客户要样板')
    server.nextCall('DynamicNote/Create', { status: 0 })
    await tap('发送图片')
    await tap('相机')
    await see('发布成功！')
    expect(await sent('POST DynamicNote/Create')).toMatchObject({
      operClass: 0,
      operId: '31',
      recordType: 1,
      attachType: 1,
      attach: expect.stringContaining('|'),
    })
  })

  it.each([
    { status: 0, message: '锁定成功' },
    { status: '601', message: '客户已被锁定' },
  ])('is locked after %o', async answer => {
    await see('客户要样板')
    await menu()
    server.nextCall('customer/lock/31', answer)
    server.nextCall('DynamicNote/GetList', { status: 0, data: [] })
    await tap('锁定')
    await tap('确定')
    await see(answer.message)
    await see('暂无数据')
    expect(await menu()).toContain('解锁')
  })

  it('waits for the answer to its question, whatever else is told meanwhile', async () => {
    await see('客户要样板')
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
    await expect.poll(() => stack).toHaveLength(0)
  })
})

const always = ['新建联系人', '新建销售机会', '新建商品需求']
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
  ['somebody outside the team', { role: 'NONE', change: { ownerId: 8 } }, always, false, false],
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
])('offers %s what he may do', async (_, situation, actions, writes, edits) => {
  visit(situation)
  await see('客户要样板')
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
  expect(front().querySelector('[aria-label^=删除]')).toBeNull()
})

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
  server.nextCall('customer/31', { status: 0, data: customer })
  await tap('网络不给力，请点击重试!')
  await see('苏州恒泰塑业')
})

it('tells what is known of an activity record, and nothing in place of the rest', async () => {
  const unknown = { recordTypeTxt: null, operContent: null, orgName: null, host: null }
  visit({ feed: [{ ...note, ...unknown, attach: '/a.jpg|' }] })
  await see('发布了')
  expect(front().innerHTML).not.toContain('null')
})

it('deletes an own activity record, once, and no other', async () => {
  visit({ feed: [note, { ...note, id: 8, recordType: 0 }, { ...note, id: 7, creator: 8 }] })
  await see('客户要样板')
  expect(front().querySelectorAll('[aria-label=删除]')).toHaveLength(1)
  await tap('删除')
  server.nextCall('DynamicNote/Del', { status: 0, message: '删除成功' })
  server.nextCall('DynamicNote/GetList', { status: 0, data: [] })
  await tap('确定')
  expect(await sent('POST DynamicNote/Del')).toEqual({ nId: 9 })
  await see('暂无数据')
  await gone('客户要样板')
})

it.each([
  ['a < b，<b>12</b> 元', ['a < b，<b>12</b> 元']],
  [
    '将 <a id="7" class="link checkThis" operType=\'1\' type="2">保险杠</a> 转移给 <span class="checkThis" type="U" id="3" operType="7">陈晓</span>',
    [
      '将 ',
      { text: '保险杠', type: '2', id: '7', operType: '1' },
      ' 转移给 ',
      { text: '陈晓', type: 'U', id: '3', operType: '7' },
    ],
  ],
  [
    '<a class="other" type="2" id="7">x</a><img src=x onerror="alert(1)">',
    ['<a class="other" type="2" id="7">x</a><img src=x onerror="alert(1)">'],
  ],
])('reads the links of %s', (text, pieces) => expect(readPieces(text)).toEqual(pieces))

it.each(['<a ' + 'x'.repeat(200_000) + '>b</a>', '<a x="'.repeat(40_000), 'a'.repeat(300_000)])(
  'reads a long text without blanks at once',
  text => {
    const start = performance.now()
    readPieces(text)
    expect(performance.now() - start).toBeLessThan(500)
  },
)

it('tells the same day of two years apart', () => {
  const at = (date: string) => ({ createTime: new Date(date).getTime() })
  const days = groupByDay([at('2024-03-01T18:00'), at('2024-03-01T09:00'), at('2023-03-01T09:00')])
  expect(days.map(({ showTime, rows }) => [showTime, rows.length])).toEqual([
    ['03-01', 2],
    ['03-01', 1],
  ])
})
