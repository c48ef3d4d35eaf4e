// Two people at the same record: nobody's work is undone.
import { expect, test } from 'vitest'
import { stack, type Address } from '@/platform/windows'
import { follow } from '@/parts/form/follow'
import { setLocVal } from '@/platform/store'
import {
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
  type Account,
} from './screen'

type Fields = Record<string, unknown>
interface Form {
  address: Address
  account?: Account
  /** The record on the server, or the part of it that others change. */
  record: () => object
  /** What the form is opened with. */
  keys: () => Fields
  /** What a colleague changes while the form is open. */
  theirs: Fields
  /** What the user changes. */
  label: string
  /**
   * The property under which the typed text is stored. For the draft of an order it sits on the
   * order, while record is the first of its items.
   */
  field: string
  /** Where that stands, if not in the record. */
  holder?: () => object
  /** What has to be tapped first. */
  taps?: string[]
}

/**
 * The lookup depends on approvalStatus '4'. A test that gives the record another status has to
 * fetch it first and keep the reference.
 */
const ownersOf = (kind: 'customers' | 'suppliers') =>
  server.world[kind].find(
    ({ ownerId, approvalStatus, pooled }) => ownerId === 1001 && approvalStatus === '4' && !pooled,
  )!
const order = () => server.world.orders.find(({ id }) => id === 52_024)!
const chance = () => server.world.opportunities.find(({ id }) => id === 40_001)!
const address = () => server.world.addresses.find(({ resourceId }) => resourceId === 2001)!
const place = { resourceType: '0', resourceId: 2001, enpId: 82_001 }

/**
 * Records and keys are functions, so nothing is looked up while this table is built. prepare asks
 * for the keys after start, a test for the record when it needs it.
 */
const forms: Record<string, Form> = {
  customer: {
    address: 'Customer/EditCustomer',
    record: () => ownersOf('customers'),
    keys: () => ({ CusID: ownersOf('customers').id }),
    theirs: { intro: '他人所写', city: '他乡' },
    label: '经营范围',
    field: 'scope',
  },
  supplier: {
    address: 'Supplier/EditSupplier',
    record: () => ownersOf('suppliers'),
    keys: () => ({ SupID: ownersOf('suppliers').id }),
    theirs: { intro: '他人所写' },
    label: '经营范围',
    field: 'scope',
  },
  'order’s draft': {
    address: 'Order/EditOrder',
    account: 'engineering',
    // The colleague's 17 goes into the first item, whereas the contested text belongs to the order
    // itself, hence the separate holder below.
    record: () => order().items[0],
    keys: () => ({ orderListID: 52_024 }),
    theirs: { num: 17 },
    label: '付款条款',
    field: 'paymentTermsStr',
    holder: order,
  },
  opportunity: {
    address: 'SalesOpportunity/EditSalesOpportunity',
    record: chance,
    keys: () => ({ opportunityId: 40_001 }),
    theirs: { component: '灯罩' },
    label: '备注',
    field: 'memo',
  },
  'opportunity’s product': {
    address: 'SalesOpportunity/BusinessDetail',
    record: () => chance().items[0],
    keys: () => ({ opportunityId: 40_001, businessdetail: [chance().items[0]] }),
    theirs: { salePrice: 99_000 },
    label: '备注',
    field: 'memo',
    taps: ['编辑'],
  },
  product: {
    address: 'Product/ProductModify',
    record: () => server.world.products.find(({ id }) => id === 4001)!,
    keys: () => ({ modifyProductId: 4001 }),
    theirs: { productPlace: '苏州' },
    label: '色号代码',
    field: 'colorCode',
  },
  contact: {
    address: 'Contact/EidtContact',
    record: () => server.world.contacts.find(({ customerId }) => customerId === 2001)!,
    // Two ids meet here: contactid is that of the contact, id that of the customer 2001 it belongs
    // to.
    keys: () => {
      const { id } = server.world.contacts.find(({ customerId }) => customerId === 2001)!
      return { eidtContactObj: { contactid: id, id: 2001, resourceType: 'Customer' } }
    },
    theirs: { post: '总监' },
    label: '对接部门',
    field: 'contactDept',
  },
  address: {
    address: 'Address/EditAddress',
    record: address,
    keys: () => ({ AddAddressObj: place, addressData: { item: address(), index: 0, ...place } }),
    theirs: { addressCode: '310000,310100,310104' },
    label: '地址',
    field: 'locations',
  },
}

/** What the form is opened with is left in the store, as it reads at that moment. */
function prepare({ account, keys }: Form) {
  start('Home', 'CommonUnopen', {}, account)
  for (const [key, value] of Object.entries(keys())) {
    // The store takes text: 52_024 goes in as '52024', an object as JSON. A stored row is
    // therefore a snapshot that later changes of the record don't reach.
    setLocVal(key, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
}

// The first save stops with a notice and leaves the colleague's text on the server. The second is
// the user's answer to that notice: it overwrites the contested field, while what the colleague
// wrote elsewhere stays.
test.each(Object.entries(forms))(
  '%s: whoever saves second undoes nothing, and is told where both have written',
  async (_, form) => {
    // holder can fall back to record because record is taken out of the form before it in the same
    // pattern.
    const { address, record, holder = record, theirs, label, field, taps = [] } = form
    prepare(form)
    open('form', address)
    for (const button of taps) await tap(button)
    await type(label, '我写的')
    // Both changes come after typing, when the form has long been filled: one in fields the user
    // has left alone, one in the very field just typed.
    Object.assign(record(), theirs)
    Object.assign(holder(), { [field]: '他人写的' })
    await tap('保存')
    await see('您修改的内容已被他人修改，请核对后再保存')
    await see('已被改为他人写的')
    // Without this check, a first save that overwrote the colleague and warned afterwards would
    // pass.
    expect(holder()).toMatchObject({ [field]: '他人写的' })
    await tap('保存')
    await onTop('Home')
    expect(holder()).toMatchObject({ [field]: '我写的' })
    expect(record()).toMatchObject(theirs)
  },
)

test.each([
  ['customer', 'customer/modify'],
  ['supplier', 'supplier/modify'],
  ['order’s draft', 'engineerOrder/update'],
  ['opportunity', 'chance/update'],
  ['opportunity’s product', 'chance/updateChanceItem', '数量', '1.50'],
  ['contact', 'contact/update'],
])(
  '%s: what was saved before its answer got lost is nobody else’s',
  async (name, path, ...field) => {
    const { address, taps = [] } = forms[name]
    // Rows without a label and value of their own leave field empty. The blanks around 我写的 and the
    // last nought of 1.50 may be missing from what the server keeps, and such a difference mustn't
    // count as a colleague's change.
    const [label = forms[name].label, value = ' 我写的 '] = field
    prepare(forms[name])
    open('form', address)
    for (const button of taps) await tap(button)
    await type(label, value)
    // With 'answer' the request is carried out and its reply is lost. The second save then meets
    // the user's own text on the server and has to recognise it, or a notice would keep the form
    // open.
    server.nextCall(path, { drop: 'answer' })
    await tap('保存')
    await see('重试！')
    await tap('保存')
    await onTop('Home')
  },
)

test.each(['opportunity’s product', 'address'])(
  '%s: the form starts from what it is by now, not from the row of the list',
  async name => {
    const { address, record, theirs, label, field, taps = [] } = forms[name]
    prepare(forms[name])
    // This falls between prepare and open, so the row in the store is already out of date. A form
    // filled from it would put old values back or report a conflict.
    Object.assign(record(), theirs)
    open('form', address)
    for (const button of taps) await tap(button)
    await type(label, '我写的')
    await tap('保存')
    await onTop('Home')
    expect(record()).toMatchObject({ ...theirs, [field]: '我写的' })
  },
)

test('what a colleague saves while an order is on its way isn’t undone', async () => {
  prepare(forms['order’s draft'])
  open('EditOrder', 'Order/EditOrder')
  await type('付款条款', '我写的')
  const letGo = server.holdNextCall('engineerOrder/update')
  await tap('保存')
  // Waiting for the PUT matters. A change made earlier might still be noticed by the form before
  // it sends, but here the held request is already under way, so the refusal has to come with its
  // reply.
  await sent('PUT engineerOrder/update')
  Object.assign(order(), { memo: '他人所写', updateTime: Date.now() })
  letGo()
  await see('内容已被他人修改，请在表单中核对后再提交')
  await tap('保存')
  await onTop('Home')
  expect(order()).toMatchObject({ memo: '他人所写', paymentTermsStr: '我写的' })
})

/** As the choice of products hands it to the form. */
function addProduct(num = '3') {
  const { id: productId, name: pName, mark: pMark } = server.world.products[0]
  // Quantity and price go in as text; the checks further down read them back as the numbers 3 and
  // 120.
  const goods = { unitCode: 'U01', unitName: '公吨', costPrice: 100, num, salePrice: '120' }
  // The product has no line id yet. The window on top must already offer this function, so callers
  // wait for 保存并提交 first.
  stack.at(-1)!.offers.get('appendHtml')!([{ productId, pName, pMark, ...goods }] as never)
}

test('a product that was added to an order is there once, though the answer was lost', async () => {
  prepare(forms['order’s draft'])
  open('EditOrder', 'Order/EditOrder')
  await see('保存并提交')
  // Taken before the product is added. The first save stores it although the answer is lost, so a
  // retry that stored it again would give length + 2.
  const { length } = order().items
  addProduct()
  server.nextCall('engineerOrder/update', { drop: 'answer' })
  await tap('保存')
  await see('网络不给力，请稍后重试！')
  await tap('保存')
  await onTop('Home')
  expect(order().items).toHaveLength(length + 1)
})

test('a product that a colleague has removed stays removed, though its approver isn’t offered any more', async () => {
  prepare(forms['order’s draft'])
  open('EditOrder', 'Order/EditOrder')
  await sent('POST supplyAuditor/getAuditor')
  await type('付款条款', '我写的')
  const [removed] = order().items.splice(0, 1)
  // The removed line must have had an approver, otherwise the test would pass without touching its
  // case. Two lines are left after the splice, and the save mustn't bring the third one back.
  expect(removed.auditer).toBeTruthy()
  await tap('保存')
  await onTop('Home')
  expect(order().items).toHaveLength(2)
})

test('what the user has typed is nobody else’s, though its answer was lost', async () => {
  prepare(forms['opportunity’s product'])
  open('form', 'SalesOpportunity/BusinessDetail')
  await tap('编辑')
  // 99000.50 and the number 99000.5 are the same price, so the second save has to find its own
  // work in the stored value.
  await type('销售单价（元）', '99000.50')
  server.nextCall('chance/updateChanceItem', { drop: 'answer' })
  await tap('保存')
  await see('网络不给力，请稍后重试！')
  await tap('保存')
  await onTop('Home')
})

test('a city stays when a colleague has corrected the province around it', async () => {
  prepare(forms.customer)
  const customer = ownersOf('customers')
  // The form opens with 370000 around 苏州, and the colleague then sets 320000. The user has touched
  // neither, so the new code has to arrive without emptying the city, as a new choice of province
  // might.
  Object.assign(customer, { approvalStatus: '1', addressCode: '370000', city: '苏州' })
  open('form', 'Customer/EditCustomer')
  await type('经营范围', '我写的')
  Object.assign(customer, { addressCode: '320000', updateTime: Date.now() })
  await tap('保存')
  await onTop('Home')
  expect(customer).toMatchObject({ addressCode: '320000', city: '苏州', scope: '我写的' })
})

test('a picture that a colleague has added stays when another one is taken away', async () => {
  prepare(forms.product)
  const product = server.world.products.find(({ id }) => id === 4001)!
  const [one, other, added] = ['a.png', 'b.png', 'c.png'].map(
    name => server.world.keepFile(name, 'image/png', new Uint8Array()).path,
  )
  product.imgUrls = [one, other]
  open('form', 'Product/ProductModify')
  await tap('删除图片1')
  await tap('确定')
  await see('删除成功')
  // The lists are merged picture by picture. The user took one out of [one, other], the colleague
  // made it [one, other, added], which leaves [other, added]; sending the form's own list would
  // lose the third.
  product.imgUrls = [one, other, added]
  await tap('保存')
  await onTop('Home')
  expect(product.imgUrls).toEqual([other, added])
})

test('a product that one has removed and another has changed says what has become of it', async () => {
  prepare(forms['order’s draft'])
  open('EditOrder', 'Order/EditOrder')
  await see('保存并提交')
  // The colleague removes the line whose quantity the user then changes. The second save appends
  // it again, so it is looked for at the end of the items.
  const [changed] = order().items.splice(0, 1)
  await type('产品数量', '9')
  await tap('保存')
  await see('您修改的内容已被他人修改，请核对后再保存')
  await see('已被他人删除')
  await tap('保存')
  await onTop('Home')
  expect(order().items.at(-1)).toMatchObject({ productId: changed.productId, num: 9 })

  // Now the roles are swapped: the user takes a line away while a colleague sets its quantity to
  // 17, and the removal isn't carried out in silence.
  open('EditOrder', 'Order/EditOrder')
  await see('保存并提交')
  await tap('删除产品')
  await tap('确定')
  order().items.at(-1)!.num = 17
  await tap('保存')
  await see('已被改为17')
})

test('whoever adds a product while a colleague changes the currency looks at its price once more', async () => {
  prepare(forms['order’s draft'])
  open('EditOrder', 'Order/EditOrder')
  await see('保存并提交')
  addProduct()
  // The price of 120 was entered before the currency changed and may mean another amount now. The
  // first save stops for that; the second counts as confirmation and keeps the colleague's
  // currency.
  Object.assign(order(), { currencyKey: '1', exchangeRate: 1 })
  await tap('保存')
  await see('币种已更改，请核对新增产品的单价后再保存')
  await tap('保存')
  await onTop('Home')
  expect(order()).toMatchObject({ currencyKey: '1' })
})

test('a copied order has what a colleague has changed since it was shown', async () => {
  start('OrderDetail', 'Order/OrderDetail', { orderListID: 52_024 }, 'engineering')
  await tap('更多')
  // The change comes after the page has been shown, so the copy has to be built from a fresh
  // reading. sent hands back the body of the request, where the 17 must appear.
  order().items[0].num = 17
  await tap('复制订单')
  const { items } = await sent('POST engineerOrder/copy')
  expect(items[0].num).toBe(17)
})

test.each([
  ['falls back to', '保存'],
  ['is given up in', '失去项目'],
])('no opportunity %s a stage that it has left meanwhile', async (_, button) => {
  start('SalesOpportunityDetail', 'SalesOpportunity/SalesOpportunityDetail', {
    opportunityId: '40001',
  })
  // Waiting makes sure that the page has read the old stage. The form opened from it must
  // nevertheless start with the stage set on the next line.
  await see('销售阶段：材料认可')
  chance().stageCode = 3
  await tap('销售阶段：材料认可（30%）>')
  await see('试模验证（赢率60%）进行中')
  await tap('选择材料认可')
  // The stage moves once more while the form is open. Either button has to stop at this, and the
  // form then shows 90% instead of the user's choice.
  chance().stageCode = 4
  await tap(button)
  await see('销售阶段已被他人修改，请核对后再保存')
  await see('小批试产（赢率90%）进行中')
  chance().lockStatus = 1
  await tap('保存')
  await see('该销售机会已锁定')
  // The 0 asks that no such request has gone out, neither in the attempt with the outdated stage
  // nor in the one on the locked opportunity.
  await sent('POST chance/getCalculationRate', 0)
})

test('an opportunity that a colleague has locked is seen to be so once its deletion is refused', async () => {
  start('SalesOpportunityDetail', 'SalesOpportunity/SalesOpportunityDetail', {
    opportunityId: '40001',
  })
  await see('销售阶段：')
  chance().lockStatus = 1
  await tap('更多')
  await tap('删除该销售机会')
  await tap('确定')
  await see('锁定的销售机会不能删除')
  // One request opened the page, the second follows the refusal. That one brings the lock, which
  // is why the menu then offers 解锁.
  await sent('POST chance/getChanceDetail/40001', 2)
  await tap('更多')
  await see('解锁')
})

test.each([
  ['customer', { approvalStatus: '1' }, { intro: '他人所写' }],
  ['product', { audited: '2' }, { productPlace: '苏州' }],
])(
  'a %s that a colleague changes while its approver is chosen isn’t submitted as it was before',
  async (name, before, theirs) => {
    prepare(forms[name])
    const record = forms[name].record()
    Object.assign(record, before)
    open('form', forms[name].address)
    await type(forms[name].label, '我写的')
    await tap('保存并提交')
    await tap('沈悦')
    // The change falls between choosing the approver and confirming, so what was checked earlier
    // is no longer current. The status from before must survive, which shows that nothing was
    // submitted.
    Object.assign(record, theirs, { updateTime: Date.now() })
    await tap('确定')
    await see('内容已被他人修改，请在表单中核对后再提交')
    expect(record).toMatchObject({ ...before, ...theirs })
  },
)

test('a product of an order that a colleague has removed says so, and another unit takes its figures along', async () => {
  prepare(forms['order’s draft'])
  open('EditOrder', 'Order/EditOrder')
  await type('产品数量', '18', 0)
  await type('产品数量', '9', 1)
  // Both references are kept here because second is about to leave the order, and its productId is
  // needed at the end.
  const [first, second] = order().items
  Object.assign(first, { unitCode: 'U02', unitName: '千克', num: 25_000, salePrice: 2.72408 })
  order().items.splice(1, 1)
  await tap('保存')
  await see('已被他人删除')
  await see('已被改为25000')
  await tap('保存')
  await onTop('Home')
  const { productId } = second
  expect(order().items).toContainEqual(expect.objectContaining({ productId, num: 9 }))
  // A quantity means nothing without its unit, so the user's 18 brings 公吨 back with it. 2.72408
  // per kilogram is 2.72408 × 1000 = 2724.08 per ton; 18 beside 千克 would shrink the order a
  // thousandfold.
  expect(order().items[0]).toMatchObject({ num: 18, unitName: '公吨', salePrice: 2724.08 })
})

const dangerous = { dangerousStr: '1', dangerType: 'D01' }
test.each([
  ['customer', '客户名称', 'fullName', { approvalStatus: '1' }, { approvalStatus: '4' }],
  ['product', '色号代码', 'dangerousStr', { audited: '2', ...dangerous }, { audited: '1' }],
])(
  'a %s that is approved meanwhile takes no settled change, and says so',
  async (name, label, field, before, approval) => {
    prepare(forms[name])
    const record = forms[name].record() as Fields
    Object.assign(record, before)
    // Read after before has been applied and before the form opens, so this is the value that gets
    // approved: '1' for the product.
    const { [field]: approved } = record
    open('form', forms[name].address)
    await type(label, '新写的')
    // For the product, 否 changes the settled field. The text typed above goes into another one,
    // which the final check leaves aside.
    if (name === 'product') await tap('否')
    Object.assign(record, approval)
    await tap('保存')
    await see('审批已通过，不能再修改的内容已恢复，请核对后再保存')
    await tap('保存')
    await onTop('Home')
    expect(record[field]).toBe(approved)
  },
)

test('what both add to a list or remove from it stays added or removed', () => {
  const read = { lines: [1, 2, 3, 4, 5].map(id => ({ id, num: 1 })) }
  const form = structuredClone(read)
  const now = structuredClone(read)
  now.lines.splice(0, 1) // the first one is gone
  Object.assign(now.lines[0], { num: 2 }) // the second one has another quantity
  now.lines.push({ id: 6, num: 1 })
  form.lines.splice(2, 1) // the third one isn't wanted
  // The id 0 occurs in neither read nor now, so this line counts as new and ends up last.
  const added = { id: 0, num: 7 }
  form.lines.push(added)
  const shape = { lists: ['lines'] }
  expect(follow(form, read, now, shape)).toEqual([])
  const others = [4, 5, 6].map(id => ({ id, num: 1 }))
  expect(form.lines).toEqual([{ id: 2, num: 2 }, ...others, added])

  // One has removed what the other has changed: it is told, and stays.
  const [second, fourth] = structuredClone(now.lines).filter(({ id }) => id === 2 || id === 4)
  // The user has changed 2 and dropped 4; the colleague has dropped 2 and changed 4 to 9. Both
  // clashes are reported and neither line is lost: 4 stays, and 2 follows it.
  const mine = { lines: [{ ...second, num: 9 }] }
  expect(
    follow(mine, { lines: [second, fourth] }, { lines: [{ ...fourth, num: 9 }] }, shape),
  ).toEqual(['contested', 'contested'])
  expect(mine.lines.map(({ id }) => id)).toEqual([4, 2])
})

/** The same product twice, 2 and 5 tons, and what no form shows of each. */
function twoAlike() {
  // Both lines share product, mark and price. The itemProfitCenter tells them apart afterwards,
  // 利润中心2 for id 52_901 and 利润中心5 for 52_902, so a mix-up shows even where the quantities look
  // right.
  const [line] = order().items
  const { id: productId, name: pName, mark: pMark } = server.world.products[0]
  order().items = [2, 5].map((num, i) => ({
    ...line,
    ...{ productId, pName, pMark, num, salePrice: 1 },
    id: 52_901 + i,
    itemProfitCenter: `利润中心${num}`,
  }))
}
const stored = () =>
  order().items.map(({ num, salePrice, itemProfitCenter }) => [num, salePrice, itemProfitCenter])

/** What a colleague saves on another phone, as the form of a draft sends it. */
async function saveElsewhere(items: Fields[]) {
  const { customerId, sellerCompanyKey, updateTime } = order()
  const form = { ...order(), salesForm: { customerId, sellerCompanyKey }, updateTime }
  const colleague = server.world.staff.find(({ account }) => account === 'admin')!
  // JSON.stringify leaves out properties that are undefined, so the lines arrive without an id.
  const reply = await server.api.request('http://server/web/engineerOrder/update', {
    method: 'PUT',
    headers: { 'X-user_session_key': server.openSession(colleague) },
    body: JSON.stringify({ ...form, items: items.map(item => ({ ...item, id: undefined })) }),
  })
  // A refusal would leave the order as it was, and the caller would go on without the change it
  // relies on.
  expect(await reply.json()).toMatchObject({ status: 0 })
}

/**
 * nth counts the .link elements of the front window from 0; after twoAlike and addProduct, 2 is
 * the added line. Waiting for the question to go keeps the next tap clear of the dialog.
 */
async function removeLine(nth: number) {
  await see('删除产品')
  front().querySelectorAll<HTMLElement>('.link')[nth].click()
  await tap('确定')
  await gone('确定删除该产品吗？')
}
/**
 * The order is stored, but the form hears nothing of it and stays open for whatever the caller
 * does next.
 */
async function loseAnswer() {
  server.nextCall('engineerOrder/update', { drop: 'answer' })
  await tap('保存')
  await see('网络不给力，请稍后重试！')
}
const price = '销售单价'

test.each<[string, () => Promise<void>, unknown[]]>([
  [
    'one goes and the other changes',
    async () => {
      // Of 2 and 5 tons the first goes and the other becomes 6. 利润中心5 in the result proves that
      // the second line was kept, not the first with a new quantity.
      await removeLine(0)
      await type('产品数量', '6')
    },
    [[6, 1, '利润中心5']],
  ],
  [
    'the answer is lost, too',
    async () => {
      await removeLine(0)
      await type('产品数量', '6')
      // The server now holds 6, whereas the last answer the form received still told of 2 and 5.
      await loseAnswer()
    },
    [[6, 1, '利润中心5']],
  ],
  [
    'the user goes on after a lost answer',
    async () => {
      await removeLine(0)
      await type('产品数量', '6')
      await loseAnswer()
      await type('产品数量', '7')
      addProduct()
    },
    [
      [7, 1, '利润中心5'],
      [3, 120, undefined],
    ],
  ],
  [
    'a new one that was stored unheard goes again',
    async () => {
      addProduct()
      await loseAnswer()
      // The form never heard that this line was stored. Merely dropping it on the screen would
      // leave it in the order.
      await removeLine(2)
    },
    [
      [2, 1, '利润中心2'],
      [5, 1, '利润中心5'],
    ],
  ],
  [
    'both quantities change',
    async () => {
      // The first line takes on the quantity the second one had, so matching lines by quantity
      // would swap their hidden values.
      await type('产品数量', '5', 0)
      await type('产品数量', '6', 1)
    },
    [
      [5, 1, '利润中心2'],
      [6, 1, '利润中心5'],
    ],
  ],
  [
    'a quantity is missing as the answer is lost',
    async () => {
      await type('产品数量', '', 0)
      await loseAnswer()
      await type('产品数量', '44', 0)
    },
    [
      [44, 1, '利润中心2'],
      [5, 1, '利润中心5'],
    ],
  ],
  [
    'the quantity of a new one is missing then',
    async () => {
      addProduct('')
      await loseAnswer()
      await type('产品数量', '44', 2)
    },
    [
      [2, 1, '利润中心2'],
      [5, 1, '利润中心5'],
      [44, 120, undefined],
    ],
  ],
  [
    'a colleague writes at one of them, and the user goes on with the other',
    async () => {
      await type('产品数量', '7', 0)
      await loseAnswer()
      // The memo touches the other line, and the stored 7 is the user's own, so 8 may replace it
      // without a notice.
      order().items[1].memo = '他人所写'
      await type('产品数量', '8', 0)
    },
    [
      [8, 1, '利润中心2'],
      [5, 1, '利润中心5'],
    ],
  ],
  [
    'a colleague takes the first one away, and the user changes the second',
    async () => {
      await type(price, '8', 1)
      // Without the first line, the second moves up to its place, and the price typed at index 1
      // has to follow it there.
      await saveElsewhere(order().items.slice(1) as unknown as Fields[])
    },
    [[5, 8, '利润中心5']],
  ],
])('two lines of one product stay apart when %s', async (_, act, expected) => {
  prepare(forms['order’s draft'])
  // The lines are replaced before the form opens, so that it reads these two. One save after act
  // must then close the form; a notice would fail the test.
  twoAlike()
  open('EditOrder', 'Order/EditOrder')
  await see('保存并提交')
  await act()
  await tap('保存')
  await onTop('Home')
  expect(stored()).toEqual(expected)
})

test('a product that was added to a purchase and stored unheard goes again', async () => {
  start('Home', 'CommonUnopen', { orderListID: '52042' }, 'engineering')
  const purchase = server.world.orders.find(({ id }) => id === 52_042)!
  purchase.statusKey = '0'
  // Cutting the list to one line lets the 2 below prove that the save with the lost answer was
  // stored.
  purchase.items.length = 1
  open('EditOrder', 'Order/EditOrder')
  await see('保存并提交')
  addProduct()
  await loseAnswer()
  expect(purchase.items).toHaveLength(2)
  await removeLine(1)
  await tap('保存')
  await onTop('Home')
  expect(purchase.items).toHaveLength(1)
})

test('a line that a colleague has taken away comes back once, and its neighbour stays as it was', async () => {
  prepare(forms['order’s draft'])
  twoAlike()
  open('EditOrder', 'Order/EditOrder')
  await type(price, '8')
  await saveElsewhere(order().items.slice(1) as unknown as Fields[])
  await tap('保存')
  await see('已被他人删除')
  await tap('保存')
  await onTop('Home')
  // The line that comes back is appended with the user's price of 8, but without 利润中心2, a value
  // that the form doesn't show.
  expect(stored()).toEqual([
    [5, 1, '利润中心5'],
    [2, 8, undefined],
  ])
})

/** Gives the partner of a form three addresses, the first of which is the usual one. */
function threeAddresses(name: string) {
  // def '1' marks the usual address. The whole list is replaced, so no other address of the
  // partner gets in the way, and the returned objects let a test move the mark later.
  const { id: resourceId, enpId } = forms[name].record() as Record<'id' | 'enpId', number>
  const place = { resourceType: name === 'customer' ? '0' : 'J', resourceId, enpId }
  const addresses = ['甲路1号', '乙路2号', '丙路3号'].map((locations, i) => ({
    ...place,
    ...{ id: 82_901 + i, locations, addressCode: '', def: i ? '0' : '1' },
  }))
  server.world.addresses = addresses
  return addresses
}

test.each([
  ['customer', '收货地址'],
  ['supplier', '交提货地址'],
])(
  'the address that is chosen for a %s is nobody else’s, though another one has become the usual one',
  async (name, label) => {
    prepare(forms[name])
    const addresses = threeAddresses(name)
    open('form', forms[name].address)
    await tap(label)
    // The mark moves while the list is open, before the user chooses: def goes from 1 0 0 to 0 1 0
    // and ends as 0 0 1.
    addresses[0].def = '0'
    addresses[1].def = '1'
    await tap('丙路3号')
    server.nextCall(`${name}/modify`, { drop: 'answer' })
    await tap('保存')
    await see('重试！')
    await tap('保存')
    await onTop('Home')
    expect(addresses.map(({ def }) => def)).toEqual(['0', '0', '1'])
  },
)

test('the address that a colleague has made the usual one since isn’t undone in silence', async () => {
  prepare(forms.customer)
  const addresses = threeAddresses('customer')
  open('form', 'Customer/EditCustomer')
  await tap('收货地址')
  await tap('丙路3号')
  // Here the mark moves after the choice. The user can't have known, so the save names 乙路2号
  // instead of replacing it.
  Object.assign(addresses[0], { def: '0' })
  Object.assign(addresses[1], { def: '1' })
  await tap('保存')
  await see('已被改为乙路2号')
})
