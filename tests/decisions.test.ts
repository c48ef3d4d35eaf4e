// Whoever decides does so about what is there now.
import { expect, test } from 'vitest'
import { become, front, open, see, sent, server, start, tap, type } from './screen'

const leader = 1003

// Each row is one kind of record that waits for the same approver. The record changes on the
// server after its screen has opened, so the first tap on the button has to bring up the new
// content instead of a decision, and the second tap decides.
test.each([
  {
    kind: 'visit report',
    // A function, because the table is built while the module loads, whereas the record has to be
    // looked up in the world that stands after start.
    waiting: () =>
      server.world.visitReports.find(one => one.states === '1' && one.reviewId === leader)!,
    address: 'VisitReport/VisitReportDetail',
    keysOf: (id: number) => ({ VisitReportDetailID: id }),
    rewritten: () => ({ visitingContent: '价格已改', updateTime: Date.now() }),
    opens: '',
    button: '批阅',
    request: 'POST visit/review',
  },
  {
    kind: 'work report',
    waiting: () =>
      server.world.workReports.find(one => one.applyStatus === '1' && one.reviewId === leader)!,
    address: 'WorkReport/WorkReportDetail',
    // The work report's screen takes its id inside an object, unlike the other two, which take the
    // bare number.
    keysOf: (id: number) => ({ WorkReportDetailItem: { id } }),
    rewritten: () => ({ summary: '价格已改', createTime: Date.now() }),
    opens: '',
    button: '审批',
    request: 'POST report/review',
  },
  {
    kind: 'product',
    waiting: () =>
      server.world.products.find(one => one.audited === '0' && one.auditor === leader)!,
    address: 'Product/ProductDetail',
    keysOf: (id: number) => ({ ProductDetailID: id }),
    rewritten: () => ({ name: '价格已改', updateTime: Date.now() }),
    opens: '同意',
    button: '确定',
    request: 'PUT product/approve',
  },
] as const)('shows what has become of a $kind meanwhile, and keeps the opinion', async row => {
  start('Settings', 'Settings', {}, 'manager')
  const record = row.waiting()
  become('manager', row.keysOf(record.id))
  open('Detail', row.address)
  // For the product a tap on 同意 has to come before the opinion can be typed; the empty string of
  // the other rows skips it.
  if (row.opens) await tap(row.opens)
  await type('审批意见', '同意报价')
  // find handed out the very object that the world holds, so this changes the server's data while
  // the screen still shows the old text.
  Object.assign(record, row.rewritten())
  await tap(row.button)
  await see('内容已更新，请查看后再审批')
  await see('价格已改')
  expect(front().querySelector('textarea')!.value).toBe('同意报价')
  await tap(row.button)
  // The count of 2 includes the first tap: it did reach the server, and the opinion went along
  // again with the second.
  expect(await sent(row.request, 2)).toMatchObject({ reviewOpinion: '同意报价' })
  await expect.poll(() => front().textContent).toContain('设置')
})

test('a product that loads again behind an opinion isn’t approved unseen', async () => {
  start('Settings', 'Settings', {}, 'manager')
  const product = server.world.products.find(one => one.audited === '0' && one.auditor === leader)!
  become('manager', { ProductDetailID: product.id })
  open('Detail', 'Product/ProductDetail')
  await tap('同意')
  await type('审批意见', '同意报价')
  Object.assign(product, { name: '价格已改', updateTime: Date.now() })
  // This makes the screen load again while the opinion is being written, so the new name is
  // already on the page before the first 确定.
  document.dispatchEvent(new Event('visibilitychange')) // back from another app
  await see('价格已改')
  await tap('确定')
  // That the new name stands behind the opinion doesn't count as having been seen: the first tap
  // still ends in the message, and the next one approves.
  await see('内容已更新，请查看后再审批')
  await tap('确定')
  await expect.poll(() => product.audited).toBe('1')
})
