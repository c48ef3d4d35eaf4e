/*
 * Opens order details as different members would and checks what they show and allow. visit picks
 * an order of the wanted kind on the server, gives it the id 7 and the state a case needs, and the
 * tests then tap through the page. They read the labels, lists and menu on screen, the requests
 * that went out, and the storage through which one window hands an order to the next. The later
 * tests go on to applications, former states, deliveries and pre-orders.
 */
import pageConsole from 'node:console'
import { describe, expect, it, test, vi } from 'vitest'
import { getLocVal } from '@/platform/store'
import { evaluate, type Address } from '@/platform/windows'
import type { Order } from '../server/kept.ts'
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
  windows,
  type Account,
} from './screen'

// Frames stay empty here, which the page would tell each time on a console of its own.
vi.spyOn(pageConsole, 'error').mockReturnValue()

/**
 * Names the same two currencies under both kinds of code, since a case below has USD where others
 * have 2.
 */
const currencyInfo = { 1: '人民币', 2: '美元', RMB: '人民币', USD: '美元' }

interface Visit {
  car?: boolean
  purchase?: boolean
  change?: Partial<Order>
  account?: Account
}
/** Opens an order of the member's own, of the wanted kind. */
function visit({ car, purchase, change, account = car ? 'car' : 'engineering' }: Visit = {}) {
  // Car material has its own page, its own list on the server and its own account, and the flag
  // switches all of them together.
  const page: Address = car ? 'Order/OrderDetailByCar' : 'Order/OrderDetail'
  start(car ? 'OrderDetailByCar' : 'OrderDetail', page, { currencyInfo, orderListID: 7 }, account)
  const list = car ? server.world.carOrders : server.world.orders
  // Takes the first order with products that belongs to the signed-in kind of member: 1001 for
  // cars, 1002 for engineering. Naming another account changes who looks, not whose order it is.
  const order = list.find(
    ({ ownerId, typeKey, items }) =>
      ownerId === (car ? 1001 : 1002) && items.length && typeKey === (purchase ? '1' : '0'),
  )!
  // The change comes last, so a case can override the approved state 3 and even the owner. visit
  // awaits nothing, so the record has its id 7 before a test goes on.
  Object.assign(order, { id: 7, statusKey: '3', approvingParty: '1' }, change)
  return order
}

/** What stands beside a label of the details. */
const values = (label: string) =>
  [...front().querySelectorAll('dt')]
    .filter(term => term.textContent === label)
    .map(term => term.nextElementSibling!.textContent?.trim())
const facets = () =>
  [...front().querySelectorAll('.facets button')].map(one => one.textContent?.trim())
/**
 * Opens the menu itself and leaves it open, so it must not be called while the menu already shows.
 */
const menu = async () => {
  await tap('更多')
  return [...front().querySelectorAll('[role=menuitem]')].map(one => one.textContent?.trim())
}

describe('an order shows what its kind calls for', () => {
  const line = { id: 1, productId: 4001, pName: '聚丙烯', pMark: 'PP T20', costPrice: 9 }

  // The sale in dollars adds 3 × 0.1 = 0.3 and 2.5 × 1200.5 = 3,001.25 to 3,001.55, without the
  // stray digits of floating point. Its remarks are those of the head and then of both lines,
  // where the text 'null' shows as nothing. The car purchase comes to 2 × 10 = 20 dollars, and 140
  // yuan at a rate of 7.
  it.each<[string, Visit, Record<string, string[]>, string[]]>([
    [
      'a draft of which little is agreed yet',
      {
        change: {
          statusKey: '0',
          currencyKey: '',
          deliveryModeKey: '',
          items: [{ ...line, num: 3, salePrice: 2, auditer: '5', auditerName: '周建国' }],
        },
      },
      { '币种：': [''], '交货方式：': [''], '销售金额：': ['6'], 'CRM利润中心：': ['周建国'] },
      ['订单修改申请', '订单作废申请', '销售机会', '出库信息'],
    ],
    [
      'a sale in dollars that is approved in the office',
      {
        change: {
          memo: '急',
          approvingParty: '0',
          deliveryModeKey: '1',
          selfPlace: '三号仓',
          currencyKey: '2',
          items: [
            { ...line, num: 3, salePrice: 0.1, auditer: '5', auditerName: '周建国', memo: 'null' },
            { ...line, num: 2.5, salePrice: 1200.5, auditer: '' },
          ],
        },
      },
      {
        '总金额：': ['3,001.55'],
        '销售金额（美元）：': ['0.3', '3,001.25'],
        'CRM利润中心：': ['周建国'],
        '自提地点：': ['三号仓'],
        '送货地址：': [],
        '备注：': ['急', '', ''],
      },
      ['订单修改申请', '订单作废申请', '销售机会'],
    ],
    [
      'a purchase',
      { purchase: true, change: { deliveryModeKey: '2', takeDeliveryAddress: '一号码头' } },
      { '交提货地址：': ['一号码头'], '客户名称：': [], '供应商：': [], '销售机会：': [] },
      ['订单修改申请', '订单作废申请'],
    ],
    [
      'a sale of car material on credit',
      { car: true, change: { creditedKey: '1', creditConditions: '三十天' } },
      { '授信条件：': ['三十天'], '预付款(人民币)：': [], '北京采购单价：': [] },
      ['订单修改申请', '订单作废申请', '销售机会', '预订单', '出库信息'],
    ],
    [
      'a purchase of car material in dollars, which is paid in advance',
      {
        car: true,
        purchase: true,
        change: {
          approvingParty: '0',
          creditConditions: null,
          advanceCharge: 500,
          currencyKey: 'USD',
          exchangeRate: 7,
          items: [
            { ...line, num: 2, purchasePrice: 10, hkPurchasePrice: 10, hkCurrencyStr: '美元' },
          ],
        },
      },
      {
        '授信条件：': [],
        '预付款(美元)：': ['500'],
        '新加坡/香港采购总金额（美元）：': ['20'],
        '北京采购单价：': [''],
        '北京采购总金额（）：': ['0'],
        '总金额(元)：': ['140'],
      },
      ['订单修改申请', '订单作废申请'],
    ],
  ])('%s', async (_, order, rows, lists) => {
    const { no } = visit(order)
    await see(no)
    await tap('详细资料')
    await see('审批意见')
    // An empty list means that the label is absent, while a list with an empty text means that it
    // stands there with nothing beside it. The cases tell the two apart.
    const shown = Object.keys(rows).map(label => [label, values(label)])
    expect(Object.fromEntries(shown)).toEqual(rows)
    expect(facets()).toEqual(lists)
  })
})

describe('what can be done with an order', () => {
  // The last value says whether 编辑订单 is offered. On an approved order it is there for the business
  // person but not for the owner, and on a draft that the office approves the leader has neither
  // editing nor deleting.
  it.each<[string, Visit, string[], boolean]>([
    [
      'its owner, with a draft',
      { change: { statusKey: '0' } },
      ['复制订单', '历史记录', '删除'],
      true,
    ],
    [
      'its owner, while it is approved',
      { change: { statusKey: '1' } },
      ['复制订单', '历史记录'],
      false,
    ],
    ['its owner, once it is approved', {}, ['复制订单', '历史记录'], false],
    ['its business person', { change: { businessId: 1002 } }, ['复制订单', '历史记录'], true],
    [
      'whoever has written it for a colleague, with a draft',
      { change: { statusKey: '0', ownerId: 1003, businessId: 1002, creator: 1002 } },
      ['复制订单', '历史记录', '删除'],
      true,
    ],
    [
      'an administrator, while it is approved',
      { change: { statusKey: '1' }, account: 'admin' },
      ['复制订单', '历史记录', '撤回'],
      false,
    ],
    [
      'the leader, with a draft that the office approves',
      { change: { statusKey: '0', approvingParty: '0' }, account: 'manager' },
      ['复制订单'],
      false,
    ],
  ])('by %s', async (_, order, entries, editable) => {
    visit(order)
    // The menu depends on the order, so its answer has to be on screen before the entries are
    // read.
    await sent('GET order/7')
    await see('审批意见')
    expect(await menu()).toEqual(entries)
    await expect.poll(() => front().textContent!.includes('编辑订单')).toBe(editable)
  })

  it('acts on the order on screen, whichever has been open since', async () => {
    const order = visit({ change: { statusKey: '0' } })
    await see(order.no)
    // Another window overwrites the stored id under which the first one was opened. From here on,
    // each action of the first window has to use the 7 it was opened with.
    localStorage.setItem('orderListID', '51001')
    open('OrderDetailByCar', 'Order/OrderDetailByCar')
    await see('您无权查看该订单')
    back()

    await tap('更多')
    await tap('历史记录')
    expect(await sent('POST orderLog/list/1/10')).toEqual({ orderId: '7' })
    back()
    await tap('团队')
    // The team page gets its order through storage, so what lies there must describe the order on
    // screen and not the one opened last.
    expect(JSON.parse(getLocVal('TeamObj'))).toMatchObject({ code: 'Orders', id: '7' })
    expect(JSON.parse(getLocVal('thisOrderData'))).toMatchObject({ id: 7, no: order.no })
    back()

    // Just the next deletion is refused. The loop therefore sees the message in its first round
    // and reaches the real deletion in its second.
    server.nextCall('order/delete', { status: 400, data: [{ message: '该订单已锁定' }] })
    for (let i = 0; i < 2; i++) {
      await tap('更多')
      await tap('删除')
      await tap('确定')
      if (!i) await see('该订单已锁定')
    }
    await expect.poll(() => order.delFlg).toBe('1')
    // Both attempts must name order 7, and this looks at the second one, which succeeded.
    // Afterwards the window closes, as there is nothing left to show.
    expect(await sent('POST order/delete', 2)).toEqual({ orderId: 7, srcType: 'Orders' })
    await expect.poll(windows).toEqual([])
  })

  it('copies it into a draft, which opens to be edited', async () => {
    const order = visit({ purchase: true })
    // The contract number belongs to the original alone. It is set here so that the copy can be
    // seen to go out without it.
    order.sapContactNO = 'HT-7'
    await see(order.no)
    await tap('更多')
    await tap('复制订单')
    await expect.poll(windows).toEqual(['EditOrder'])
    expect(await sent('POST engineerOrder/copy')).toMatchObject({ sapContactNO: '' })
    // The new order stands first in the server's list, and its id has to be in storage, as text,
    // for the edit form to open the right one.
    const copy = server.world.orders[0]
    expect(getLocVal('orderListID')).toBe(String(copy.id))
    const { supplierId, items, takeDeliveryAddress, ownerId } = order
    expect(copy).toMatchObject({
      statusKey: '0',
      typeKey: '1',
      supplierId,
      takeDeliveryAddress,
      ownerId,
    })
    // The lines are compared by grade and quantity, the parts that have to survive copying here.
    expect(copy.items.map(({ pMark, num }) => [pMark, num])).toEqual(
      items.map(({ pMark, num }) => [pMark, num]),
    )
  })

  // The manager copies in both rows. As a mere colleague he becomes the owner, but with businessId
  // 1003 he is the business person himself, and the copy stays with the owner of the original.
  it.each([
    ['the colleague who copies it', 1201, '周建国'],
    ['its owner, if the business person copies it', 1003, '林静'],
  ])(
    'belongs to %s, with the rate of today and a delivery to come',
    async (_, businessId, owner) => {
      const deliveryTime = Date.parse('2020-01-02T10:00Z')
      // Rate and delivery time are out of date here, so a plain copy would show: 6.3 has to become
      // 7.12, and the day in 2020 has to become null.
      const change = { businessId, currencyKey: '2', exchangeRate: 6.3, deliveryTime }
      const order = visit({ account: 'manager', change })
      await see(order.no)
      await tap('更多')
      await tap('复制订单')
      await onTop('EditOrder')
      // The department is looked up by the expected owner, because it has to go along with whoever
      // owns the copy.
      const { deptId } = server.world.staff.find(({ name }) => name === owner)!
      expect(server.world.orders[0]).toMatchObject({
        ownerName: owner,
        deptId,
        exchangeRate: 7.12,
        deliveryTime: null,
      })
      await see('销售单价（美元）')
      await see('保存并提交')
    },
  )

  it('stays open when the user has gone on to another window while it was copied', async () => {
    const order = visit()
    await see(order.no)
    // The delay leaves time to open another window before the copy is ready. The success is still
    // told, but the edit form must not push itself in front of what the user is doing now.
    server.nextCall('engineerOrder/copy', { delay: 50 })
    await tap('更多')
    await tap('复制订单')
    open('Contact', 'Contact/Contact')
    await see('复制订单成功')
    expect(windows()).toEqual(['OrderDetail', 'Contact'])
  })
})

test.each([
  [
    'a deleted order',
    { status: 0, data: { delFlg: '1', delFlgStr: '已被陈晓删除' } },
    '已被陈晓删除',
  ],
  ['an order of others', { status: 9999, message: '您无权查看' }, '您无权查看'],
  ['nothing', { status: 0, data: null }, '暂无相关数据'],
  ['a lost connection', { drop: true }, '网络不给力，请点击重试!'],
])('%s is told, and the window stays', async (_, trouble, text) => {
  visit()
  // There is no await between visit and this line, so the prepared answer is in place for the
  // page's first question about the order.
  server.nextCall('order/7', trouble)
  await see(text)
  expect(windows()).toEqual(['OrderDetail'])
})

test('nobody writes into the feed of an order before their role is known', async () => {
  const order = visit({ car: true })
  // The question for the member's role fails while the order itself arrives. Without a known role
  // the field for notes has to stay away, and a reload that gets the answer brings it back.
  server.nextCall('member/league/right/CarOrder/7', { drop: true })
  await see('网络不给力，请稍后重试！')
  await see(order.no)
  // A function rather than a value, so that polling looks into the document again each time.
  const field = () => front().querySelector('[placeholder=快速记录]')
  expect(field()).toBeNull()
  evaluate('OrderDetailByCar', 'reload()')
  await expect.poll(field).not.toBeNull()
})

test('an order that is taken from the user leaves the screen, and the server tells why', async () => {
  const order = visit()
  await see(order.no)
  // The order is already on screen when the reload is refused. Its data has to go, while the
  // window stays to show the server's message.
  server.nextCall('order/7', { status: 9999, message: '您无权查看该订单' })
  evaluate('OrderDetail', 'reload()')
  await gone(order.no)
  await see('您无权查看该订单')
  expect(windows()).toEqual(['OrderDetail'])
})

describe('the applications of an order', () => {
  // The type 0406 is a change and 0407 a cancellation for both kinds. Engineering asks one service
  // for both, while car material has a service for each.
  it.each([
    [false, '订单修改申请', 'orderApply', '0406', 'OrderModifyDetail', '修改原因：'],
    [false, '订单作废申请', 'orderApply', '0407', 'OrderInvalidDetail', '作废原因：'],
    [true, '订单修改申请', 'carUpdate', '0406', 'OrderModifyDetailByCar', '修改原因：'],
    [true, '订单作废申请', 'carInvalidApply', '0407', 'OrderInvalidDetailByCar', '作废原因：'],
  ])('for cars: %s, %s', async (car, title, service, applyType, detail, reason) => {
    const order = visit({ car, change: { approvingParty: '0' } })
    const application = server.world.orderApplications.find(one => one.applyType === applyType)!
    // An application that exists already is given to order 7 and marked as refused, which is the
    // state the row is tapped by.
    Object.assign(application, { orderId: 7, no: 'SQ-1', reason: '用量变了', applyStatus: '2' })
    await see(order.no)
    await tap(title)
    expect(await sent(`POST ${service}/list/1/10`)).toEqual({ applyType, orderId: 7 })
    await see('SQ-1')
    // Both orders have the approvingParty '0', yet the button for a new application is missing
    // just for car material.
    expect(front().querySelector(`[aria-label=新建${title}]`) !== null).toBe(!car)
    await tap('驳回') // anywhere on the row
    await onTop(detail)
    await see('用量变了')
    expect(values(reason)).toEqual(['用量变了'])
  })

  it('are for approved orders alone', async () => {
    const order = visit({ change: { statusKey: '1' } })
    await see(order.no)
    await tap('订单作废申请')
    await see('该订单不能进行作废申请操作！')
    // The list can be reached with a state that no longer allows a cancellation. Its own button
    // has to refuse as the order page did, without opening the form.
    order.statusKey = '5'
    open('OrderDetail', 'Order/OrderDetail')
    localStorage.setItem('orderState', '5')
    localStorage.setItem('openModifyPage', 'detail')
    open('OrderInvalid', 'Order/OrderInvalid')
    await tap('新建订单作废申请')
    await see('该订单不能进行作废申请操作！')
    expect(windows().at(-1)).toBe('OrderInvalid')
  })
})

test('a former state shows the order as it was, and what its lines added up to', async () => {
  const order = visit()
  // The former lines come to 2 × 1.5 = 3 and 1000.1 × 1.5 = 1,500.15, together 1,503.15. The total
  // has to follow from them and not from the lines of today's order.
  const line = { ...order.items[0], num: 2, salePrice: 1.5 }
  // A creation time of 0 is the earliest in use here, and the test opens the last entry of the
  // list.
  server.world.formerOrders.push({
    id: 8,
    createTime: 0,
    order: { ...order, statusKey: '1', items: [line, { ...line, num: 1000.1 }] },
  })
  await see(order.no)
  await tap('更多')
  await tap('历史记录')
  await see('最新修改日期：')
  ;[...front().querySelectorAll<HTMLElement>('li button')].at(-1)!.click()
  await onTop('HistoryOrderDetail')
  await see('产品（2）')
  expect(values('总金额（人民币）：')).toEqual(['1,503.15'])
  expect(values('审批意见：')).toEqual([])
})

describe('goods on their way', () => {
  const waybill = (transportNo: string, transportTrackUrlMobile?: string) => ({
    transportNo,
    transportTrackUrlMobile,
  })
  // Looks at the deliveries twice: first with nothing there, then with the prepared answer, so the
  // page has to ask again each time it is opened.
  async function openNote(logNoteVehicleStatusVo: object | null) {
    visit()
    await tap('出库信息')
    await see('暂无相关数据')
    back()
    // The price arrives as text and has to go out as the number 12.5 when the details are asked
    // for. The mode TM01 is shown as 自提.
    const row = { lNID: 'a', lNNoExt: '8001', price: '12.5', pNameAlias: 'PP', logiMode: 'TM01' }
    // The second material has no notes at all. It must count as 0 instead of breaking the page.
    server.nextCall('orderLogistics/7', {
      status: 0,
      data: [{ materialCode: 'PP T20', logNoteStatusVo: { all: [row] } }, { materialCode: 'X' }],
    })
    await tap('出库信息')
    await see('出库单(1)')
    await see('出库单(0)')
    await see('自提')
    server.nextCall('orderLogistics/getDetail', { status: 0, data: { logNoteVehicleStatusVo } })
    await tap('ERP交货号：8001')
    expect(await sent('POST orderLogistics/getDetail')).toEqual({
      lnid: 'a',
      price: 12.5,
      pNameAlias: 'PP',
      id: 7,
    })
    await see('仓库信息')
  }

  it('stand under the state of their waybill, and lead to the page of the carrier', async () => {
    // The first waybill has an address that is no web page, which must end in a message. The
    // second has an ordinary one and is finished, so it also stands under yisongda.
    const [away, there] = [
      waybill('YS1', 'javascript:alert(1)'),
      waybill('YS2', 'https://a.example/2'),
    ]
    await openNote({ all: [away, there], yisongda: [there] })
    await see('运单信息(2)')
    expect(values('运输单号：')).toEqual(['YS1', 'YS2'])
    // Presses the first button in the list, which is that of YS1. Once the finished ones are
    // chosen and YS1 is gone, the same selector finds YS2.
    front().querySelector<HTMLElement>('dd button')!.click()
    await see('该地址无法打开')
    back()
    await tap('已完成(1)')
    await gone('YS1')
    // Reports the device as offline for a single look. The page then offers to try again, and the
    // retry finds a connection and loads the carrier's page.
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValueOnce(false)
    front().querySelector<HTMLElement>('dd button')!.click()
    await onTop('OutsideLink')
    await tap('网络不给力，请点击重试!')
    await expect
      .poll(() => front().querySelector('iframe')?.getAttribute('src'))
      .toBe('https://a.example/2')
  })

  it('go with a haulier who was called by hand, or have no waybill yet', async () => {
    // The haulier called by hand takes precedence: the count is 1 and the waybill under all does
    // not appear.
    await openNote({ xianxia: [{ vehiclePerName: '王师傅' }], all: [waybill('YS1')] })
    await see('运单信息(1)')
    await see('王师傅')
    expect(front().textContent).not.toContain('YS1')
    // Without any vehicle data the section is left out altogether, instead of being shown with a
    // count of 0.
    await openNote(null)
    expect(front().textContent).not.toContain('运单信息')
  })
})

describe('a pre-order', () => {
  function visitPreOrder(chanceIds: number[]) {
    start('OrderDetailByMold', 'Order/OrderDetailByMold', { orderListIDByMold: 7 }, 'car')
    const preOrder = server.world.preOrders.find(({ ownerId }) => ownerId === 1001)!
    // The number and the opportunities are what the other records are found by, so each test sets
    // them itself.
    Object.assign(preOrder, { id: 7, orderNo: 'YD-7', chanceIds })
    return preOrder
  }

  it('leads to its opportunity and to the order that has been made of it', async () => {
    visitPreOrder([40_001])
    const order = server.world.carOrders.find(
      ({ ownerId, typeKey }) => ownerId === 1001 && typeKey === '0',
    )!
    // Order and pre-order hang together by this number alone, and the test follows the link in
    // both directions.
    order.preOrderNo = 'YD-7'
    await see('YD-7')
    await tap('订单')
    await onTop('OrderDetailByCar')
    await see(order.no)
    await tap('预订单')
    await onTop('OrderDetailByMold')
    await tap('销售机会')
    await onTop('SalesOpportunityDetail')
    expect(getLocVal('opportunityId')).toBe('40001')
  })

  // The second round has a pre-order without a number. That must not match it with orders that
  // came from no pre-order.
  it.each(['YD-7', ''])('tells where nothing hangs together with "%s"', async orderNo => {
    const preOrder = visitPreOrder([])
    preOrder.orderNo = orderNo
    await see(preOrder.ownerName)
    for (const [list, text] of [
      ['试模申请', '该预订单无相关试模申请！'],
      ['销售机会', '该预订单无相关销售机会！'],
      ['订单', '该预订单无相关订单！'],
    ]) {
      await tap(list)
      await see(text)
    }
    // Each of the three lists answers with its message, and none of them may have opened an empty
    // window.
    expect(windows()).toEqual(['OrderDetailByMold'])
  })
})
