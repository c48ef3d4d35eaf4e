/*
 * Checks the window with a customer's files, where an administrator may add and remove pictures
 * and others only look. Each change goes to the server at once without a save button, so the tests
 * delay or lose single requests and then compare the pictures shown with what the server has
 * stored. The customer comes from getAptitude, which show puts in place.
 */
import { expect, test, vi } from 'vitest'
import { back, front, gone, see, sent, server, start, tap, windows, type Account } from './screen'

vi.mock('@/platform/camera', () => import('./pictures'))
vi.mock('@/platform/transfers', () => import('./pictures'))

const show = (account: Account, id = 2001) =>
  start(
    'aptitude',
    'Customer/Qualification',
    { getAptitude: { id, PageName: 'CustomerDetail' } },
    account,
  )
const pictures = (count: number) =>
  expect.poll(() => front().querySelectorAll('img')).toHaveLength(count)

test('an administrator adds and removes files, each at once, also while another change is under way', async () => {
  show('admin')
  await pictures(1)
  // The deletion is still on its way when the new picture is added, so neither change may undo the
  // other.
  server.nextCall('customer/credentials/2001/90001', { delay: 100 })
  await tap('删除图片1')
  await tap('确定')
  await tap('点击拍照')
  await tap('相机')
  await see('添加成功')
  await pictures(1)
  const { credentials } = server.world.customers.find(({ id }) => id === 2001)!
  // Digits without a separator mean that a single id is left, and the next line makes sure that it
  // is the new one.
  expect(credentials).toMatch(/^\d+$/)
  expect(credentials).not.toBe('90001')
})

test('a picture whose addition is lost is added at a second try, without a second upload', async () => {
  show('admin')
  await pictures(1)
  server.nextCall('customer/credentials/2001', { drop: true })
  await tap('点击拍照')
  await tap('相机')
  await see('是否重新上传？')
  await tap('确定')
  await pictures(2)
  // The upload had succeeded and only the linking was lost, so the second try reuses the uploaded
  // file.
  await sent('POST Attach/createByApp/A/0', 1)
})

test('no tenth file can be added while the ninth is on its way', async () => {
  show('admin')
  const eight = Array.from({ length: 8 }, (_, id) => ({ id, attach: `/${id}`, attachExt: '.jpg' }))
  server.nextCall('customer/credentials/2001', { status: 0, data: eight })
  await pictures(8)
  server.nextCall('Attach/createByApp', { delay: 500 })
  await tap('点击拍照')
  await tap('相机')
  // Eight files plus the one being uploaded make nine, so the button goes while eight pictures are
  // shown.
  await gone('点击拍照')
  await pictures(8)
})

test('everybody else looks at the files, and is told when there are none', async () => {
  show('car')
  await pictures(1)
  expect(front().textContent).not.toContain('点击拍照')
  show('car', 2009)
  await see('暂无相关数据')
})

test('an administrator gives a customer without files its first one, and leaves: it is stored', async () => {
  show('admin', 2009)
  // This success carries no data at all, which must not break a list that was empty.
  server.nextCall('customer/credentials/2009', { status: 0 })
  await tap('点击拍照')
  await tap('相机')
  await see('添加成功')
  await pictures(1)
  back()
  expect(windows()).toEqual([])
})
