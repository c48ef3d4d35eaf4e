import { expect, test } from 'vitest'
import { stack } from '@/platform/windows'
import { getLocVal } from '@/platform/store'
import { back, front, gone, open, see, sent, server, start, tap } from './screen'

const counts = 'GET message/query/app/1/10/1'
const inbox = () => server.world.inboxes.get(1001)!

test('the tab, its categories and their lists show the same counts, which fall as notices are read', async () => {
  start('NewsIndex', 'NewsIndex')
  const unread = () => inbox().notices.filter(({ status }) => !status).length
  await see('通知(1')
  const before = unread()
  await tap(`通知(${before})`)
  await tap('客户(2)')
  const notice = inbox().notices.find(({ category }) => category === '201')!
  await tap(notice.creatorName + notice.eventDesc)
  expect(await sent('PUT message/updateBatch')).toEqual([notice.id])
  await see('客户')
  expect(stack.at(-1)!.name).toBe('CustomerDetail')

  back()
  back()
  await see('客户(1)')
  await tap('全部标为已读')
  await see('已全部标为已读')
  await see('客户(0)')
  back()
  await see('通知(0)')
})
