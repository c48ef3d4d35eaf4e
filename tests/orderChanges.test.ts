// What becomes of an order between the member who sells and the one who approves.
import { expect, test } from 'vitest'
import { callAjaxService } from '@/core/request'
import { closeAllBut, stack } from '@/platform/windows'
import { orderAmount } from '@/records/order'
import type { OrderLine } from '@/records/orderForm'
import { decide as decideFor } from '../server/business/orderApprovals'
import { addressesOf, choose, fields, own, tapRow, valueOf } from './orderForm'
import {
  back,
  become,
  front,
  gone,
  onTop,
  open,
  see,
  sent,
  server,
  start,
  tap,
  tapTwice,
  type,
  type Account,
} from './screen'

const keys = { currencyInfo: { 1: '人民币', 2: '美元' } }
/**
 * Returns the server's own record, not a copy. Whatever a test assigns to it is what the page is
 * served next, and a value to be compared with later has to be cloned or read out beforehand.
 */
const orderOf = (id: number) => server.world.orders.find(order => order.id === id)!
const startAt = (id: number, account: Account = 'engineering') =>
  start('OrderDetail', 'Order/OrderDetail', { ...keys, orderListID: id }, account)

/** Opens the order again, as it has become. */
async function look(id: number) {
  closeAllBut('')
  // The old windows must have left the document before the page opens again, or see could find its
  // text in the former one.
  await expect.poll(() => document.querySelector('[data-window]')).toBeNull()
  become('engineering', { ...keys, orderListID: id })
  open('OrderDetail', 'Order/OrderDetail')
}

/** Decides about an order as whoever leads its owner. */
function decide(id: number, approves: boolean, opinion = '') {
  // Calls the server's rule directly instead of going through a page, so an open window learns
  // nothing of the decision until it loads the order again.
  const manager = server.world.staff.find(({ account }) => account === 'manager')!
  decideFor(server.world, manager, id, approves, opinion)
}

test('a draft keeps what its lists do not know, and no address of another customer', async () => {
  startAt(52_024)
  // The lists that the form looks its codes up in fail to arrive, dict/getAll twice. What the form
  // sends afterwards must therefore come from the order itself.
  for (const list of ['order/getCompany', 'dict/getAll', 'dict/getAll', 'supplyAuditor']) {
    server.nextCall(list, { drop: true })
  }
  // Cloned before the form is touched, because saving changes the very record that orderOf
  // returns.
  const { customerId, businessId, currencyKey, deliveryAddressStr, sellerCompanyKey, items } =
    structuredClone(orderOf(52_024))
  await tap('编辑订单')
  await see('保存并提交')
  await tap('送货地址')
  await see('默认地址')
  back()
  await onTop('EditOrder')
  await tap('保存')
  // Product and quantity travel as text, so the expected values are turned into strings, while
  // auditer is compared as the order has it.
  expect(await sent('PUT engineerOrder/update')).toMatchObject({
    type: '0',
    businessId,
    currencyKey,
    salesForm: { customerId, deliveryAddressStr, sellerCompanyKey },
    items: items.map(({ productId, num, auditer }) => {
      return { productId: String(productId), num: String(num), auditer }
    }),
  })
  await onTop('OrderDetail')

  await tap('编辑订单')
  await see('保存并提交')
  // The other customer needs at least one address, since the test taps its first one further down.
  const other = own('customers').find(one => one.id !== customerId && addressesOf(one).length)!
  await choose('客户名称', other.fullName)
  // An empty required field reads 必填. The address belonged to the former customer, so choosing
  // another one has to clear it.
  expect(valueOf('送货地址')).toBe('必填')
  await tap('保存')
  await onTop('OrderDetail') // only submitting asks for the place

  await tap('编辑订单')
  await see('保存并提交')
  await tap('送货地址')
  await tapRow(addressesOf(other)[0].locations)
  await onTop('EditOrder')
  await tap('保存')
  await onTop('OrderDetail')
  await see(other.fullName)
  expect(orderOf(52_024).deliveryAddressStr).toContain(addressesOf(other)[0].locations)
})

test('a draft whose codes come as numbers has one address, and a product without a price lacks it', async () => {
  startAt(52_027)
  const order = orderOf(52_027)
  const { deliveryAddressStr } = order
  for (const code of ['deliveryModeKey', 'currencyKey', 'sellerCompanyKey', 'typeKey'] as const) {
    // With number 2 in place of text '2', a strict comparison in the form would fail. The page
    // must still show the delivery address instead of the pickup place, and send the code back as
    // '2'.
    Object.assign(order, { [code]: Number(order[code]) })
  }
  // Today's date keeps the submit from stopping at the delivery time, so that it gets as far as
  // the missing price.
  order.deliveryTime = Date.now()
  order.items[0].salePrice = null
  await tap('编辑订单')
  await see('送货地址')
  await gone('自提地点')
  await expect.poll(() => valueOf('卖方公司')).toBe('华东材料贸易有限公司')
  // A price of null has to appear as an empty field, not as 0 or as the word null.
  expect(fields('销售单价（人民币）')[0].value).toBe('')
  await tap('保存并提交')
  await see('第1个产品的销售单价不能为空')
  // The missing price holds up a submit but not a draft: the same form is saved without it.
  await tap('保存')
  expect(await sent('PUT engineerOrder/update')).toMatchObject({
    deliveryModeKey: '2',
    salesForm: { deliveryAddressStr },
  })
})

test('the same goods come to the same in another unit, whose code goes with its name', async () => {
  startAt(52_027)
  const order = orderOf(52_027)
  // Worked out before the unit changes. The order is the live record, so the last line computes
  // the amount again from what was saved.
  const amount = orderAmount(order)
  await tap('编辑订单')
  await tap('千克')
  await tap('保存')
  await onTop('OrderDetail')
  expect(order.items.at(-1)).toMatchObject({ unitName: '千克', unitCode: 'U02' })
  expect(orderAmount(order)).toBe(amount)
})

test('a currency that nobody is offered for leaves everybody who approves', async () => {
  startAt(52_027)
  await tap('编辑订单')
  await choose('CRM利润中心', '赵敏')
  // Answers the next question for approvers with an empty list, which the change of currency then
  // receives.
  server.nextCall('supplyAuditor/getAuditor', { status: 0, data: [] })
  await choose('币种', '美元')
  await tap('确定')
  // Waits for the second request. The first one was made before the currency changed and says
  // nothing about the empty answer.
  await sent('POST supplyAuditor/getAuditor', 2)
  await see('销售单价（美元）')
  await tap('保存')
  const { items } = await sent('PUT engineerOrder/update')
  expect(items.map(({ auditer }: OrderLine) => auditer)).toEqual(['1003', null, '1004'])
})

test('prices in yuan never become dollars: they are asked for anew', async () => {
  startAt(52_027)
  orderOf(52_027).deliveryTime = Date.now()
  await tap('编辑订单')
  const company = '华东材料贸易（香港）有限公司' // which trades in dollars
  await choose('卖方公司', company)
  await see('改用美元后，3个产品的单价需要重新填写，是否继续？')
  // The company brings its currency along, so cancelling must put both back. Otherwise a dollar
  // company would stand beside prices in yuan.
  await tap('取消')
  expect([valueOf('卖方公司'), valueOf('币种')]).toEqual(['华东材料贸易有限公司', '人民币'])
  await choose('卖方公司', company)
  await tap('确定')
  // The trade terms are filled in so that the submit can get as far as the first missing price.
  await choose('贸易条件', 'CIF 成本加保险费加运费')
  await tap('保存并提交')
  await see('第1个产品的销售单价不能为空')
  // A product that is added after the change to dollars starts without a price too, which makes
  // four empty prices: three cleared and one new.
  await tap('添加产品')
  await tapRow('PA66 T20')
  await tap('确定（1）')
  await see('产品（4）')
  await tap('保存')
  const { items } = await sent('PUT engineerOrder/update')
  expect(items.map(({ salePrice }: OrderLine) => salePrice)).toEqual(['', '', '', ''])
})

test('what is chosen again changes neither the agreed rate nor who approves', async () => {
  startAt(52_027)
  const { id: supplierId, fullName } = server.world.suppliers.find(({ id }) => id % 4 === 0)!
  // A rate of 1.5 differs from the 1 that yuan would have by itself, so fetching the rate again
  // would show in what is sent.
  const order = Object.assign(orderOf(52_027), { exchangeRate: 1.5 })
  Object.assign(order.items.at(-1)!, { supplierId, supplierName: fullName })
  await tap('编辑订单')
  await choose('CRM利润中心', '赵敏')
  // Yuan is the currency the order already has, and the supplier chosen next is the one assigned
  // to its last line above. Both choices repeat the current value and must have no effect.
  await choose('币种', '人民币')
  await choose('供应商', fullName)
  await tap('保存')
  const { exchangeRate, items } = await sent('PUT engineerOrder/update')
  expect([exchangeRate, items.at(-1).auditer]).toEqual([1.5, '1004'])
})

test('whoever approves for a company counts no more once another one is chosen', async () => {
  startAt(52_027)
  await tap('编辑订单')
  await see('CRM利润中心')
  // Offers 1201 for the supplier of each line, so that a form which accepts this answer would
  // carry the code somewhere in its items.
  const offered = orderOf(52_027).items.map(({ supplierId }) => {
    return { supplyId: supplierId, auditorCode: '1201', isModify: '2' }
  })
  // The answer to the Hong Kong company takes 500 ms, and by then the Singapore one is chosen. It
  // arrives after the company it was meant for has gone and has to be dropped.
  server.nextCall('supplyAuditor/getAuditor', { status: 0, data: offered, delay: 500 })
  await choose('卖方公司', '华东材料贸易（香港）有限公司')
  await tap('确定')
  await choose('卖方公司', '华东材料贸易（新加坡）有限公司') // of the same currency
  await sent('POST supplyAuditor/getAuditor', 3)
  // Waiting 600 ms outlasts the delay of 500 ms. Saving earlier would let the test pass before the
  // late answer had come at all.
  await new Promise(later => setTimeout(later, 600))
  await tap('保存')
  const { items } = await sent('PUT engineerOrder/update')
  expect(items.map(({ auditer }: OrderLine) => auditer)).not.toContain('1201')
})

test('where nobody is offered to approve, nobody does, whoever the order was read with', async () => {
  startAt(52_004)
  const { items } = orderOf(52_004)
  // A supplier whose id leaves 3 when divided by 4 is one that nobody is offered to approve for.
  const free = server.world.suppliers.find(({ id }) => id % 4 === 3)!
  // The lines still carry 1003 from before, although their supplier calls for no approver. The
  // application has to send an empty value instead of this leftover.
  for (const item of items) Object.assign(item, { supplierId: free.id, auditer: '1003' })
  await tap('订单修改申请')
  await tap('新建订单修改申请')
  await see('产品（1）')
  await gone('审批人')
  await type('修改原因', '客户加量')
  await tap('提交')
  expect(await sent('POST orderUpdateApply/saveSubmit')).toMatchObject({ items: [{ auditer: '' }] })
  await see('审批中')
})

test('an order is submitted, refused and seen by both', async () => {
  startAt(52_002)
  await tap('编辑订单')
  await type('产品数量', '-')
  await see('请输入有效数字！')
  // Five decimals where four are allowed. The fault is told while typing, whereas for the 0 that
  // follows the message is awaited after a submit.
  await type('产品数量', '1.23456')
  await see('第1个产品的产品数量最多6位整数，4位小数')
  await type('产品数量', '0')
  await tap('保存并提交')
  await see('第1个产品的数量必须大于0！')
  await type('产品数量', '3')
  await choose('币种', '美元')
  await tap('确定')
  await type('销售单价（美元）', '1800')
  // The last argument picks the second field with this label. Changing to dollars has cleared the
  // prices, so both lines need a new one.
  await type('销售单价（美元）', '1700', 1)
  const free = server.world.suppliers.find(({ id }) => id % 4 === 3)!
  await choose('供应商', free.fullName)
  await gone('CRM利润中心')
  // Two taps in a row have to end like one: the order is submitted and the form goes away.
  tapTwice('保存并提交')
  const { items } = await sent('PUT order/updateSubmit')
  expect(items[1]).toMatchObject({ supplierId: String(free.id), auditer: null })
  await gone('编辑订单')
  expect(orderOf(52_002)).toMatchObject({ statusKey: '1', currencyKey: '2', exchangeRate: 7.12 })

  // Reads the manager's inbox anew at each call and keeps the entries without a decision. The
  // order is there after the submit and gone from the list once it is refused.
  const waits = () => server.world.inboxes.get(1003)!.pending.filter(({ status }) => !status)
  expect(waits()[0]).toMatchObject({ category: '102', resourceCode: '4', resourceId: 52_002 })
  decide(52_002, false, '单价低于指导价')
  expect(waits().map(({ resourceId }) => resourceId)).not.toContain(52_002)
  await look(52_002)
  await see('驳回')
  await see('单价低于指导价')
})

test('a draft that is submitted although its answer was lost ends its form', async () => {
  startAt(52_002)
  await tap('编辑订单')
  await see('保存并提交')
  // With 'answer' the server carries out the request and just the reply is lost. The page tells of
  // a bad connection although the order is already submitted, so the second attempt meets an order
  // that is no draft any more.
  server.nextCall('order/updateSubmit', { drop: 'answer' })
  await tap('保存并提交')
  await see('网络不给力，请稍后重试！')
  await onTop('EditOrder')
  await tap('保存并提交')
  await see('该订单已提交')
  await gone('编辑订单')
})

test('an application to change an order is made once, and succeeds, although its answer was lost', async () => {
  startAt(52_004)
  await tap('订单修改申请')
  await tap('新建订单修改申请')
  await type('修改原因', '客户加量')
  // The first attempt reached the server, so the second one repeats an application that exists.
  // The user must see it succeed rather than be told that the order cannot be changed.
  server.nextCall('orderUpdateApply/saveSubmit', { drop: 'answer' })
  await tap('提交')
  await see('网络不给力，请稍后重试！')
  await tap('提交')
  await see('提交成功！')
  await onTop('OrderModify')
})

test('a change waits for the manager before the order has it', async () => {
  startAt(52_042)
  // Kept from before the application, to show that the order stays as it was while the change
  // waits and also after it is refused.
  const { items, supplierId, takeDeliveryAddress } = structuredClone(orderOf(52_042))
  // Runs twice, once for the refused application and once for the approved one. It submits too
  // early on purpose: first without a pickup place, then without a reason, and each gap has its
  // own message.
  async function apply() {
    await tap('订单修改申请')
    await tap('新建订单修改申请')
    await see('产品（3）')
    await type('产品数量', '77')
    await tap('自提')
    await tap('提交')
    await see('请输入自提地点！')
    await type('自提地点', '三号门')
    await tap('提交')
    await see('请输入修改原因！')
    await type('修改原因', '客户加量')
    await tap('提交')
    await see('审批中')
  }
  await apply()
  // The purchase has its supplier at the head of the order, and the application repeats it on the
  // line. Just the first line carries the new quantity of 77.
  expect(await sent('POST orderUpdateApply/saveSubmit')).toMatchObject({
    type: '1',
    invalidReason: '客户加量',
    selfPlace: '三号门',
    purchaseForm: { takeDeliveryAddress },
    items: [{ id: 1, num: '77', wareHouse: '', supplierId }, { id: 2 }, { id: 3 }],
  })
  // State 6 stands for the waiting change and the lines are still the old ones. Refusal and
  // approval both lead back to 3, so it is the pickup place that tells the two apart.
  expect(orderOf(52_042)).toMatchObject({ statusKey: '6', items })

  decide(52_042, false, '请先确认')
  expect(orderOf(52_042)).toMatchObject({ statusKey: '3', items })
  await look(52_042)
  await apply()
  decide(52_042, true)
  expect(orderOf(52_042)).toMatchObject({ statusKey: '3', selfPlace: '三号门' })
  await look(52_042)
  await see('三号门')
  await see('77')
})

test('a changed order of car material leaves its suppliers open', async () => {
  start('AddOrderModify', 'Order/AddOrderModify', { ...keys, orderListID: 51_001 })
  const order = server.world.carOrders.find(({ id }) => id === 51_001)!
  // The line loses its supplier and approver, and the application still has to go through.
  Object.assign(order.items[0], { supplierId: null, supplierName: null, auditer: null })
  await type('修改原因', '客户加量')
  await tap('提交')
  await expect.poll(() => order.statusKey).toBe('6')
})

test('a draft that has waited for longer than until its delivery asks for another day', async () => {
  startAt(52_024)
  // The form answers with the message for a missing day, so a date in the past does not count as
  // filled in.
  orderOf(52_024).deliveryTime = Date.parse('2020-01-02T10:00Z')
  await tap('编辑订单')
  await tap('保存并提交')
  await see('请选择交货时间！')
})

test('prices that were typed before there was a company are yuan', async () => {
  startAt(52_027)
  // Without a currency the typed prices are taken for yuan. A dollar company therefore asks before
  // clearing them, and a yuan company leaves them as they are.
  Object.assign(orderOf(52_027), { currencyKey: '', sellerCompanyKey: '' })
  await tap('编辑订单')
  await choose('卖方公司', '华东材料贸易（香港）有限公司')
  await see('改用美元后，3个产品的单价需要重新填写，是否继续？')
  await tap('取消')
  await choose('卖方公司', '华东材料贸易有限公司')
  await expect.poll(() => valueOf('币种')).toBe('人民币')
  expect(fields('销售单价（人民币）')[0].value).toBe(String(orderOf(52_027).items[0].salePrice))
})

test('nothing is fetched at the former supplier’s', async () => {
  startAt(52_042)
  // Turns the order into a draft with pickup, because the pickup place belongs to the supplier and
  // has to go when the supplier changes.
  Object.assign(orderOf(52_042), { statusKey: '0', deliveryModeKey: '1', selfPlace: '三号门' })
  await tap('编辑订单')
  await expect.poll(() => fields('自提地点')[0]?.value).toBe('三号门')
  const { supplierId } = orderOf(52_042)
  await choose('供应商名称', own('suppliers').find(({ id }) => id !== supplierId)!.fullName)
  await expect.poll(() => fields('自提地点')[0]?.value).toBe('')
})

test('an application that waits is seen as decided as soon as it is seen again', async () => {
  startAt(52_004)
  await tap('订单修改申请')
  await tap('新建订单修改申请')
  await type('修改原因', '客户加量')
  await tap('提交')
  await onTop('OrderModify')
  await see('审批中')
  decide(52_004, true)
  // The decision was made behind the page's back. This event is what a browser fires when the page
  // comes into view again, and the list must then fetch its state anew.
  document.dispatchEvent(new Event('visibilitychange'))
  await gone('审批中')
  await see('审批通过')
})

test('an open order knows what has been decided meanwhile as soon as it is seen again', async () => {
  startAt(52_004)
  const order = orderOf(52_004)
  await see('订单状态')
  // The window's reload is taken while the order is on top of the stack. Later another window lies
  // there, whose offers would be different ones.
  const { reload } = Object.fromEntries(stack.at(-1)!.offers)
  const applyAgain = async () => {
    order.statusKey = '6'
    reload()
    await see('变更中')
  }
  await applyAgain()
  await tap('订单修改申请')
  await onTop('OrderModify')
  // The refusal happens while the list of applications covers the order, so going back has to load
  // the order again. A refused change leaves the order approved, which is why 审批通过 is expected.
  decide(52_004, false, '数量不符')
  back()
  await see('审批通过')
  await gone('变更中')

  await applyAgain()
  decide(52_004, false, '数量不符') // while another app is in front
  document.dispatchEvent(new Event('visibilitychange'))
  await see('审批通过')
})

test('whoever applies to change an order chooses from the customers of its owner', async () => {
  startAt(52_004, 'manager')
  await tap('订单修改申请')
  await tap('新建订单修改申请')
  await tap('客户名称')
  // The manager is signed in, yet the list holds the same customers that the owner's own forms
  // choose from.
  await see(own('customers')[0].fullName)
})

test('who only takes part in an order applies for nothing', async () => {
  startAt(52_004, 'car')
  const mates = server.world.matesOf('Orders', 52_004)
  // Makes the car account, which is member 1001, a participant of the order, so that it may open
  // the order without leading or owning it.
  mates.push({ league: 1001, level: 1, hasDynamicNoteRight: true })
  await see('订单作废申请')
  await tap('订单作废申请')
  await onTop('OrderInvalid')
  expect(front().querySelector('[aria-label="新建订单作废申请"]')).toBeNull()

  const application = { orderId: 52_004, invalidReason: '客户取消', businessId: 1201, deptId: 21 }
  // The missing button is not the only barrier: the same request sent without the page is refused
  // by the server as well.
  const reply = await callAjaxService('POST', 'orderInvalidApply/saveSubmit', application)
  expect(reply?.message).toBe('您无权修改该订单')
})

test('the last product of an order to be changed stays', async () => {
  startAt(52_004)
  await tap('订单修改申请')
  await tap('新建订单修改申请')
  await tap('删除产品')
  await see('只有一个产品不能删除！')
  await see('产品（1）')
})

test('the business person completes an approved order, and changes nothing else', async () => {
  startAt(52_004)
  const before = structuredClone(orderOf(52_004))
  await tap('编辑订单')
  await type('SAP合同号', 'HT-7')
  await see('销售单价（人民币）')
  // The list of business people fails once. The message must not end the form, which is filled in
  // further and saved.
  server.nextCall('member/member/select/busiDept', { drop: true })
  await tap('商务人员')
  await see('网络不给力，请稍后重试！')
  await choose('利润中心', '工程塑料中心')
  await tap('保存')
  await sent('PUT engineerOrder/update')
  await gone('编辑订单')
  // The lines are taken out of the head so that the comparison can hold all of the old order and
  // allow just the contract number, the update time and the profit centre of the line to differ.
  const { items, ...head } = before
  expect(orderOf(52_004)).toMatchObject({
    ...head,
    updateTime: expect.any(Number),
    sapContactNO: 'HT-7',
    items: [{ ...items[0], itemProfitCenter: '2', itemProfitCenterStr: '工程塑料中心' }],
  })

  start('EditOrderByAdopt', 'Order/EditOrderAdopt', { ...keys, orderListID: 52_004 }, 'admin')
  await choose('卖方公司', '华东材料贸易（香港）有限公司')
  // The Hong Kong company trades in dollars, but on an approved order choosing it leaves the
  // currency alone.
  expect(valueOf('币种')).toBe('人民币')
  expect(front().querySelector('textarea')).toBeNull()
})

test('an approved order is cancelled once the manager agrees', async () => {
  startAt(52_051)
  await tap('订单作废申请')
  await tap('新建订单作废申请')
  // A reason made of spaces counts as none. A real reason is sent exactly as typed, which the
  // leading space of the next one shows.
  await type('作废原因', '  ')
  await tap('提交')
  await see('请输入作废原因！')

  await type('作废原因', ' 项目延期')
  tapTwice('提交')
  const { no, businessId, deptId } = orderOf(52_051)
  // toEqual allows no further fields, so this is the whole of what a cancellation sends.
  expect(await sent('POST orderInvalidApply/saveSubmit')).toEqual({
    orderNo: no,
    orderType: '1',
    invalidReason: ' 项目延期',
    orderId: 52_051,
    businessId,
    deptId,
  })
  await see('审批中')
  // While one cancellation waits, the order accepts no second one.
  await tap('新建订单作废申请')
  await see('该订单不能进行作废申请操作！')

  decide(52_051, true)
  await look(52_051)
  await see('已作废')
  await tap('动态')
  await see('审批通过了订单作废申请')
})

test('an administrator cancels an order for another department, with somebody else to look after it', async () => {
  startAt(52_051, 'admin')
  await tap('订单作废申请')
  await tap('新建订单作废申请')
  await type('作废原因', '项目延期')
  await tap('所属部门')
  await tap('选择华东材料贸易')
  await tap('确定')
  // The department is chosen in a window of its own, so the form has to be back on top before the
  // next field is used.
  await onTop('AddOrderInvalid')
  await choose('商务人员', '许诺')
  await tap('提交')
  expect(await sent('POST orderInvalidApply/saveSubmit')).toMatchObject({ deptId: 1 })
  await tap('审批中')
  await see('作废原因：项目延期商务人员：许诺')
})
