/*
 * Opens the windows of the activity records, taps and types in them as a user would, and compares
 * what is then shown, stored and sent. `showList` and `showDetail` open a window and set its first
 * answer in one go, before the test waits for anything. Where no answer is set, a test works with
 * what the test server itself holds in `server.world`. The numbers given to `sent` count the
 * requests of one test to a path, so an added step that causes a request shifts those after it.
 */
import { describe, expect, test } from 'vitest'
import { formatDateTime } from '@/core/format'
import { received } from '@/core/handOff'
import pages from '@/pages'
import { getLocVal } from '@/platform/store'
import { stack, usePages } from '@/platform/windows'
import {
  back,
  front,
  gone,
  onTop,
  see,
  sent,
  server,
  start,
  tap,
  type,
  type Account,
} from './screen'

// The picture test checks only what is handed over to the window for files, so another page stands
// in for it. The entry has to follow the spread: before it, one of the same key in `pages` would
// win.
usePages({ ...pages, 'Document/FileDetail': pages.CommonUnopen })

/**
 * The tests lay their own fields over this one. The time is made from local parts, month 2 being
 * March, so it reads 2024-03-01 09:05 in whatever time zone the tests run.
 */
const record = {
  id: 71,
  creator: 1001,
  creatorName: '陈晓',
  createTime: new Date(2024, 2, 1, 9, 5).getTime(),
  recordType: 4,
  recordTypeTxt: '跟进记录',
  operContent: '样板已送',
  operClass: '0',
  operId: 2001,
  operType: '1',
  resourceTypeName: '客户',
  resourceName: '上海恒泰',
  attachType: 0,
  attach: '',
  orgName: '',
  host: 'https://files.example.com',
  locationLongitude: '',
}
/**
 * Numbered from 1, so that a test can tell which of them are shown: `replies(4)` ends with 答4.
 */
const replies = (count: number) =>
  Array.from({ length: count }, (_, i) => ({
    replyName: '王伟',
    replyContent: `答${i + 1}`,
    replyTime: record.createTime,
  }))

/**
 * An empty array is an answer, too; only without `rows` is the list left to the server's own
 * records.
 */
const showList = (rows?: object[], account?: Account) => {
  start('ActivityRecord', 'ActivityRecord/ActivityRecord', {}, account)
  if (rows) server.nextCall('DynamicNote/list/15/1', { status: 0, data: rows })
}
/**
 * `RecordID` has to match the number in the path, or the answer would wait for a request that
 * never comes. Tests that make the window read its record again set a further answer for that.
 */
const showDetail = (answer: object, account?: Account) => {
  start('ActivityRecordDetail', 'ActivityRecord/ActivityRecordDetail', { RecordID: 71 }, account)
  server.nextCall('DynamicNote/71', { status: 0, data: { ...record, ...answer } })
}

describe('the filter', () => {
  const asked = (times: number) => sent('POST DynamicNote/list/15/1', times)
  // The request of a list without conditions. `toEqual` compares it whole, so a condition left
  // behind by an earlier step would show. Class '0' stands for customers and 'J' for suppliers,
  // the windows that these classes lead to further down.
  const all = {
    operResources: [
      { operClass: '0', operIds: [] },
      { operClass: 'J', operIds: [] },
    ],
    recordTypes: [],
    creators: [],
    timeType: 0,
    beginDate: '',
    endDate: '',
    sources: [],
  }
  const blue = () =>
    [...front().querySelectorAll('.tabs .holds')].map(tab => tab.textContent!.trim())

  test('has presets, days of one’s own, and one kind at a time', async () => {
    showList()
    expect(await asked(1)).toEqual(all)
    await tap('创建日期')
    await tap('昨天')
    await tap('确定')
    expect(await asked(2)).toEqual({ ...all, timeType: 2 })
    expect(blue()).toEqual(['创建日期'])

    // Both the date picker and the filter are confirmed with 确定. Waiting until the picker has gone
    // makes sure that the second tap reaches the filter. A date confirmed untouched is today, and
    // dates of one's own go out with the text '0' as `timeType`, not the number 0.
    await tap('创建日期')
    await tap('开始时间')
    await see('选择日期')
    await tap('确定')
    await gone('选择日期')
    await tap('确定')
    const today = formatDateTime(new Date(), true)
    expect(await asked(3)).toEqual({ ...all, timeType: '0', beginDate: today })
    expect(blue()).toEqual(['创建日期'])

    // Moves the start a year ahead and leaves the end at today, so the end lies before the start
    // and the filter refuses. The next request, the fourth, is already the one with all conditions
    // cleared: the refused filter has sent nothing.
    const nextYear = new Date().getFullYear() + 1
    await tap('创建日期')
    await tap(today)
    await tap(`${nextYear}年`)
    await tap('确定')
    await gone('选择日期')
    await tap('结束时间')
    await see('选择日期')
    await tap('确定')
    await gone('选择日期')
    await tap('确定')
    await see('结束时间需大于开始时间')
    await tap('清除条件')
    await tap('确定')
    expect(await asked(4)).toEqual(all)

    // The second kind replaces the first: `toMatchObject` still wants arrays of equal length, so
    // [4, 3] would fail.
    await tap('所有类型')
    await tap('跟进记录')
    await tap('拜访签到')
    await tap('确定')
    expect(await asked(5)).toMatchObject({ recordTypes: [3] })
  })

  test('offers the partners of the chosen people, and drops them with the people', async () => {
    showList(undefined, 'manager')
    const parties = 'POST DynamicNote/list/custsup/param'
    await tap('所属人')
    const listed = () =>
      [...front().querySelectorAll('[aria-label=添加] li')].map(row => row.textContent!.trim())
    const addChosen = () =>
      front().querySelector<HTMLElement>('[aria-label=添加] header > :last-child')!.click()
    /** Narrows what a group offers to one name, and takes it. */
    const pick = async (group: number, name: string) => {
      // Group 0 holds the people, group 1 the partners. The search leaves out the first character
      // of the name, 晓 for 陈晓, so a match inside a name has to count. The tap waits until that one
      // row is left.
      front().querySelectorAll<HTMLElement>('.more')[group].click()
      await expect.poll(listed).toContain(name)
      await type('搜索', name.slice(1))
      await expect.poll(listed).toEqual([name])
      await tap(`选择${name}`)
      addChosen()
      await gone('添加')
    }
    await pick(0, '陈晓')
    expect(await sent(parties, 1)).toEqual({ keys: '', creators: [], curSelType: 'U' })
    await pick(1, '上海恒泰汽车零部件有限公司')
    expect(await sent(parties, 2)).toEqual({ keys: '', creators: [1001], curSelType: '0' })
    await tap('确定')
    expect(await asked(2)).toMatchObject({
      operResources: [{ operIds: [2001] }, { operIds: [] }],
      creators: [1001],
    })
    await see('所属人：陈晓')
    await gone('清除条件')

    // Confirming the picker with the people unchanged keeps the chosen customer 2001. Only when 林静
    // joins them, below, are the partners dropped, which the comparison with `all` shows.
    await tap('所属人')
    front().querySelector<HTMLElement>('.more')!.click()
    await expect.poll(listed).toContain('陈晓')
    addChosen()
    await gone('添加')
    await tap('确定')
    expect(await asked(3)).toMatchObject({ operResources: [{ operIds: [2001] }, {}] })

    await tap('所属人')
    await pick(0, '林静')
    await tap('确定')
    expect(await asked(4)).toEqual({ ...all, creators: [1001, 1002] })
  })
})

describe('an entry', () => {
  test('tells who has written what, and nothing in it is markup', async () => {
    // The tags have to appear as typed. A missing resource name leaves empty brackets, and a
    // missing kind leaves nothing, not the word "null".
    showList([{ ...record, operContent: '<b>12</b> 元', resourceName: null, recordTypeTxt: null }])
    await see('陈晓 在客户[]资源下进行：<b>12</b> 元')
    await see('2024-03-01 09:05')
  })

  test('shows its pictures, each under its own name', async () => {
    // Paths and names are paired by their position between the bars: the first picture has an
    // empty name, the second is 背面.jpg. The record with `attachType` 2 has the same files but adds
    // no picture, so two are counted, not four.
    const files = { attachType: 1, attach: '/a.jpg|/b.jpg|', orgName: '|背面.jpg|' }
    showList([
      { ...record, ...files },
      { ...record, ...files, id: 72, attachType: 2 },
    ])
    await see('样板已送')
    expect(front().querySelectorAll('img')).toHaveLength(2)
    await tap('图片2')
    const url = 'https://files.example.com/b.jpg'
    const picture = { url, name: '背面.jpg', id: '', hasRight: 0, attachExt: 'jpg' }
    expect(received('FileObj')).toEqual({ ...picture, pageName: 'ActivityRecord' })
    expect(getLocVal('pageUrl')).toBe(url)
  })

  test('leads to its place', async () => {
    const place = { locationLongitude: 121.6, locationLatitude: 31.25, locationAddress: '金桥路' }
    showList([record, { ...record, ...place, id: 72 }])
    await tap('金桥路')
    expect([stack.at(-1)!.name, getLocVal('LocationLat'), getLocVal('LocationLong')]).toEqual([
      'SignInDetails',
      '31.25',
      '121.6',
    ])
  })

  test('that is written on its record shows in the list at once', async () => {
    // This answer holds the old entry alone, so the new text seen after `back` can't have come
    // from it.
    showList([record])
    await tap('[上海恒泰]')
    await type('快速记录', '样板已寄出')
    await tap('发送')
    await see('发布成功！')
    back()
    await see('资源下进行快速记录：样板已寄出')
  })

  // The last two lead nowhere: the list stays on top and the key stays empty. In the very last one
  // `operClass` is still '0', which alone would open the customer, so `operType` has its say as
  // well.
  test.each([
    [{ operClass: '0' }, 'CustomerDetail', 'CusID', '2001'],
    [{ operClass: 'J' }, 'SupplierDetail', 'SupID', '2001'],
    [{ operClass: 'U' }, 'PersonalInformation', 'PersonalInformationObj', '{"operId":2001}'],
    [{ operClass: 'a' }, 'ActivityRecord', 'VisitReportDetailID', ''],
    [{ operType: 7 }, 'ActivityRecord', 'CusID', ''],
  ])('of %o leads to %s', async (kind, window, key, value) => {
    showList([{ ...record, ...kind }])
    await tap('[上海恒泰]')
    expect([stack.at(-1)!.name, getLocVal(key)]).toEqual([window, value])
  })

  // Up to three replies are shown and the link is a plain one; from four on it tells their number,
  // and 答4 stays hidden.
  test.each([
    [undefined, [], '查看详情'],
    [replies(3), ['答1', '答2', '答3'], '查看详情'],
    [replies(4), ['答1', '答2', '答3'], '查看全部4条评论'],
  ])('previews its replies (%#)', async (reply, shown, more) => {
    showList([{ ...record, reply }])
    await see(more)
    expect(front().textContent!.match(/答\d/g) ?? []).toEqual(shown)
    server.nextCall('DynamicNote/71', { status: 0, data: record })
    await tap(more)
    expect([stack.at(-1)!.name, getLocVal('RecordID')]).toEqual(['ActivityRecordDetail', '71'])
  })
})

describe('a reply', () => {
  const typed = () => front().querySelector('textarea')!.value

  test('stays in the field when it is lost, and is sent once', async () => {
    showDetail({ reply: replies(4) })
    await see('答4')
    await type('请输入评论', '  ')
    await tap('发送')
    await see('评论内容不能为空！')
    await type('请输入评论', '好😀')
    await tap('发送')
    await see('此处目前不支持Emoji表情')
    // The blanks around the text are kept, in the field as in the request; only a text of nothing
    // but blanks is refused.
    await type('请输入评论', ' 好 ')
    server.nextCall('dynamicReply/saveReply', { drop: true })
    // Nobody knows whether it has arrived: the record is read again.
    server.nextCall('DynamicNote/71', { status: 0, data: { ...record, reply: replies(3) } })
    await tap('发送')
    await see('评论失败，请重试！')
    await gone('答4')
    expect(typed()).toBe(' 好 ')

    // The delay keeps the first request under way while the second tap comes. Two requests in all
    // are then expected: the lost one and a single new one.
    server.nextCall('dynamicReply/saveReply', { status: 0, message: '评论成功', delay: 30 })
    server.nextCall('DynamicNote/71', { status: 0, data: { ...record, reply: replies(5) } })
    await tap('发送')
    await tap('发送')
    await see('评论成功')
    await see('答5')
    expect(typed()).toBe('')
    const reply = { dyId: 71, operId: 2001, operType: '1', replyId: '', replyContent: ' 好 ' }
    expect(await sent('POST dynamicReply/saveReply', 2)).toEqual(reply)
  })

  test('that is refused comes back to the field', async () => {
    showDetail({})
    await type('请输入评论', '好')
    server.nextCall('dynamicReply/saveReply', { status: 1, message: '该动态已关闭评论' })
    await tap('发送')
    await see('该动态已关闭评论')
    await expect.poll(typed).toBe('好')
  })

  test('that has grown too long by one that was lost stays in the field', async () => {
    showDetail({})
    const reply = '好'.repeat(150)
    await type('请输入评论', reply)
    // The delay leaves time to type another 150 characters before the loss is known. The lost text
    // then joins them in the field, which makes 300, more than the 200 allowed, and nothing may be
    // cut off.
    server.nextCall('dynamicReply/saveReply', { drop: true, delay: 50 })
    server.nextCall('DynamicNote/71', { status: 0, data: record })
    await tap('发送')
    await type('请输入评论', reply)
    await expect.poll(typed).toHaveLength(300)
    await tap('发送')
    await see('评论内容不能超过200个字符，现有300个')
    expect(typed()).toHaveLength(300)
  })

  test('that is refused after its author has left comes back with its record', async () => {
    showDetail({})
    await type('请输入评论', '好')
    // The refusal has to arrive after `back`, hence the delay. The window that was left then opens
    // again with the text in its field.
    server.nextCall('dynamicReply/saveReply', { status: 1, message: '服务器繁忙', delay: 50 })
    await tap('发送')
    back()
    await see('服务器繁忙')
    await onTop('ActivityRecordDetail')
    await expect.poll(typed).toBe('好')
  })

  test.each([
    ['as it was', '马上去办', '评论成功'],
    ['corrected', '明天去办', '先前提交的内容已保存'],
  ])('whose answer was lost is stored once when it is sent again %s', async (_, again, word) => {
    showList()
    await tap('查看详情')
    await type('请输入评论', '马上去办')
    // Unlike `drop: true`, this loses only the answer: the server has stored the reply, though the
    // window can't know. The pattern at the end fits both 马上去办 and 明天去办, so a second copy would be
    // counted in either wording.
    server.nextCall('dynamicReply/saveReply', { drop: 'answer' })
    await tap('发送')
    await expect.poll(typed).toBe('马上去办')
    await type('请输入评论', again)
    await tap('发送')
    await see(word)
    const replies = server.world.notes.flatMap(({ reply }) => reply ?? [])
    expect(replies.filter(({ replyContent }) => /[上天]去办$/.test(replyContent))).toHaveLength(1)
  })

  test('shows in the list at once', async () => {
    showList()
    for (const note of server.world.notes) delete note.reply // the list shows only the first three
    await tap('查看详情')
    await type('请输入评论', '马上去办')
    await tap('发送')
    await see('评论成功')
    back()
    await see('马上去办')
  })
})

describe('deleting', () => {
  test.each<[Account, object, boolean]>([
    ['car', { creator: 1001 }, true],
    ['car', { creator: 1001, recordType: 0 }, false], // the system has written it
    ['car', { creator: 1002 }, false],
    ['admin', { creator: 1002 }, true],
  ])('is offered to %s for %o: %s', async (account, answer, offered) => {
    showDetail(answer, account)
    // Waits for the record first; before it is shown the button would be missing for everybody,
    // and the cases that expect none would prove nothing.
    await see('样板已送')
    expect(front().querySelector('[aria-label=更多]') !== null).toBe(offered)
  })

  test('asks first, closes, and the list no longer has the record', async () => {
    showList(undefined, 'admin')
    await tap('所有类型')
    await tap('跟进记录')
    await tap('确定')
    // The filtered list has to be asked for before its first entry is opened. Which entry that is
    // depends on the server's records, so the id is read from the store further down instead of
    // being written here.
    await sent('POST DynamicNote/list/15/1', 2)
    await tap('查看详情')
    await tap('更多')
    await tap('删除')
    await see('是否确定删除该活动记录？')
    const id = Number(getLocVal('RecordID'))
    await tap('确定')
    expect(await sent('POST DynamicNote/Del')).toEqual({ nId: id })
    await see('删除成功')
    expect(stack.at(-1)!.name).toBe('ActivityRecord')
    await sent('POST DynamicNote/list/15/1', 3)
  })

  test('that is refused shows what has become of the record', async () => {
    showDetail({})
    await tap('更多')
    await tap('删除')
    server.nextCall('DynamicNote/Del', { status: 1, message: '该动态已被删除' })
    // After the refusal the record is read again, and its `delFlag` "1" closes the window. The
    // detail was opened without a list beneath it, so no window is left.
    server.nextCall('DynamicNote/71', { status: 0, data: { id: 71, delFlag: '1' } })
    await tap('确定')
    await see('该动态已被删除')
    await expect.poll(() => stack).toHaveLength(0)
  })
})

describe('the records behind a counter', () => {
  // The two ends, '9' and '5', differ on purpose, so the requests show which one was taken. A new
  // report uses `backEndDate` and the creator 1001, whom none of these keys names; stored reports
  // and drafts use `workendtime` and `worderId`.
  const period = {
    VisitingRecord: '电话拜访记录',
    backBeginDate: '1',
    backEndDate: '9',
    recordType: '2',
    operClass: '',
    incSubstr: 'Y',
    worderId: '1002',
    workendtime: '5',
  }
  const query = { startTime: '1', recordType: '2', operClass: '', isContain: 1, platform: 2 }
  const show = (keys: object) =>
    start('VisitingRecord', 'ActivityRecord/VisitingRecord', { ...period, ...keys })

  test.each([
    ['a new report', 'AddworkPeport', { endTime: '9', creator: '1001' }],
    ['a stored report', 'workPeport', { endTime: '5', creator: '1002' }],
    ['a draft', 'SubDraft', { endTime: '5', creator: '1002' }],
  ])('are those of %s', async (_, Workpage, own) => {
    show({ Workpage })
    await see('电话拜访记录')
    expect(await sent('POST DynamicNote/getDynamic')).toEqual({ ...query, ...own })
  })

  test('fold out one by one, and a loss or a refusal is told', async () => {
    // The period reaches from 0 to now, so that the server's own records fall into it once the
    // retry gets through.
    show({ backBeginDate: '0', backEndDate: String(Date.now()) })
    server.nextCall('DynamicNote/getDynamic', { drop: true })
    await see('网络不给力，请稍后重试！')
    await tap('网络不给力，请点击重试!')
    await see('陈晓 电话拜访：')
    const [first, second] = front().querySelectorAll('details')
    second.querySelector('summary')!.click()
    expect([first.open, second.open]).toEqual([false, true])

    show({})
    server.nextCall('DynamicNote/getDynamic', { status: 1, message: '您无权查看' })
    await see('您无权查看')
  })
})
