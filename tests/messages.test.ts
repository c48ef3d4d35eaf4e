/*
 * These tests drive the message screens through the tools of ./screen and hold what is shown
 * against the server's world, which lives in the same process. A test starts a window, taps and
 * reads texts, and checks the requests that went out with `sent`. It can also change the world's
 * records directly, as if something had happened on another phone. `server.nextCall` has to be set
 * before the step that triggers the request, since it decides how the next matching call is
 * answered.
 */
import { expect, test } from 'vitest'
import { getLocVal, setLocVal } from '@/platform/store'
import { stack } from '@/platform/windows'
import { kinds } from '@/records/kinds'
import type { MessageRecord } from '@/records/message'
import { decideAbsence } from '../server/business/absences'
import { back, gone, onTop, open, see, sent, server, start, tap } from './screen'

/**
 * This is looked up anew on each call and throws when the world has no inbox 1001. Tests that
 * start as 'manager' read inbox 1003 instead.
 */
const inbox = () => server.world.inboxes.get(1001)!
/**
 * A row is found by the creator's name with the description straight after it, so both `see` and
 * `tap` depend on the two standing side by side on the screen.
 */
const shown = ({ creatorName, eventDesc }: MessageRecord) => creatorName + eventDesc
const front = () => stack.at(-1)!.name
/**
 * The count is limited to the informList window, so unread marks in other open windows do not
 * change it.
 */
const dots = () => document.querySelectorAll('[data-window=informList] .unread').length

test('notices open what they are about, and the counts fall on every screen as they are read', async () => {
  start('NewsIndex', 'NewsIndex')
  await see('通知(13)')
  await tap('通知(13)')
  await tap('客户(2)')
  const notice = inbox().notices.find(({ category }) => category === '201')!
  await see(shown(notice))
  // The two dots are the same two that the label 客户(2) promised. Reading one leaves 1 here and
  // 客户(1) on the index.
  expect(dots()).toBe(2)
  await tap(shown(notice))
  expect(await sent('PUT message/updateBatch')).toEqual([notice.id])
  await see('客户')
  // The store gives the id back as text, hence the String() around the numeric side.
  expect([front(), getLocVal('CusID')]).toEqual(['CustomerDetail', String(notice.resourceId)])

  back()
  expect(dots()).toBe(1)
  back()
  await see('客户(1)')
  await tap('全部标为已读')
  expect(await sent('POST message/updateBatchApp')).toEqual({ type: '2' })
  await see('已全部标为已读')
  await see('报告(0)')
  back()
  await see('通知(0)')
  // Marking all notices as read must not touch the pending items, so their number is taken from
  // the world and not written down here.
  await see(`待办(${inbox().pending.filter(({ status }) => !status).length})`)
})

test('a notice stays shut when it cannot be marked, and opens when it was read elsewhere', async () => {
  start('informList', 'News/informList', { openInformListType: '207' })
  await see('批阅了您的工作报告')
  const notice = inbox().notices.find(({ resourceCode }) => resourceCode === 'a')!
  // A status other than 0 is a refusal, and its message is shown to the user. The notice must not
  // open then, because it would be read while still counting as unread.
  server.nextCall('message/updateBatch', { status: 1, message: '消息已撤回' })
  await tap(shown(notice))
  await see('消息已撤回')
  server.nextCall('message/updateBatch', { drop: true })
  await tap(shown(notice))
  await see('网络不给力，请稍后重试！')
  expect(front()).toBe('informList')

  // Only the server's record changes here. The list on the screen still holds the notice as
  // unread, and the tap has to open it all the same.
  notice.status = true // on another phone
  await tap(shown(notice))
  await onTop('VisitReportDetail')
  expect(getLocVal('VisitPageText')).toBe(`${notice.creatorName}的客户拜访报告`)
})

test('a request for leave keeps its dot until it is decided about, however often it is opened', async () => {
  start('informList', 'News/informList', { openInformListType: '206' }, 'manager')
  const leader = server.world.staff.find(({ account }) => account === 'manager')!
  const notice = server.world.inboxes
    .get(leader.id)!
    .notices.find(({ waits, resourceCode }) => waits && resourceCode === kinds.Leave.code)!
  const look = async () => {
    await tap(shown(notice))
    await see('请假详情')
  }
  await see(shown(notice))
  // The number of dots depends on the world's data, so the test compares with this count instead
  // of a fixed one.
  const before = dots()
  await look()
  back()
  await onTop('informList')
  expect(dots()).toBe(before)
  await look()
  // The decision is made straight in the server's world while the detail window is open. The list
  // can learn of it only by asking again after `back`, which is why the dots are polled and not
  // read once.
  decideAbsence(server.world, leader, 'Leave', notice.resourceId, true, '')
  back()
  await expect.poll(dots).toBe(before - 1)
})

test('a notice list that was left while it marks a notice stays closed when that fails', async () => {
  start('Settings', 'Settings')
  setLocVal('openInformListType', '201')
  open('informList', 'News/informList')
  const notice = inbox().notices.find(({ category }) => category === '201')!
  // The order matters: the request has to be out before `back`, and the failure has to come after
  // it. The answer takes 50 ms and the test waits 150 ms, so the failure has arrived by the time
  // the front window is checked.
  server.nextCall('message/updateBatch', { drop: true, delay: 50 })
  await tap(shown(notice))
  await sent('PUT message/updateBatch')
  back()
  await new Promise(later => setTimeout(later, 150))
  expect(front()).toBe('Settings')
})

test('the pending list pages each of its tabs and follows what has been decided', async () => {
  start('ClassificationAgent', 'News/ClassificationAgent', {}, 'manager')
  // The filter makes an array of its own, but its elements are the world's records. Setting
  // `waiting[0].status` later therefore changes the server's data while `waiting.length` keeps the
  // old count to compare with.
  const waiting = server.world.inboxes
    .get(1003)!
    .pending.filter(({ category, status }) => category === '102' && !status)
  await tap(`订单审批(${waiting.length})`)
  await see(`待办(${waiting.length})`)
  await tap('已办')
  await tap('拖动加载')
  await sent('GET message/queryWorkFinishedMsg/app/102/15/2')

  waiting[0].status = true
  await tap(`待办(${waiting.length})`)
  // The reload is called through the function that the window offers to others, as a window
  // closing above it would do. Until then the tab still shows the old number.
  stack.at(-1)!.offers.get('reloadData')!()
  await see(`待办(${waiting.length - 1})`)
  back()
  await see(`订单审批(${waiting.length - 1})`)
})

test('a lost list leaves a way to ask again, and rows that stand outlast a lost refresh', async () => {
  start('ClassificationAgent', 'News/ClassificationAgent')
  // This is set straight after `start`, with no await between them, so that it meets the very
  // first request of the list.
  server.nextCall('message/query', { drop: true })
  await tap('网络不给力，请点击重试!')
  await see('产品与试模审批(8)')
  await gone('网络不给力')
  server.nextCall('message/query', { drop: true })
  // With rows on the screen a lost request gives only a passing message. The rows must stay,
  // unlike in the empty list above, where the retry text took their place.
  stack.at(-1)!.offers.get('getData')!()
  await see('网络不给力，请稍后重试！')
  await see('产品与试模审批(8)')
})

test('approvals stay where they are read as they are refreshed, and open the product or the order that they are about', async () => {
  start('ApproveList', 'Approve/ApproveList', {}, 'manager')
  await see('新产品审批')
  const area = document.querySelector('[data-window=ApproveList] .area')!
  area.scrollTop = 300
  await tap('我提交的审批')
  await tap('提交给我的审批')
  expect(await sent('POST oa/list/1/20', 2)).toEqual({ type: 'APP', listType: '2' })
  await expect.poll(() => area.scrollTop).toBe(0)
  area.scrollTop = 300
  // The first row leads to OrderDetail, with sourceId 88 stored as the text '88'. The second has a
  // bizType that opens nothing, so ApproveList stays in front. The reload must also leave the list
  // scrolled to 300, whereas the change of tab before it went back to 0.
  server.nextCall('oa/list', {
    status: 0,
    data: [
      { bizType: '0406', sourceId: 88, info: '变更订单', createTime: null },
      { bizType: '0999', sourceId: 1, info: '用车申请', createTime: 0 },
    ],
  })
  stack.at(-1)!.offers.get('reloadData')!()
  await tap('用车申请')
  expect(front()).toBe('ApproveList')
  await see('未填写')
  expect(area.scrollTop).toBe(300)
  await tap('变更订单')
  expect([front(), getLocVal('orderListID')]).toEqual(['OrderDetail', '88'])
})

test('a reminder opens its customers, which the salesmen and the types narrow', async () => {
  start('followUp', 'News/FollowedUpList', {}, 'manager')
  await see('请及时跟进')
  const reminder = server.world.inboxes.get(1003)!.reminders.at(-1)!
  // Unlike a notice, a reminder opens even though marking it is refused: the customer list is
  // asked for right afterwards.
  server.nextCall('message/updateBatch', { status: 1, message: '消息已撤回' })
  await tap(reminder.eventDesc)
  const list = 'POST message/getCustomerListApp/app/10/1'
  expect(await sent(list)).toEqual({ customerOwnerIds: [], customerTypes: [], id: reminder.id })

  await tap('业务员')
  await tap('更多>')
  await tap('林静')
  await tap('确定')
  await gone('添加')
  await see('林静')
  await tap('客户类型')
  await tap('工厂')
  await tap('确定')
  expect(await sent(list, 2)).toMatchObject({ customerOwnerIds: ['1002'], customerTypes: ['1'] })

  // Clearing is done under 业务员 alone, yet the next request has no customer types either.
  await tap('业务员')
  await tap('清除条件')
  await tap('确定')
  expect(await sent(list, 3)).toMatchObject({ customerOwnerIds: [], customerTypes: [] })
})

test('a reminder lists all the customers that it counts', async () => {
  start('Home', 'CommonUnopen', {}, 'manager')
  const { id, customers } = server.world.inboxes.get(1003)!.reminders[0]
  const known = server.world.customers.filter(({ pooled }) => !pooled).slice(0, 12)
  // The splice swaps the contents in place, so the world's own reminder now counts these 12
  // customers. The twelfth, `known[11]`, is looked for only after more has been loaded.
  customers!.splice(0, Infinity, ...known.map(customer => customer.id))
  setLocVal('FollowedCustomerId', id)
  open('FollowedCustomerList', 'News/FollowedCustomerList')
  await tap('拖动加载')
  await see(known[11].fullName)
})

test('a pending item is agreed to on a sheet of its own', async () => {
  start('backlogList', 'News/backlogList', { openBacklogListType: '102' }, 'manager')
  const items = server.world.inboxes.get(1003)!.pending.filter(({ category }) => category === '102')
  const [item] = items.filter(({ status }) => !status)
  await see(item.eventDesc)
  // The sheet gets the item as JSON text, hence a copy. `item` is still the world's record and
  // shows whether the server has changed it.
  setLocVal('backlogData', JSON.stringify(item))
  open('backlogDetails', 'News/backlogDetails')
  await tap('不同意')
  await onTop('backlogList')
  expect(item.status).toBe(false)

  open('backlogDetails', 'News/backlogDetails')
  await see(item.eventDesc)
  server.nextCall('message/updateBatch', { status: 1, message: '消息已撤回' })
  await tap('同意')
  await see('消息已撤回')
  // With 'answer' the server does its work and only the reply is lost, so the third tap asks for
  // something that is already done and still has to close the sheet.
  server.nextCall('message/updateBatch', { drop: 'answer' })
  await tap('同意')
  await see('网络不给力，请稍后重试！')
  await tap('同意') // it has been dealt with, but nobody knows
  await onTop('backlogList')
  expect(await sent('PUT message/updateBatch', 3)).toEqual([item.id])
  await gone(item.eventDesc)
})
