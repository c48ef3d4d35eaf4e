/*
 * These tests cover writing an activity record with its photos and position, picking a place for
 * it, and showing a recorded place on a map. The phone's album and position are replaced: `album`
 * says what the next pick returns, and `waiting` holds each request for a position until a test
 * answers it. That lets a test answer in any order, late or not at all. The form asks for the
 * position first and the picker, once opened, second, so the indexes into `waiting` follow the
 * order in which windows were opened.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { notices } from '@/platform/alerts'
import { setLocVal } from '@/platform/store'
import { settings } from '../server/settings'
import { back, front, gone, onTop, see, sent, server, start, tap, type } from './screen'

/**
 * vi.mock factories are moved above the imports, so what they use has to be created by vi.hoisted
 * to exist in time.
 */
const album = vi.hoisted(() => ({ pictures: [] as File[] }))
// Later keys win in the spread: everything comes from ./pictures except `pickPictures`, which
// reads the album at the moment of the call.
vi.mock('@/platform/camera', async () => ({
  ...(await import('./pictures')),
  pickPictures: () => album.pictures,
}))
vi.mock('@/platform/transfers', () => import('./pictures'))

type Answer = (position: { coords: { longitude: number; latitude: number } }) => void
const here = { coords: { longitude: 121.6012, latitude: 31.2503 } }
/** Those who wait for the phone's position, in the order in which they have asked. */
let waiting: [found: Answer, failed: () => void][]
// The queue starts empty for each test, since the tests address the requests by index. The
// replaced call answers nobody by itself; it only keeps the two callbacks, found at [0] and failed
// at [1].
beforeEach(() => {
  waiting = []
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({
    getCurrentPosition: (...asking: (typeof waiting)[0]) => waiting.push(asking),
  } as unknown as Geolocation)
})
/**
 * Polling is needed because a window asks only once it has been set up, some time after the tap
 * that opened it.
 */
const asked = (times: number) => expect.poll(() => waiting).toHaveLength(times)

/**
 * The form is reached through the customer's page, so there is a window to return to after
 * posting. It is ready once it says that it is locating.
 */
async function write() {
  start('CustomerDetail', 'Customer/CustomerDetail', { CusID: '2001' })
  for (const label of ['添加记录', '拜访记录']) await tap(label)
  await see('正在定位...')
}
const pictures = (count: number) =>
  expect.poll(() => front().querySelectorAll('img')).toHaveLength(count)
/**
 * The album is filled before the tap, because the pick reads it right then.
 */
async function add(...names: string[]) {
  album.pictures = names.map(name => new File([name], name))
  await tap('添加图片')
  await tap('相册')
}

describe('a new activity record', () => {
  beforeEach(write)

  it('is posted once, with the place where the phone is, and stands in the feed at once', async () => {
    waiting[0][0](here)
    await see('恒泰酒店')
    await tap('发布')
    await see('记录内容不能为空！')
    await type('请输入......', '样板已送😀')
    await tap('发布')
    await see('此处目前不支持Emoji表情')

    // The blanks around the text are part of the test: the record is posted with them, as typed.
    await type('请输入......', ' 样板已送 ')
    await tap('跟进记录')
    server.nextCall('DynamicNote/Create', { status: 1, message: '服务器繁忙' })
    await tap('发布')
    await see('服务器繁忙')
    await tap('发布')
    await tap('发布')
    await onTop('CustomerDetail')
    await see('样板已送')
    // The first post was refused with 服务器繁忙, so the second is the one that is stored. The extra
    // tap on 发布 must not lead to a second record.
    expect(await sent('POST DynamicNote/Create', 2)).toEqual({
      recordType: '4',
      attachType: 0,
      operContent: ' 样板已送 ',
      source: 2,
      operClass: 0,
      operId: '2001',
      operType: 1,
      attach: '',
      orgName: '',
      locationAddress: '恒泰酒店',
      locationLongitude: 121.6012,
      locationLatitude: 31.2503,
    })
  })

  it('waits for its photos, and loses none of them when one cannot be stored', async () => {
    // The queued answers are used in order: one upload takes 50 ms and the next is refused. The
    // record must not be posted then, and the photos have to stay in the form.
    await type('请输入......', '样板照片')
    server.nextCall('Attach/createByApp', { delay: 50 })
    server.nextCall('Attach/createByApp', { status: 1, message: '空间不足' })
    await add('1.jpg', '2.jpg', '3.jpg')
    await tap('发布')
    await see('动态发布中')
    await see('上传失败：空间不足')
    await tap('删除图片1')
    await pictures(2)

    // The slow upload keeps the post waiting for 500 ms, during which more photos can still be
    // added to the same record.
    server.nextCall('Attach/createByApp', { delay: 500 })
    await add('4.jpg', '5.jpg', '6.jpg', '7.jpg')
    await tap('发布')
    await add('8.jpg', '9.jpg', '10.jpg', '11.jpg')
    await see('最多上传9张图片！')
    await onTop('CustomerDetail')
    const { attachType, attach, orgName } = await sent('POST DynamicNote/Create')
    // Photos 2 and 3 stayed, 4 to 7 make six, and of the next four only three fit under the limit
    // of nine, so 11.jpg is left out. Each entry ends with '|', hence ten parts after the split,
    // the last one empty.
    expect([attachType, attach.split('|').length]).toEqual([1, 10])
    expect(orgName).toBe('2.jpg|3.jpg|4.jpg|5.jpg|6.jpg|7.jpg|8.jpg|9.jpg|10.jpg|')
  })

  it('can be posted again as soon as a photo is lost, while others are on their way', async () => {
    await type('请输入......', '样板照片')
    server.nextCall('Attach/createByApp', { drop: true })
    // The second upload stays open until `store` is called. So the first one fails and 发布 is
    // tapped again while the second is still on its way.
    const store = server.holdNextCall('Attach/createByApp')
    await add('1.jpg', '2.jpg')
    await tap('发布')
    await see('上传失败')
    await tap('发布')
    store()
    await onTop('CustomerDetail')
    expect(await sent('POST DynamicNote/Create')).toMatchObject({ orgName: '1.jpg|2.jpg|' })
  })

  it('comes back as a form to write in when its photo is lost', async () => {
    await type('请输入......', '样板照片')
    // The half second leaves time to go back to the customer before the upload fails. The failure
    // then has to bring the form to the front again, with its text and photo.
    server.nextCall('Attach/createByApp', { drop: true, delay: 500 })
    await add('1.jpg')
    await tap('发布')
    await see('动态发布中')
    back()
    await onTop('CustomerDetail')
    await see('上传失败')
    await onTop('AddActivityRecord')
    await expect.poll(() => notices.toast).toBe('')
    expect(front().textContent).not.toContain('动态发布中')
    await tap('发布')
    expect(await sent('POST DynamicNote/Create')).toMatchObject({ orgName: '1.jpg|' })
  })

  it('is posted with its photo once the user of an ended session has signed in again', async () => {
    setLocVal('userCode', 'car')
    setLocVal('noLoginTime', '1')
    await type('请输入......', '样板照片')
    // The session ends before the photo is added, so that the upload is what meets the ended
    // session. After signing in, the same form is in front and its photo is not lost.
    server.endSessions()
    await add('1.jpg')
    await see('用户凭证已过期，请重新登录')
    await type('账号', 'car')
    await type('密码', settings.demoPassword)
    await tap('登录')
    await onTop('AddActivityRecord')
    await tap('发布')
    expect(await sent('POST DynamicNote/Create')).toMatchObject({ orgName: '1.jpg|' })
  })

  it.each([
    { row: '不显示位置', shown: '所在位置', place: ['', '', ''] },
    { row: '瑞丰工业园', shown: '瑞丰工业园', place: ['瑞丰工业园', 121.6016, 31.2504] },
  ])('keeps the choice "$row" when the position arrives late', async ({ row, shown, place }) => {
    await type('请输入......', '到访')
    await tap('正在定位...')
    // The form's own request is at index 0 and the picker's at 1. The picker is answered first,
    // the user chooses, and only then does the form get its position, which must not replace the
    // choice. The row 瑞丰工业园 also brings its own coordinates, 121.6016 and not the phone's
    // 121.6012.
    await asked(2)
    waiting[1][0](here)
    await tap(row)
    await see(shown)
    waiting[0][0](here)
    await new Promise(later => setTimeout(later, 50))
    await tap('发布')
    const record = await sent('POST DynamicNote/Create')
    const { locationAddress, locationLongitude, locationLatitude } = record
    expect([locationAddress, locationLongitude, locationLatitude]).toEqual(place)
  })

  it('can do without a position, and without the name of one', async () => {
    waiting[0][1]()
    await see('定位失败（请查看是否开启定位权限）')
    await see('没有获取到您的位置，请手动选取')

    // This opens a second form in the same test. Index 0 belongs to the first one, so the new
    // request is at 1.
    await write()
    server.nextCall('map/reverse', { drop: true })
    waiting[1][0](here)
    await see('无法获取您的位置')
  })
})

describe('the place picker', () => {
  beforeEach(async () => {
    await write()
    await tap('正在定位...')
    await asked(2)
  })
  const search = async (word: string) => {
    await type('搜索附近位置', word)
    await tap('搜索')
  }
  const names = () => [...front().querySelectorAll('strong')].map(name => name.textContent)

  it.each([
    ['in another town', '苏州 酒店', '江苏省 苏州市 工业园区'],
    ['by its address', '浦东新区金桥路', '上海市 浦东新区 金桥路'],
  ])('finds a place %s', async (_, text, address) => {
    waiting[1][0](here)
    await see('恒泰酒店')
    await search(text)
    await see(address)
    const found = [...front().querySelectorAll('li small')].map(line => line.textContent)
    // The filter leaves the lines that do not start with the wanted address, so the expected
    // result is an empty list. That at least one line was found is known from the `see` above.
    expect(found.filter(line => !line.startsWith(address))).toEqual([])
  })

  it('finds places by their names, also while the position is still unknown', async () => {
    // The search is made before the position is known, so its word has to be kept and applied to
    // the places that arrive afterwards.
    await search('酒店')
    waiting[1][0](here)
    await see('恒泰酒店')
    expect(names()[0]).toBe('不显示位置')
    expect(
      names()
        .slice(1)
        .every(name => name.includes('酒店')),
    ).toBe(true)
    // A lone bracket would be an invalid regular expression. It has to be taken as plain text that
    // matches nothing.
    await search('(')
    await see('暂无相关数据')
    await search('')
    await see('不显示位置')
  })

  it('shows the answer to the last question alone', async () => {
    waiting[1][0](here)
    await see('恒泰酒店')
    // The delay holds back the answer about 停车场, so the one about 咖啡馆 overtakes it. The wait of
    // 100 ms outlasts the 60, and the late answer must not replace the newer one.
    server.nextCall('map/api', { delay: 60 })
    await search('停车场')
    await search('咖啡馆')
    await see('咖啡馆')
    await new Promise(later => setTimeout(later, 100))
    expect(names().some(name => name.includes('停车场'))).toBe(false)
  })

  it('goes on without a position or a connection, and changes nothing when it is left', async () => {
    waiting[1][1]()
    await see('定位失败')
    server.nextCall('map/reverse', { drop: true })
    // Tapping the message asks for the position once more, which adds index 2. Index 0 is still
    // the form's request, unanswered until the picker has been left.
    await tap('没有获取到您的位置，请点击重试，或按名称搜索')
    waiting[2][0](here)
    await see('网络不给力，请稍后重试！')
    await see('不显示位置')
    back()
    await see('正在定位...')
    waiting[0][0](here)
    await see('恒泰酒店')
  })
})

describe('a recorded place', () => {
  const show = (LocationLat: string) =>
    start('SignInDetails', 'SalesOpportunity/SignInDetails', { LocationLat, LocationLong: '121.6' })

  it('stands on the map, with its address once that is known', async () => {
    show('31.25')
    server.nextCall('map/reverse', { delay: 50 })
    await see('正在获取签到位置...')
    await see('上海市 浦东新区')
    await gone('正在获取位置...')
    expect(front().querySelector('.leaflet-marker-icon')).not.toBeNull()
  })

  it('is on the map without an address, too, and is missed without a crash', async () => {
    show('31.25')
    server.nextCall('map/reverse', { drop: true })
    await see('没有获取到该位置的地址')
    // An empty latitude gives no point to draw, so the page has to say that there is nothing
    // instead of failing in the map.
    show('')
    await see('暂无相关数据')
  })
})
