/*
 * Plays through the feed of a customer: quick notes, photos, deleting a record, and the two
 * functions that read links out of a text and group records by day. Most screen tests open the
 * feed from the customer list, queue a lost, late or refused answer, act, and then compare the
 * requests with what the feed and the field show. Delays hold a request open, so that the steps
 * written after it happen while it runs. Notes are posted one after the other, and a failed one
 * has to return to its field without being posted twice. A few tests feed the screen with made-up
 * records instead, built on one sample note.
 */
import { describe, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { formatDateTime } from '@/core/format'
import { groupByDay, readPieces } from '@/parts/feed/feed'
import { waiting } from '@/platform/windows'
import {
  back,
  front,
  gone,
  onTop,
  open,
  see,
  sent,
  server,
  start,
  tap,
  type,
  windows,
} from './screen'

vi.mock('@/platform/camera', () => import('./pictures'))
vi.mock('@/platform/transfers', () => import('./pictures'))

const create = 'DynamicNote/Create'
/**
 * Looks the field up at each call, so it can be polled, but it needs the feed in front: elsewhere
 * the field isn't found and the read throws.
 */
const typed = () => front().querySelector<HTMLInputElement>('[placeholder=快速记录]')!.value
const texts = () => [...front().querySelectorAll('.said')].map(text => text.textContent)
/**
 * Counts the pictures in all records shown; tests compare with an earlier count, since the feed
 * may have some to begin with.
 */
const pictures = () => front().querySelectorAll('article img').length

/** Opens the feed of a customer from the list. */
async function read() {
  start('CustomerList', 'Customer/CustomerList')
  const customer = server.world.customers.find(({ id }) => id === 2001)!
  customer.createTime = Date.now() // the newest customer stands first
  await tap(customer.fullName)
  await see('新建了订单')
}
/** Shows a feed with these records. */
function show(...records: object[]) {
  start('CustomerDetail', 'Customer/CustomerDetail', { CusID: '2001' })
  // Queued right after the start, without an await between, so that it answers the feed's first
  // load.
  server.nextCall('DynamicNote/GetList', { status: 0, data: records })
}
async function send(text: string) {
  await type('快速记录', text)
  await tap('发送')
}

/**
 * A note that the user may delete. Tests spread it and override single fields to get records that
 * differ in one respect.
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

describe('a quick note', () => {
  test('keeps what was typed until the server has taken it, and sends it once', async () => {
    await read()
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
    // Leaving the tab and coming back must not empty the field after the failure.
    await tap('详细资料')
    await tap('动态')
    // Long enough for the second tap to fall into the running request, where it must not post
    // again.
    server.nextCall('DynamicNote/Create', { delay: 30 })
    await tap('发送')
    await tap('发送')
    await see('发布成功！')
    await tap('发送') // the end of a double tap
    expect(front().textContent).not.toContain('记录内容不能为空！')
    // Two posts in all: the one that got lost and the one that arrived. The blank text, the emoji
    // and the extra taps sent nothing.
    expect(await sent('POST DynamicNote/Create', 2)).toMatchObject({
      operContent: '报价已发',
      operClass: 0,
      operId: '2001',
      recordType: 1,
    })
    await sent('POST DynamicNote/GetList/10000/1', 3)
    expect(typed()).toBe('')
  })

  test('waits for the one before it, whatever is typed and looked at meanwhile', async () => {
    await read()
    // The first note is held for 300 ms, so the second has to queue behind it. Posting both at
    // once could store them in the wrong order.
    server.nextCall(create, { delay: 300 })
    await send('报价已发')
    await send('样板已寄')
    await type('快速记录', '下周再谈')
    await tap('详细资料')
    await sent(`POST ${create}`, 2)
    await tap('动态')
    await see('样板已寄')
    // The newest record stands first, so this order shows that the second note was stored after
    // the first.
    expect(texts().slice(0, 2)).toEqual(['样板已寄', '报价已发'])
    // What was typed but not sent is left alone when the queued notes go out.
    expect(typed()).toBe('下周再谈')
  })

  test('arrives also when its author has left before its turn, and leaves them where they are', async () => {
    await read()
    server.nextCall(create, { delay: 100 })
    await send('报价已发')
    await send('样板已寄')
    // Leaves while the first note is on its way and the second hasn't been posted; its request
    // must still follow.
    back()
    expect((await sent(`POST ${create}`, 2)).operContent).toBe('样板已寄')
    await expect.poll(() => waiting).toHaveLength(0)
    // After a success the author isn't pulled back to the feed.
    expect(windows()).toEqual(['CustomerList'])
  })

  test.each([
    ['lost', { drop: true, delay: 100 }, '网络不给力，请稍后重试！'],
    ['refused', { status: 1, message: '服务器繁忙', delay: 100 }, '服务器繁忙'],
  ])(
    'that is %s comes back to its field with what was to follow it, also when nobody looks at it',
    async (_, trouble, word) => {
      await read()
      server.nextCall(create, trouble)
      await send('报价已发')
      await send('样板')
      await type('快速记录', '已寄')
      await tap('详细资料')
      back()
      expect(windows()).toEqual(['CustomerList'])
      // Nobody taps the customer here: the failure itself brings the window back to the front.
      await onTop('CustomerDetail')
      await see(word)
      await tap('动态')
      // The failed note, the one queued behind it and the letters typed since are put together in
      // the order in which they were written.
      expect(typed()).toBe('报价已发 样板已寄')
      // The queued note was never posted: once the first has failed, it returns to the field as
      // well.
      await sent(`POST ${create}`, 1)
    },
  )

  test('comes back once the letters that are being composed stand, or have been sent by a tap', async () => {
    await read()
    server.nextCall(create, { drop: true, delay: 50 })
    await send('报价已发')
    const field = front().querySelector('[placeholder=快速记录]')!
    // From here to compositionend the field belongs to the input method. Writing the failed note
    // into it would disturb the letters being composed, so it has to wait.
    field.dispatchEvent(new Event('compositionstart'))
    await type('快速记录', 'yangban')
    await see('网络不给力，请稍后重试！')
    expect(typed()).toBe('yangban')

    await type('快速记录', '样板已寄')
    field.dispatchEvent(new Event('compositionend'))
    await nextTick()
    // Clicked directly, one tick after the composition has ended, to catch the moment when the
    // failed note could slip into the field. The composed text must go out alone, and the failed
    // note appears afterwards.
    front().querySelector<HTMLElement>('[aria-label=发送]')!.click()
    expect((await sent(`POST ${create}`, 2)).operContent).toBe('样板已寄')
    await expect.poll(typed).toBe('报价已发')
  })

  test.each(['', '样板已寄'])(
    'whose answer alone was lost is not offered for a second post, with "%s" typed meanwhile',
    async next => {
      await read()
      // The server has stored the note, and the feed loaded afterwards contains it. So the field
      // keeps what was typed meanwhile, be it nothing, instead of getting the note back.
      server.nextCall(create, { drop: 'answer', delay: 100 })
      await send('报价已发')
      await type('快速记录', next)
      await see('网络不给力，请稍后重试！')
      await expect.poll(texts).toContain('报价已发')
      await expect.poll(typed).toBe(next)
    },
  )

  test('whose answer was lost with the network is not posted twice by a second try', async () => {
    await read()
    server.nextCall(create, { drop: 'answer' })
    await send('报价已发')
    // The reload is lost as well, so the page can't tell whether the note was stored and gives it
    // back to the field.
    server.nextCall('DynamicNote/GetList', { drop: true })
    await see('获取跟进记录失败，请重试！')
    await expect.poll(typed).toBe('报价已发')
    await tap('发送')
    await expect.poll(typed).toBe('')
    await expect.poll(() => texts().filter(text => text === '报价已发')).toHaveLength(1)
    // The second tap finds the note on the server and clears the field without another post, hence
    // one request and one record.
    await sent(`POST ${create}`, 1)
  })
})

describe('a photo of a feed', () => {
  async function photograph() {
    await tap('发送图片')
    await tap('相机')
  }

  test('takes a photo as a record of its own', async () => {
    await read()
    await photograph()
    await see('发布成功！')
    expect(await sent('POST DynamicNote/Create')).toMatchObject({
      operClass: 0,
      operId: '2001',
      recordType: 1,
      attachType: 1,
      attach: expect.stringContaining('|'),
    })
  })

  // The last column counts the uploads. A failed upload has to be repeated, which makes two; when
  // the record alone fails, the uploaded picture is used again and one is enough.
  test.each([
    ['its upload is lost', 'Attach/createByApp', { drop: true }, '上传失败', 2],
    [
      'its upload is refused',
      'Attach/createByApp',
      { status: 1, message: '空间不足' },
      '空间不足',
      2,
    ],
    ['its record is lost', create, { drop: true }, '网络不给力，请稍后重试！', 1],
    ['its record is refused', create, { status: 1, message: '服务器繁忙' }, '服务器繁忙', 1],
    [
      'the answer to its record is lost',
      create,
      { drop: 'answer' as const },
      '网络不给力，请稍后重试！',
      1,
    ],
  ])('gets a second try when %s', async (_, path, trouble, word, uploads) => {
    await read()
    const before = pictures()
    server.nextCall(path, trouble)
    await photograph()
    await see(word)
    await see('是否重新上传？')
    await tap('确定')
    // Exactly one more picture, also in the row where the server had stored the record and its
    // answer was lost.
    await expect.poll(pictures).toBe(before + 1)
    await gone('是否重新上传？')
    await sent('POST Attach/createByApp/A/0', uploads)
  })

  test('gets its second try also when another one arrives while the user looks at something else', async () => {
    await read()
    const before = pictures()
    // The first photo fails after 50 ms while the second is still uploading for 200. The question
    // about the first must survive the success of the second, although another window is in front.
    server.nextCall('Attach/createByApp', { drop: true, delay: 50 })
    await photograph()
    server.nextCall('Attach/createByApp', { delay: 200 })
    await photograph()
    open('Settings', 'Settings')
    await sent(`POST ${create}`)
    await see('发布成功！')
    back()
    await onTop('CustomerDetail')
    await see('是否重新上传？')
    await tap('确定')
    // Both photos are there in the end, the second by itself and the first by its second try.
    await expect.poll(pictures).toBe(before + 2)
  })

  test('brings its feed back when it fails after the user has left', async () => {
    await read()
    const before = pictures()
    // The upload succeeds late, after the user has left, and it is the record after it that gets
    // lost. The question has to appear all the same.
    server.nextCall('Attach/createByApp', { delay: 100 })
    server.nextCall(create, { drop: true })
    await photograph()
    back()
    expect(windows()).toEqual(['CustomerList'])
    await see('是否重新上传？')
    await tap('确定')
    await expect.poll(pictures).toBe(before + 1)
  })
})

test('tells what is known of an activity record, and nothing in place of the rest', async () => {
  const unknown = { recordTypeTxt: null, operContent: null, orgName: null, host: null }
  show({ ...note, ...unknown, attach: '/a.jpg|' })
  await see('发布了')
  // Looks at the markup and not just the text, so a null in an attribute would be found too.
  expect(front().innerHTML).not.toContain('null')
})

test('deletes an own activity record, once, and no other', async () => {
  // Three records, one button: the second has another recordType and the third another creator, so
  // the first alone may be deleted.
  show(note, { ...note, id: 8, recordType: 0 }, { ...note, id: 7, creator: 8 })
  await see('客户要样板')
  expect(front().querySelectorAll('[aria-label=删除]')).toHaveLength(1)
  await tap('删除')
  server.nextCall('DynamicNote/Del', { status: 0, message: '删除成功' })
  // The reload after the deletion gets an empty list, which leads to the line for no data.
  server.nextCall('DynamicNote/GetList', { status: 0, data: [] })
  await tap('确定')
  expect(await sent('POST DynamicNote/Del')).toEqual({ nId: 9 })
  await see('暂无数据')
  await gone('客户要样板')
})

// Only elements with the class checkThis become links, with either kind of quotes around their
// attributes. Other markup stays in the piece as plain text, so that an img with a handler is
// shown as letters and not built.
test.each([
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

// Inputs of 200,000 characters and more that could send a backtracking pattern into a very long
// search: a tag stuffed with letters, 40,000 openings that never close, and text with no tag.
test.each(['<a ' + 'x'.repeat(200_000) + '>b</a>', '<a x="'.repeat(40_000), 'a'.repeat(300_000)])(
  'reads a long text without blanks at once',
  text => {
    const start = performance.now()
    readPieces(text)
    expect(performance.now() - start).toBeLessThan(500)
  },
)

test('tells the same day of two years apart', () => {
  const at = (date: string) => ({ createTime: new Date(date).getTime() })
  const today = formatDateTime(Date.now(), true)
  // A day of the current year is shown without its year: slice(5) cuts off the four digits and the
  // dash.
  expect(groupByDay([at(today)])[0].showTime).toBe(today.slice(5))
  // The first two records differ in the hour alone and share a group. The third has the same month
  // and day a year earlier, so a comparison without the year would wrongly join all three.
  const days = groupByDay([at('2024-03-01T18:00'), at('2024-03-01T09:00'), at('2023-03-01T09:00')])
  expect(days.map(({ showTime, rows }) => [showTime, rows.length])).toEqual([
    ['2024-03-01', 2],
    ['2023-03-01', 1],
  ])
})
