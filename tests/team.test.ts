/*
 * Checks the team page of a record: adding colleagues, changing their rights, removing them, and
 * what each role is offered. show() puts the page over a detail window that offers getRecord, so a
 * test can see whether the team page calls on the window below. Requests are compared with what
 * the test server received, and the server's world confirms what was stored.
 */
import { expect, test, vi } from 'vitest'
import { stack } from '@/platform/windows'
import { front, gone, onTop, open, see, sent, server, start, tap, type Account } from './screen'

const TeamObj = {
  code: 'Customer',
  id: '2001',
  pageName: 'CustomerDetail',
  poolId: 10,
  InternationalType: 'pd',
}

const getRecord = vi.fn()
/** Opens the team over the detail of its record. */
function show(detail: string, TeamObj: object, account?: Account) {
  start(detail, 'CommonUnopen', { TeamObj }, account)
  // The offer has to be in place before the team opens above this window.
  stack[0].offers.set('getRecord', getRecord)
  open('TeamMembers', 'Team/TeamMembers')
}

test('the owner adds colleagues to a customer and to what belongs to it, and sees them in the team', async () => {
  show('CustomerDetail', TeamObj)
  await tap('添加成员')
  await tap('确定')
  await see('至少选择一名人员')
  await tap('杨艳汽车料华东组')
  await tap('选择杨艳')
  await tap('选择李芳')
  await tap('确定')
  await tap('联系人')
  // 联系人 was chosen before this, yet the request below lacks it: cancelling forgets the choice.
  await tap('取消')
  // The old dialog must be gone, or the next taps could hit it instead of the new one.
  await expect.poll(() => front().querySelector('[role=alertdialog]')).toBeNull()
  await tap('确定')
  await tap('销售机会')
  await tap('订单')
  // The refusal is sent in place of the real answer, so the first attempt stores nothing. The
  // choices survive it: the second attempt sends Chance and CarOrder without their being tapped
  // again.
  server.nextCall('member/league/batchAdd', { status: 1, message: '服务器忙' })
  await tap('确认')
  await see('服务器忙')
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
  await onTop('TeamMembers')
  await see('李芳')
  expect(getRecord).toHaveBeenCalledOnce()
  // The new member has also joined the team of a sales opportunity, not just that of the customer.
  expect(server.world.matesOf('Chance', 40_001)).toHaveLength(1)
})

test('the owner gives and takes rights, and removes members', async () => {
  show('CustomerDetail', TeamObj)
  const body = { resourceId: '2001', league: 1101 }
  // The order matters. Each confirmed change turns the button into its opposite, which the next
  // row taps: 有修改权限 becomes 无修改权限, and then back. Removal comes last, as it takes the member away.
  // The calls for 动态 send resourceId as a number, the others as text.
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
    show('Detail', TeamObj, account)
    // Gives a pre-order the id from TeamObj, the same owner and the same member as the customer,
    // so that the rows differ only in role and kind of record.
    Object.assign(server.world.preOrders[0], { id: 2001, ownerId: 1001, ownerName: '陈晓' })
    server.world
      .matesOf('PreOrder', 2001)
      .push({ league: 1101, level: 1, hasDynamicNoteRight: true })
    await see('王伟')
    // Joins names and rights in screen order, so the comparison also fails on a right too many.
    await expect
      .poll(() =>
        [...front().querySelectorAll('.name, .right')]
          .map(part => part.firstChild!.textContent?.trim() || part.textContent!.trim())
          .join(''),
      )
      .toBe(texts)
    // Only the row signed in as car, the owner, may add members.
    expect(Boolean(front().querySelector('[aria-label=添加成员]'))).toBe(account === 'car')
  },
)
