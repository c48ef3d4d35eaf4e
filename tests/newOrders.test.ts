/*
 * These tests follow sales and purchase orders from the head in AddOrder or AddPurchaseOrder,
 * through the choice of products, to OrderDetails, where they are saved or submitted. `write`
 * opens an order above Home and the helpers of ./orderForm fill it in. Two things run through the
 * file: the draft, kept in the store under a key that begins with the user's code, and the
 * sending, which goes on when its windows are left. A late answer may close, or bring back, only
 * the windows of its own order.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { openRecord } from '@/core/openRecord'
import { getLocVal } from '@/platform/store'
import { callText, closeAllBut, evaluate, stack } from '@/platform/windows'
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
  windows,
  type Account,
} from './screen'
import { addressesOf, choose, fields, own, tapRow, valueOf } from './orderForm'

/**
 * Each pair is the name and the address of a window, kept together so that it can be spread into
 * `open`.
 */
const sale = ['AddOrder', 'Order/AddOrder'] as const
const purchase = ['AddPurchaseOrder', 'Order/AddPurchaseOrder'] as const
/**
 * The user code is the first part of the key of the draft, and the currencies are stored as names
 * by key.
 */
const keys = { userCode: 'lin', currencyInfo: { 1: '人民币', 2: '美元', 3: '欧元', 5: '日元' } }
/**
 * Home is started first so that the order has a window to return to. Values in `more` win over
 * `keys`, which is how a test puts a draft in place beforehand.
 */
const write = (
  [name, address]: typeof sale | typeof purchase,
  more = {},
  account: Account = 'engineering',
) => {
  start('Home', 'CommonUnopen', { ...keys, ...more }, account)
  open(name, address)
}

/** The rows that are marked as missing. */
const marked = () =>
  [...front().querySelectorAll('.missing [aria-label]')].map(field =>
    field.getAttribute('aria-label'),
  )

/** Where the draft of a sales order waits that was started from no record. */
const saleDraft = 'lincomeBackValueByOrder'

test('a sales order goes from its customer to the approval', async () => {
  write(sale)
  await tap('下一步')
  await see('请选择客户名称！')
  expect(marked()).toEqual(['客户名称']) // nothing else is checked yet
  await tap('送货地址')
  await see('请先选择客户！')

  // Both customers have at least one address, because the test fills one in and then changes the
  // customer.
  const [first, second] = own('customers').filter(one => addressesOf(one).length)
  await choose('客户名称', first.fullName)
  expect(await sent('POST customer/list/fullname/owner/1/15')).toEqual({
    ptype: 5,
    fullName: '',
    loginUId: '1002',
  })
  await tap('送货地址')
  await tapRow(addressesOf(first)[0].locations)
  await onTop('AddOrder')
  await choose('客户名称', first.fullName)
  await choose('销售组', '林静')
  expect(valueOf('客户名称')).toBe(first.fullName) // the same choice again loses nothing
  expect(valueOf('送货地址')).toContain(addressesOf(first)[0].locations)
  await choose('客户名称', second.fullName)
  expect(valueOf('送货地址')).toBe('必填') // nothing goes to the first one any more

  await type('自提地点', '三号门')
  await tap('配送')
  await gone('自提地点')
  // The place typed before comes back with 自提, so switching to 配送 hides it and does not erase it.
  // The order is posted with 配送 in the end, and `selfPlace` is empty there.
  await tap('自提')
  await expect.poll(() => fields('自提地点')[0]?.value).toBe('三号门')
  await tap('配送')
  await choose('贸易条件', 'CIF 成本加保险费加运费')
  // The seller decides what is asked: with this one the trade terms disappear, and
  // `tradeClauseKey` is posted empty although one had been chosen.
  await choose('卖方公司', '华东材料贸易有限公司') // sells without trade terms, in yuan
  await gone('贸易条件')
  expect(valueOf('币种')).toBe('人民币')
  await tap('下一步')

  await tapRow('PP T20')
  await tapRow('PA66 T20')
  await tap('确定（2）')
  await see('产品（2）')
  await see(server.world.products.find(({ mark }) => mark === 'PA66 T20')!.name)
  await expect.poll(() => valueOf('CRM利润中心')).toBe('周建国') // settled by the supplier
  await tap('保存并提交')
  await see('第1个产品的数量必须大于0！')
  await type('产品数量', 'x')
  await see('数量不是数字！')
  await type('产品数量', '2.5')
  // The last argument is the index of the field among those with the same label, so this is the
  // second product.
  await type('产品数量', '1', 1)
  await type('销售单价（人民币）', '0.1', 1)
  // The sum is 2.5 times 8920, which is 22,300, plus once 0.1 for the second product.
  await see('22,300.1')
  await tap('保存并提交')
  // The first product got its approver from its supplier. The second has several to choose from,
  // so it has to be picked by hand.
  await see('请选择第2个产品的CRM利润中心！')
  await choose('CRM利润中心', '赵敏')
  server.nextCall('engineerOrder/saveSubmit', { status: 400, data: [{ message: '客户已冻结' }] })
  await tap('保存并提交')
  await see('客户已冻结')
  await tap('保存并提交')
  await see('请输入付款条款！') // nobody approves half an order
  // The two steps go back from the products' details to the head. The chosen products have to be
  // there again on the way forward.
  back()
  back()
  await type('付款条款', '款到发货')
  await tap('交货时间')
  await tap('确定')
  await tap('送货地址')
  await tapRow(addressesOf(second)[0].locations)
  await choose('商务人员', '韩冰')
  await tap('下一步')
  await tap('确定（2）')
  await see('产品（2）')
  // Both taps come before any answer can arrive, and only one order may result from them.
  tapTwice('保存并提交')
  await onTop('Home')
  expect(windows()).toEqual(['Home'])

  const order = await sent('POST engineerOrder/saveSubmit', 3)
  // This is the third post, and the first was the one answered with 客户已冻结. The quantity and price
  // were typed as text and are posted as numbers; 8920 was not typed but comes from the offered
  // product.
  expect(order).toMatchObject({
    type: 0,
    tradeClauseKey: '',
    deliveryModeKey: '2',
    businessId: 1202,
    credited: null,
    currencyKey: '1',
    exchangeRate: '1',
    paymentTermsStr: '款到发货',
    selfPlace: '',
    chanceId: '',
    priceListId: 0,
    salesForm: { customerId: second.id, sellerCompanyKey: '1000' },
    items: [
      { pMark: 'PP T20', num: 2.5, salePrice: 8920, auditer: '1003', cashAdvance: null },
      { pMark: 'PA66 T20', num: 1, salePrice: 0.1, auditer: '1004', moneyName: '人民币' },
    ],
  })
  expect(server.world.orders[0]).toMatchObject({ customerId: second.id, statusKey: '1' })
  // The draft goes only once the order is stored; otherwise the next order would begin with the
  // contents of this one.
  expect(getLocVal(saleDraft)).toBe('')
})

test.each([
  ['客户', sale, 'customers'],
  ['供应商', purchase, 'suppliers'],
] as const)(
  'a %s that waits for its approval says why it gets no order',
  async (word, form, kind) => {
    write(form)
    const [partner] = own(kind)
    // The world's own record is changed, before the list of partners is asked for.
    partner.approvalStatus = '2'
    await tap(`${word}名称`)
    await type('请输入关键字', '没有')
    await tap('搜索')
    await see(`在“林静负责的${word}”中没有找到相关数据`)
    await type('请输入关键字', partner.fullName)
    await tap('搜索')
    // The row shows the reason and cannot be chosen, so after `back` the field is still marked as
    // required.
    await tapRow('未启用，审批通过后才能下单')
    back()
    expect(valueOf(`${word}名称`)).toBe('必填')
  },
)

test('a purchase order takes the usual address of its supplier, and has a rate', async () => {
  write(purchase)
  const [first, second] = own('suppliers')
  // The second supplier is left without a usual address. Changing to it must therefore empty the
  // field instead of leaving the first one's address there.
  for (const address of addressesOf(second)) address.def = '0'
  const usual = addressesOf(first).find(({ def }) => def === '1')!

  // The list of companies is lost, and the address of the supplier has to be filled in
  // nevertheless.
  server.nextCall('order/getCompany', { drop: true })
  await choose('供应商名称', first.fullName)
  await expect.poll(() => valueOf('交提货地址')).toContain(usual.locations)
  await choose('供应商名称', second.fullName)
  expect(valueOf('交提货地址')).toBe('必填')
  await choose('供应商名称', first.fullName)
  await expect.poll(() => valueOf('交提货地址')).toContain(usual.locations)
  await choose('商务人员', '韩冰')
  await choose('币种', '日元')
  await tap('下一步')
  await tapRow('ABS T20')
  await tap('确定（1）')
  await see('采购金额（日元）')
  await gone('供应商')
  const [price] = fields('采购单价（日元）')
  // The value is set by hand to stop at each stage of typing. A thousands separator with too few
  // digits behind it is only half typed and must not count as an error; nextTick gives Vue time to
  // render before the text is read.
  for (const typed of ['23,', '23,6', '23,600']) {
    price.value = typed
    price.dispatchEvent(new Event('input', { bubbles: true }))
    await nextTick()
    expect(front().textContent).not.toContain('采购单价不是数字！')
  }
  await type('产品数量', '1a')
  await tap('保存')
  await see('第1个产品的数量不是数字！') // also of a draft
  // An empty quantity is allowed in a draft and is posted as 0, while '1a' is refused even there.
  await type('产品数量', '')
  await tap('保存')
  await onTop('Home')
  expect(await sent('POST engineerOrder/save')).toMatchObject({
    type: 1,
    credited: 0,
    businessId: 1202,
    exchangeRate: '0.048',
    purchaseForm: {
      supplierId: first.id,
      takeDeliveryAddress: `上海市上海市浦东新区${usual.locations}`,
      buyerCompanyKey: '',
    },
    items: [{ num: 0, salePrice: '23600', purchasePrice: 23600, supplierId: first.id }],
  })
  // A saved order has the status '0', whereas the submitted one above had '1'.
  expect(server.world.orders[0]).toMatchObject({ supplierId: first.id, statusKey: '0' })
})

test('a half-written order waits for its writer, with its products', async () => {
  write(sale)
  const [customer] = own('customers')
  await choose('客户名称', customer.fullName)
  await choose('卖方公司', '华东材料贸易（香港）有限公司')
  await choose('币种', '欧元')
  await choose('卖方公司', '华东材料贸易（香港）有限公司') // the same one: the currency stays
  await tap('下一步')
  await tapRow('PP T20')
  await tap('确定（1）')
  await type('产品数量', '12')
  // Twelve 公吨 become 12000 千克, which is the number expected when the draft is taken up again.
  await tap('千克')
  closeAllBut('Home') // the phone has died

  // Another user on the same phone must not be offered this draft. The key starts with the user's
  // code, so chen looks elsewhere than lin.
  become('car', { userCode: 'chen' })
  open(...sale)
  await see('陈晓')
  await gone('本页数据上次已缓存！')
  closeAllBut('Home')

  become('engineering', keys)
  // All three lists fail when the draft is opened again. The company can then be shown only by its
  // key, 2000, but the choice itself has to survive.
  for (const list of ['order/getCompany', 'dict/getAll/currency', 'unit/getUnitByCode']) {
    server.nextCall(list, { drop: true })
  }
  open(...sale)
  await see('本页数据上次已缓存！')
  await see(customer.fullName)
  expect([valueOf('卖方公司'), valueOf('币种')]).toEqual(['2000', '欧元']) // lost lists change nothing
  await tap('下一步')
  await tap('确定（1）')
  await expect.poll(() => fields('产品数量')[0]?.value).toBe('12000')
  // The next order begins with the product as it is offered.
  const known = JSON.parse(getLocVal('ProductCheckHistory'))
  expect(known).toMatchObject([{ pMark: 'PP T20', unitName: '公吨', num: '' }])

  // The question is no trap: only its own buttons answer it.
  back()
  await onTop('ChooseProduct')
  back()
  await onTop('AddOrder')
  back()
  await see('是否保存当前页面信息？')
  // The second `back` closes the question and not the order, so neither answer has been given and
  // the window stays.
  back()
  await gone('是否保存当前页面信息？')
  expect(windows().at(-1)).toBe('AddOrder')
  back()
  // Here 确定 keeps the draft and closes the order; 不保存 further down closes it and drops the draft.
  await tap('确定')
  await onTop('Home')
  open(...sale)
  await see('本页数据上次已缓存！')
  back()
  await tap('不保存')
  await onTop('Home')
  open(...sale)
  await see('林静')
  await gone(customer.fullName)
})

test('a draft follows the typing, and holds the last key when the app is left', async () => {
  write(sale)
  await type('付款条款', '月结')
  // The draft is written some time after the typing, hence the poll. The checks after the two
  // events do not wait, because the app may be gone at once and the draft has to be written within
  // the event itself.
  await expect.poll(() => getLocVal(saleDraft)).toContain('月结')
  await type('付款条款', '月结30天')
  document.dispatchEvent(new Event('visibilitychange'))
  expect(getLocVal(saleDraft)).toContain('月结30天')
  await type('付款条款', '月结60天')
  dispatchEvent(new Event('pagehide'))
  expect(getLocVal(saleDraft)).toContain('月结60天')

  await type('付款条款', '现款')
  back()
  await tap('不保存')
  await onTop('Home')
  await new Promise(later => setTimeout(later, 500)) // nothing is written once it has been dropped
  expect(getLocVal(saleDraft)).toBe('')
})

test('an order that was only looked at closes without a question, and leaves no draft', async () => {
  write(sale)
  // The form fills in 林静 by itself. Waiting for it makes sure that this automatic value does not
  // count as a change by the user.
  await see('林静')
  back()
  await onTop('Home')
  open(...sale)
  await see('林静')
  await gone('本页数据上次已缓存！')
})

test('a draft that has waited for longer than until its delivery asks for another day', async () => {
  // The day of delivery lies in the past, so it is dropped while the rest of the head is kept.
  const head = { paymentTermsStr: '月结', deliveryTime: '2020-01-02' }
  write(sale, { [saleDraft]: { head } })
  await see('本页数据上次已缓存！')
  expect([fields('付款条款')[0].value, valueOf('交货时间')]).toEqual(['月结', '点击选择'])
})

test('an order from an opportunity keeps its customer and leaves the draft alone', async () => {
  const goToOrderList = { code: 'chanceId', id: '77', CustomerId: 2002, CustomerName: '宁波金源' }
  // The text 'kept' only marks the place of the ordinary draft. An order begun from a record has a
  // draft of its own, and this one must come through unchanged.
  write(sale, { goToOrderList, [saleDraft]: 'kept' })
  await see('宁波金源')
  // The tap opens nothing, since the customer is given by the opportunity. The next choice is made
  // in the same window and would fail otherwise.
  await tap('客户名称')
  await choose('销售组', '林静')
  expect(await sent('POST member/member/select/all')).toMatchObject({
    busiFlag: false,
    resource: [
      { resId: 2002, resType: '0' },
      { resId: '77', resType: '2' },
    ],
  })
  await see('宁波金源')
  await tap('下一步')
  await tap('确定（0）')
  server.nextCall('engineerOrder/save', { status: 0 })
  await tap('保存')
  await onTop('Home')
  expect(await sent('POST engineerOrder/save')).toMatchObject({
    chanceId: '77',
    salesForm: { customerId: 2002 },
    items: [],
  })
  // The first round keeps its draft and finds 现款 again. The second drops it and finds the field
  // empty.
  for (const [answer, waits] of [
    ['确定', '现款'],
    ['不保存', ''],
  ]) {
    open(...sale)
    await type('付款条款', '现款')
    back()
    await see('是否保存当前页面信息？')
    await tap(answer)
    await onTop('Home')
    open(...sale)
    await see('宁波金源')
    expect(fields('付款条款')[0].value).toBe(waits)
    // This closes the windows without the question that `back` would ask, so the next round begins
    // from Home.
    closeAllBut('Home')
  }
  expect(getLocVal(saleDraft)).toBe('kept')
})

/** Writes an order for one of the customers, up to its products. */
async function writeFor({ fullName }: { fullName: string }) {
  await choose('客户名称', fullName)
  await tap('下一步')
  await tapRow('PP T20')
  await tap('确定（1）')
  await see('产品（1）')
}
/** Saves a new order; this is what becomes of it. */
async function saveSlowly(answer: Parameters<typeof server.nextCall>[1]) {
  // This returns when the request is out, not when it is answered. What follows in a test
  // therefore happens while the order is still being sent, for as long as the delay in `answer`
  // lasts.
  write(sale)
  await writeFor(own('customers')[0])
  server.nextCall('engineerOrder/save', answer)
  await tap('保存')
  await sent('POST engineerOrder/save')
}
/** Goes back to where the order was begun: nobody asks anything. */
function leaveOrder() {
  // The window is checked straight after each `back`, without waiting, so a question asked on the
  // way would fail the test.
  for (const step of ['ChooseProduct', 'AddOrder', 'Home']) {
    back()
    expect(windows().at(-1)).toBe(step)
  }
}

test('whoever goes back while an order is sent sends no second one', async () => {
  // The two seconds leave time to go back and try both buttons that lead forward. Each is refused
  // with the same message, and the success then closes whatever is left of the order.
  await saveSlowly({ delay: 2000 })
  back()
  await tap('确定（1）')
  await see('正在提交中，请稍候！')
  back()
  await onTop('AddOrder')
  await tap('下一步')
  await see('正在提交中，请稍候！')
  await onTop('Home')
  expect(windows()).toEqual(['Home'])
})

test('a record that a notice opens while an order is sent stays open', async () => {
  await saveSlowly({ delay: 300 })
  // The record lies above the order's windows when the answer comes. Those below it close, and it
  // stays above Home.
  openRecord('V', 1)
  await see('保存成功')
  expect(windows()).toEqual(['Home', 'TrialMoldDetail'])
})

test('an order that is saved late leaves the next one alone, and its draft', async () => {
  await saveSlowly({ delay: 3000 })
  leaveOrder()
  open(...sale)
  await type('付款条款', '现款')
  // The first order is still being sent, but its contents must not be offered as the draft of the
  // next one.
  await gone('本页数据上次已缓存！')
  await writeFor(own('customers')[1]) // without waiting for the first one
  await see('保存成功')
  // Four windows are left: Home and the three of the second order. The late success may neither
  // close them nor empty their draft, which is opened again below.
  expect(windows()).toEqual(['Home', 'AddOrder', 'ChooseProduct', 'OrderDetails'])

  closeAllBut('Home')
  open(...sale)
  await see('本页数据上次已缓存！')
  await see(own('customers')[1].fullName)
  expect(fields('付款条款')[0].value).toBe('现款')
})

test('an order whose answer was lost is stored once, also when its draft is taken up later', async () => {
  await saveSlowly({ drop: 'answer' })
  await see('网络不给力，请稍后重试！')
  // The count is taken after the reply was lost, so the order is already in the world. Saving it
  // again from the draft must not add another.
  const stored = server.world.orders.length
  back()
  back()
  back()
  await tap('确定')
  await onTop('Home')
  open(...sale)
  await see('本页数据上次已缓存！')
  await tap('下一步')
  await tap('确定（1）')
  await tap('保存')
  await onTop('Home')
  expect(server.world.orders).toHaveLength(stored)
  expect(getLocVal(saleDraft)).toBe('')
})

test('an order that is lost comes back over the next one, and both are stored', async () => {
  await saveSlowly({ drop: true, delay: 3000 })
  const [first, second] = own('customers')
  leaveOrder()
  open(...sale)
  // This order is complete up to its products before the first one fails, so the windows of both
  // have to exist side by side.
  await writeFor(second)
  // Home, three windows of the second order and three of the first make seven. The failed order
  // lies on top, so the first save sends that one and the second save the order beneath it.
  await expect.poll(windows).toHaveLength(7)
  await tap('保存')
  await expect.poll(windows).toEqual(['Home', 'AddOrder', 'ChooseProduct', 'OrderDetails'])
  await tap('保存')
  await onTop('Home')
  const stored = server.world.orders.slice(0, 2).map(({ customerId }) => customerId)
  // The world lists the newest order first. The second customer's order was saved last and so
  // stands in front.
  expect(stored).toEqual([second.id, first.id])
  open(...sale)
  await see('林静')
  await gone('本页数据上次已缓存！')
})

test('an order and its draft go on while an address of the customer is being stored', async () => {
  write(sale)
  await choose('客户名称', own('customers')[0].fullName)
  await tap('送货地址')
  await tap('新增地址')
  await type('点击填写', '三号仓库')
  // The refusal takes two seconds, long enough to leave the address, take up the order from its
  // draft and save it.
  server.nextCall('deliveryaddr', { status: 1, message: '地址有误', delay: 2000 })
  await tap('保存')
  back()
  back()
  await onTop('AddOrder')
  back()
  await tap('确定')
  await onTop('Home')
  open(...sale)
  await see(own('customers')[0].fullName)
  await tap('下一步')
  await onTop('ChooseProduct')
  await tap('确定（0）')
  await tap('保存')
  await onTop('Home')
  await see('地址有误')
  // By then the order is closed, yet the form of the address comes back with what was typed, so
  // that it can be corrected.
  await onTop('Addaddress')
  expect(fields('地址')[0].value).toBe('三号仓库')
})

test('an order keeps its address while the others are looked at, until that one is gone', async () => {
  write(sale)
  // One address stays the usual one while the other is chosen, changed and deleted, so the
  // customer needs at least two.
  const customer = own('customers').find(one => addressesOf(one).length > 1)!
  const [usual, other] = addressesOf(customer)
  await choose('客户名称', customer.fullName)
  async function look() {
    await tap('送货地址')
    await onTop('AddressList')
    await see(usual.locations)
  }
  async function edit() {
    await look()
    const row = [...front().querySelectorAll('li')].find(({ textContent }) =>
      textContent!.includes(other.locations),
    )!
    // The last button of the row opens the address for editing; a tap on the row itself would
    // choose it.
    row.querySelector<HTMLElement>('button:last-of-type')!.click()
  }
  // Going back without choosing must leave the order with the address it had.
  async function holds({ locations }: typeof usual) {
    await onTop('AddressList')
    back()
    await onTop('AddOrder')
    await expect.poll(() => valueOf('送货地址')).toContain(locations)
  }
  await look()
  await holds(usual)
  await look()
  await tapRow(other.locations)
  await onTop('AddOrder')
  await look()
  await holds(other)
  await edit()
  await type('地址', '港口大道9号')
  await tap('保存')
  await see('港口大道9号')
  // Changing the chosen address does not undo the choice. Only after it is deleted does the order
  // fall back on the usual one.
  await holds(other)
  await edit()
  await tap('删除地址')
  await tap('确定')
  await holds(usual)
})

test('an address stays with its customer when the opportunity passes to another one', async () => {
  start('Home', 'CommonUnopen', {}, 'engineering')
  const [first, second] = own('customers').filter(one => addressesOf(one).length)
  const [address] = addressesOf(first)
  // This hides the helper of the same name further up. Both calls use the opportunity 77, so the
  // second customer meets the draft that was written for the first.
  function writeFor({ id, fullName }: typeof first) {
    const goToOrderList = { code: 'chanceId', id: '77', CustomerId: id, CustomerName: fullName }
    become('engineering', { ...keys, goToOrderList })
    open(...sale)
  }
  writeFor(first)
  await tap('送货地址')
  await tapRow(address.locations)
  await onTop('AddOrder')
  expect(valueOf('送货地址')).toContain(address.locations)

  closeAllBut('Home')
  writeFor(second)
  await see('本页数据上次已缓存！')
  // `callText` makes the text of a call and `evaluate` runs it in the named window. The address
  // belongs to the first customer, so the order of the second one has to ignore it.
  evaluate('AddOrder', callText('setAddress', address)) // from a list that was slow
  // Switching the way of delivery and waiting for the screen gives the order time to have taken
  // over the late address, if it were going to.
  await tap('配送')
  await gone('自提地点')
  expect(valueOf('送货地址')).toBe('必填')
})

test('another supplier of a product has other approvers, which are asked for until they are known', async () => {
  write(sale)
  await choose('客户名称', own('customers')[0].fullName)
  await tap('下一步')
  await tapRow('PP T20')
  await tap('确定（1）')
  await type('产品数量', '1')
  // In the world's data, suppliers whose id leaves 3 when divided by 4 have no approvers, so the
  // field disappears. Those divisible by 4 have some to choose from.
  const none = server.world.suppliers.find(({ id }) => id % 4 === 3)!
  await choose('供应商', none.fullName)
  expect(await sent('POST supplier/list/all/fullname/1/15')).toEqual({ ptype: 0, fullName: '' })
  await gone('CRM利润中心')

  const strict = server.world.suppliers.find(({ id }) => id % 4 === 0)!
  server.nextCall('supplyAuditor/getAuditor', { drop: true })
  await choose('供应商', strict.fullName)
  await see('网络不给力，请稍后重试！')
  // The list of approvers was lost, which must not pass for a supplier without approvers: the
  // order still asks for one.
  await tap('保存并提交')
  await see('请选择第1个产品的CRM利润中心！')
  await tap('供应商')
  await tap('清空')
  await onTop('OrderDetails')
  await tap('保存并提交')
  await see('请选择第1个产品的供应商！')
  await tap('删除产品')
  await see('确定删除该产品吗？')
  await tap('取消')
  await see('产品（1）')
  await tap('删除产品')
  await tap('确定')
  await see('产品（0）')
  await tap('保存并提交')
  await see('请选择产品！')
  back()
  // A product deleted in the details is also no longer ticked in the list, so the count there
  // falls to 0.
  await see('确定（0）')
})

test('whoever approves for all follows the currency, and nobody approves where nobody is offered', async () => {
  write(sale)
  await choose('客户名称', own('customers')[0].fullName)
  await choose('币种', '美元')
  await tap('下一步')
  await tapRow('PP T20')
  await tap('确定（1）')
  // The approver depends on the currency. Each change of it in the head has to replace the former
  // approver: 赵敏 for 美元 and 周建国 for 人民币.
  await expect.poll(() => valueOf('CRM利润中心')).toBe('赵敏')
  back()
  await onTop('ChooseProduct')
  back()
  await choose('币种', '人民币')
  await tap('下一步')
  await tap('确定（1）')
  await expect.poll(() => valueOf('CRM利润中心')).toBe('周建国')
  back()
  await onTop('ChooseProduct')
  back()
  await choose('币种', '日元')
  await tap('下一步')
  // The empty list is a proper answer, unlike a lost one: nobody has to be chosen, and the order
  // can be posted with an empty `auditer`.
  server.nextCall('supplyAuditor/getAuditor', { status: 0, data: [] })
  await tap('确定（1）')
  await sent('POST supplyAuditor/getAuditor', 3)
  await gone('CRM利润中心')
  await type('销售单价（日元）', '')
  await tap('保存')
  expect(await sent('POST engineerOrder/save')).toMatchObject({
    items: [{ auditer: '', salePrice: null }], // no price isn't a price of 0
  })
})

test('whoever submits half an order sees what it lacks', async () => {
  write(sale)
  await choose('客户名称', own('customers')[0].fullName)
  await choose('卖方公司', '华东材料贸易有限公司')
  await tap('下一步')
  await tapRow('PP T20')
  await tapRow('PA66 T20')
  await tap('确定（2）')
  await type('产品数量', '2.12345')
  await tap('保存并提交')
  // The message names the second product, since 2.12345 is above 0, but the quantity of the first
  // is marked as well. The head's fields are marked too, as seen after going back.
  await see('第2个产品的数量必须大于0！')
  expect(marked()).toEqual(['产品数量', '产品数量', 'CRM利润中心'])
  back()
  back()
  await onTop('AddOrder')
  expect(marked()).toEqual(['付款条款', '交货时间', '交货方式', '自提地点', '商务人员'])
})

test('an order that is there already gets further products from its own price list', async () => {
  start('EditOrder', 'CommonUnopen', { EditOrderOpen: 'true', EditOrderId: '5001' }, 'manager')
  // The spy takes the place of the function that EditOrder offers, so the test can read which
  // products ChooseProduct hands over.
  const appendHtml = vi.fn()
  stack[0].offers.set('appendHtml', appendHtml)
  open('ChooseProduct', 'Order/ChooseProduct')
  await tapRow('PP T20')
  // The same product may be ordered twice. The second tap adds it again and does not untick it,
  // and both are handed over, but the history keeps it only once.
  await tapRow('PP T20')
  expect(await sent('POST product/selectProducts')).toMatchObject({ priceListId: '5001' })
  await tap('确定（2）')
  await onTop('EditOrder')
  expect(appendHtml.mock.lastCall![0]).toMatchObject([{ pMark: 'PP T20' }, { pMark: 'PP T20' }])

  open('ChooseProduct', 'Order/ChooseProduct')
  await see('搜索历史')
  expect(JSON.parse(getLocVal('ProductCheckHistory'))).toHaveLength(1)
})

test('a product that was ordered before is taken as it is offered now', async () => {
  // These terms are out of date, down to the unit. None of them may reach the order, which is
  // posted with 8920 and 公吨 as offered now.
  const before = { costPrice: 1, salePrice: 1, unitName: '桶', supplierName: '旧供应商' }
  const ProductCheckHistory = [
    { ...before, productId: 4001, pMark: 'PP T20' },
    { ...before, productId: 1, pMark: 'PP T10' },
  ]
  write(sale, { ProductCheckHistory })
  await choose('客户名称', own('customers')[0].fullName)
  await choose('币种', '人民币')
  await tap('下一步')
  // This one is only in the history. It can no longer be ordered, so it is refused with a message.
  await tap('PP T10')
  await see('PP T10已不在可选的产品中，请另选')
  // The search takes PP T20 out of the visible rows, so the next tap can only mean its entry in
  // the history. Its present terms have to be found nevertheless.
  await type('请输入关键字', 'ABS')
  await tap('搜索')
  await gone('聚丙烯')
  await tap('PP T20')
  await tap('确定（1）')
  await type('产品数量', '1')
  await tap('保存')
  const { id, fullName } = server.world.suppliers[0]
  expect((await sent('POST engineerOrder/save')).items).toMatchObject([
    { costPrice: 8920, salePrice: 8920, unitName: '公吨', supplierId: id, supplierName: fullName },
  ])
})

test('a product that names no units keeps its own', async () => {
  const head = { partnerId: 2002, partnerName: '宁波瑞丰电器塑胶有限公司' }
  // With no units given, the product has nothing to convert to, and the unit it came with has to
  // stay on the screen.
  const lines = [{ productId: 4001, pMark: 'PP T20', unitName: '公吨', units: null }]
  write(sale, { [saleDraft]: { head, lines } })
  await tap('下一步')
  await tap('确定（1）')
  await type('产品数量', '2')
  await see('基本计量单位公吨')
})

/** Begins an order of car material, up to its price list. */
async function orderForCars() {
  const head = { partnerId: 2001, partnerName: '上海恒泰汽车零部件有限公司' }
  // The order starts from a prepared draft. Its `orderBizType` of '1' makes 下一步 lead to the price
  // lists and not straight to the products.
  write(sale, { [saleDraft]: { head, orderBizType: '1' } }, 'car')
  await tap('下一步')
  await onTop('ChoosePriceList')
}
async function goOnFrom(row: number) {
  const lists = () => front().querySelectorAll<HTMLInputElement>('[type=radio]')
  // The rows arrive after the window. Rows count from 0, so row 1 needs at least two of them.
  await expect.poll(() => lists().length).toBeGreaterThan(row)
  lists()[row].click()
  await tap('下一步')
}

test('car material is ordered from a price list, and needs no supplier', async () => {
  await orderForCars()
  await tap('下一步')
  await see('请选择价格表！')
  expect(await sent('POST pricelist/selectPrice')).toEqual({
    priceType: '1',
    pageNum: 1,
    pageSize: 10,
  })
  await goOnFrom(0)
  await tapRow('PP T20')
  back()
  // Going on from another price list drops what was taken from the first, since its prices do not
  // apply here.
  await goOnFrom(1)
  await tapRow('PA66 T20')
  await tap('确定（1）') // nothing is left of the other list
  // The supplier is emptied, and the first complaint is about the quantity. In an order of other
  // material the supplier would be asked for.
  await tap('供应商')
  await tap('清空')
  await onTop('OrderDetails')
  await tap('保存并提交')
  await see('第1个产品的数量必须大于0！')
  expect(marked()).toEqual(['产品数量', '销售单价'])
  await type('产品数量', '1')
  await type('销售单价', '23600')
  await tap('保存并提交')
  await see('请选择卖方公司！') // which its head lacks
  // What the head lacks stops a submission but not a draft, so saving goes through.
  await tap('保存')
  await onTop('Home')
  expect(windows()).toEqual(['Home'])
  expect(await sent('POST engineerOrder/save')).toMatchObject({
    orderBizType: '1',
    priceListId: 5003,
    priceName: '恒泰PC/ABS 合金价格表',
    items: [{ pMark: 'PA66 T20' }],
  })
  expect(server.world.carOrders[0].priceListName).toBe('恒泰PC/ABS 合金价格表')
})

test('an order that is on its way keeps its price list, and what was taken from it', async () => {
  await orderForCars()
  await goOnFrom(0)
  await tapRow('PP T20')
  await tap('确定（1）')
  // The request stays open until `lose` is called and fails then, so the test decides how long the
  // order is on its way.
  const lose = server.holdNextCall('engineerOrder/save', { drop: true })
  await tap('保存')
  await sent('POST engineerOrder/save')
  back()
  back()
  // Another price list would drop the products of the order that is being sent, so the step is
  // refused until the answer is there. After the failure the first list still has its product.
  await goOnFrom(1)
  await see('正在提交中，请稍候！')
  lose()
  await see('网络不给力，请稍后重试！')
  await goOnFrom(0)
  await see('确定（1）')
})

test('whoever gives up an order at its price list is not asked for its draft, which stays', async () => {
  write(sale, { [saleDraft]: { head: { partnerId: 2001 }, orderBizType: '1' } }, 'car')
  await tap('下一步')
  await onTop('ChoosePriceList')
  // Giving up closes the head below as well, without the question that `back` asks there. The
  // draft is neither dropped nor changed.
  await tap('取消')
  expect(windows()).toEqual(['Home'])
  expect(getLocVal(saleDraft)).toContain('2001')
})

test('what is ticked in the product search joins what the order has', async () => {
  write(sale)
  await choose('客户名称', own('customers')[0].fullName)
  await tap('下一步')
  await tapRow('PP T20')
  // The search is opened above the list, which has one product ticked already.
  open('SearchProduct', 'Order/SearchProduct')
  await tap('确认')
  await see('至少选择一个产品！')
  await type('请输入关键字', 'PA66')
  await tap('搜索')
  const boxes = () => front().querySelectorAll<HTMLInputElement>('[type=checkbox]')
  await expect.poll(() => boxes().length).toBeGreaterThan(1)
  expect(await sent('POST product/selectUsedProducts', 2)).toMatchObject({ keyWord: 'PA66' })
  // Two boxes are ticked and the first is unticked again, so one product remains. Together with PP
  // T20 that makes the 2 on the button.
  for (const box of [...boxes()].slice(0, 2)) box.click()
  boxes()[0].click()
  await tap('确认')
  await onTop('ChooseProduct')
  await tap('确定（2）')
  await see('产品（2）')
})
