/*
 * Drives the screens for opportunities through their labels and buttons, and checks what they
 * show, what they send and what the demo server has stored afterwards. A test starts an account on
 * a window, walks from window to window with the helpers of the screen module, and awaits each
 * request by its path. Objects taken from `server.world` are the server's own records, so a test
 * can prepare a case by changing one and later read the result from the same object. A case must
 * therefore be prepared before the screen loads it, and old values must be copied before a save.
 * Answers set with `nextCall` must likewise be in place before the tap that asks for them.
 */
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { setLocVal } from '@/platform/store'
import { amountOf } from '@/records/money'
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
  tapTwice,
  type,
  windows,
  type Account,
} from './screen'

/**
 * Reads from the window in front, so the same label in a window beneath can't interfere. When
 * several products are listed, `nth` picks the product. A missing field throws, which
 * `expect.poll` takes as a reason to try again, but a plain `expect` fails at once.
 */
const valueOf = (label: string, nth = 0) =>
  front().querySelectorAll<HTMLTextAreaElement>(`[aria-label="${label}"]`)[nth].value
/** The rows that are marked as faulty. */
const marked = () =>
  [...front().querySelectorAll('.missing textarea')].map(field => field.getAttribute('aria-label'))
/** Ticks rows of the list by their place. */
async function tick(...rows: number[]) {
  // A function instead of a fixed list, because a click may render the rows anew. The search field
  // is left out, as it would shift the places by one.
  const boxes = () => front().querySelectorAll<HTMLInputElement>('input:not([type=search])')
  // Waits until the highest place exists: for rows 0 and 2 there must be more than two boxes. The
  // list is loaded from the server, so an immediate click could find nothing.
  await expect.poll(() => boxes().length).toBeGreaterThan(Math.max(...rows))
  for (const row of rows) boxes()[row].click()
}

const carCustomer = { id: 2001, fullName: '上海恒泰汽车零部件有限公司' }
/**
 * An empty `srcId` begins an opportunity that has no customer yet. `keys` stand beside
 * `OpportunityType` in the parameters, which is how a test passes `cusData`.
 */
const create = (account: Account, id: string, keys = {}, srcId: number | '' = '') =>
  start(
    'AddSalesOpportunity',
    'SalesOpportunity/AddSalesOpportunity',
    { OpportunityType: { name: '业务', id, srcId, srcType: 'Customer' }, ...keys },
    account,
  )

/**
 * Leaves a complete car part behind. With 1.5 kg a car and 2000 cars a month it needs 1.5 × 2000 /
 * 1000 = 3 tons, the quantity that later steps expect.
 */
async function describeCarPart() {
  for (const [label, choice] of [
    ['车型', '东江S5 SUV'], // 2000 a month
    ['主机厂', '东江汽车'],
    ['项目类别', '新客户新项目'],
  ]) {
    await tap(label)
    await tap(choice)
    // The choice closes its own window. Without waiting for that, the next label would be looked
    // for in the wrong one.
    await onTop('AddSalesOpportunity')
  }
  await type('零件', '保险杠')
  await type('零件单车重量（KG）', '1.5')
}

test('an opportunity for cars is for the customer it starts from, sold by its first product', async () => {
  // The two sources contradict each other on purpose: `cusData` names customer 2005, `srcId` is
  // 2001. The name seen next and the ids sent at the end show that `srcId` decides.
  create('car', '1', { cusData: { id: 2005, fullName: '另一家' } }, carCustomer.id)
  await see(carCustomer.fullName)
  await tap('下一步')
  await see('请选择车型！')
  await describeCarPart()
  // Surplus decimals are cut, not rounded: 1.23456 becomes 1.2345, where rounding would give
  // 1.2346.
  await type('零件单车重量（KG）', '1.23456')
  await see('零件单车重量最多保留4位小数！')
  await expect.poll(() => valueOf('零件单车重量（KG）')).toBe('1.2345')
  await type('零件单车重量（KG）', '.25')
  // Gives the screen a chance to rewrite the field. Without this tick the check would pass even if
  // `.25` were turned into `0.25` a moment later.
  await nextTick()
  expect(valueOf('零件单车重量（KG）')).toBe('.25')
  // A weight that is too large is refused on the way to the products, yet stays in its field and
  // marks the row, so that it can be corrected.
  await type('零件单车重量（KG）', '1000000.5')
  await tap('下一步')
  await see('零件单车重量输入过大，请重新输入！')
  expect(valueOf('零件单车重量（KG）')).toBe('1000000.5')
  expect(marked()).toEqual(['零件单车重量（KG）'])
  await type('零件单车重量（KG）', '1.5')
  await tap('下一步')

  await see('PP T20')
  expect(await sent('POST pricelist/selectPrice')).toEqual({
    pageSize: 2,
    pageNum: 1,
    enpId: carCustomer.id,
    priceListName: '',
  })
  await tap('确定（0）')
  await see('请选择至少一个产品！')
  // Three are ticked and one is taken out again, which leaves the 2 that the button then counts.
  await tick(0, 1, 2)
  await tap('删除ABS T20')
  await tap('确定')
  await tap('确定（2）')

  await see('产品（2）')
  // The first product starts with its list price and with all the cars need, 3 tons. The second
  // gets a quantity of 0, as the request below shows.
  expect([valueOf('销售单价（元）'), valueOf('数量')]).toEqual(['8900', '3'])
  await type('销售单价（元）', '8899')
  await tap('完成')
  await see('销售单价不能低于成本价格！')
  const price = front().querySelector<HTMLTextAreaElement>('[aria-label="销售单价（元）"]')!
  // The first value loses its fourth decimal. Cutting the second would leave 8900.912, but
  // 8900.125 is expected, the text the field held before. In both cases the caret must stay at 3
  // and not jump to the end, which setting a field's value would otherwise cause.
  for (const typed of ['8900.1256', '8900.9125']) {
    price.value = typed
    price.setSelectionRange(3, 3) // corrected in the middle
    price.dispatchEvent(new Event('input'))
    await see('销售单价最多保留3位小数！')
    await expect.poll(() => [price.value, price.selectionEnd]).toEqual(['8900.125', 3])
  }
  back() // to the products, and forth again: nothing that was typed is lost
  await tap('确定（2）')
  // 8900.125 × 3, so both the corrected price and the quantity have survived the way back.
  await see('26,700.375')
  await type('销售单价（元）', '9,000.5') // as the app itself writes it
  await see('27,001.5')
  expect(valueOf('销售单价（元）')).toBe('9,000.5')
  // The second tap must not create a second opportunity. The amount is 9000.5 × 3 = 27001.5, and
  // the price goes out without the comma that its field shows.
  tapTwice('完成')
  await expect.poll(windows).toEqual([])
  expect(await sent('POST chance/create')).toMatchObject({
    srcId: carCustomer.id,
    enpId: carCustomer.id,
    fullName: carCustomer.fullName,
    serviceTypeCode: '1',
    MonthlyOutput: 2000,
    quantityTemp: 3,
    priceId: 5001,
    purchaseAmount: 27001.5,
    chanceitems: [
      { productName: 'PP T20', salePrice: '9000.5', quantity: 3, saleAmount: '27001.500' },
      { productName: 'PC/ABS T20', quantity: 0, saleAmount: 0 },
    ],
  })
  expect(server.world.opportunities[0]).toMatchObject({
    customerId: carCustomer.id,
    priceId: 5001,
    items: [{ saleAmount: 27001.5 }, { saleAmount: 0 }],
  })
})

// The quantity follows the weight until someone types one, and from then on the typed quantity
// stays, whatever the weight becomes.
test('a corrected car part needs another quantity, unless one has been typed', async () => {
  create('car', '1', { cusData: carCustomer }, carCustomer.id)
  await describeCarPart()
  await tap('下一步')
  await tick(0)
  await tap('确定（1）')
  await expect.poll(() => valueOf('数量')).toBe('3')

  async function correctWeight(weight: string) {
    // Two windows lie above the form. Each must have closed before the next step back, or the
    // weight would be typed into the wrong window.
    for (const step of ['ChooseProduct', 'AddSalesOpportunity']) {
      back()
      await onTop(step)
    }
    await type('零件单车重量（KG）', weight)
    await tap('下一步')
    await see('恒泰聚丙烯 PP价格表')
    // The customer has no other one.
    expect(front().querySelector<HTMLButtonElement>('.price-list')!.disabled).toBe(true)
    await tap('确定（1）')
    await see('产品（1）')
  }
  await correctWeight('2.5')
  // 2.5 × 2000 / 1000 = 5, still calculated because nobody has touched the field.
  expect(valueOf('数量')).toBe('5')
  await type('数量', '4')
  // At 2 kg the cars need exactly the 4 tons that were typed. If the screen recognised a typed
  // quantity merely by its difference from the need, it would now take this one for its own, and
  // the next correction to 1.5 kg would turn it into 3.
  await correctWeight('2')
  expect(valueOf('数量')).toBe('4')
  await correctWeight('1.5')
  expect(valueOf('数量')).toBe('4') // though the cars have needed as much
})

test('the products of a new opportunity go with its customer', async () => {
  create('car', '1')
  await describeCarPart()
  async function chooseFor(customer: string) {
    await tap('客户名称')
    await tap(customer)
    await onTop('AddSalesOpportunity')
    await tap('下一步')
    await see('PP T20')
  }
  await chooseFor(carCustomer.fullName)
  await tick(0)
  await see('确定（1）')
  back()
  // Must belong to the account's own customers and not to the pool, and must differ from the first
  // one, or changing to it would prove nothing.
  const other = server.world.customers.find(
    ({ id, ownerId, pooled }) => ownerId === 1001 && !pooled && id !== carCustomer.id,
  )!
  // Gives that customer a price list before the screen asks for it, since `chooseFor` waits for a
  // product to appear.
  Object.assign(server.world.priceLists[2], { customerName: other.fullName })
  await chooseFor(other.fullName)
  // The product ticked for the first customer is no longer chosen, although the same product name
  // is on view again.
  await see('确定（0）')
  expect(await sent('POST pricelist/selectPrice', 2)).toMatchObject({ enpId: other.id })
})

test('what is asked for first stands first', async () => {
  create('car', '1')
  await tap('下一步')
  await see('请选择车型！')
  await expect.poll(() => front().querySelector('.missing')!.textContent).toContain('车型')
})

// These types ask for no car model and show no cost price. The customer is therefore the first
// thing missing.
test.each(['2', '3'])('an engineering opportunity of type %s takes any product', async id => {
  create('engineering', id)
  await tap('下一步')
  await see('请选择客户名称！')
  await gone('车型')
  const customer = server.world.customers.find(
    ({ ownerId, pooled }) => ownerId === 1002 && !pooled,
  )!
  await tap('客户名称')
  await tap(customer.fullName)
  await onTop('AddSalesOpportunity')
  await tap('下一步')
  await see('PP T20')
  await gone('成本价格')
  await tick(0, 1)
  await tap('确定（2）')
  // Goes to the first product alone, so finishing still fails on the second, whose price is empty.
  await type('销售单价（元）', '0.1')
  await tap('完成')
  await see('请输入销售单价！') // of the second product
  await type('销售单价（元）', '0.2', 1)
  // Plain addition of 0.1 and 0.2 gives 0.30000000000000004. Both the total on the screen and the
  // amount sent must be exactly 0.3.
  await see('0.3')
  // The refusal must leave the window open and the button usable, so that the second tap sends the
  // opportunity again.
  server.nextCall('chance/create', { status: 400, message: '有误', data: [] })
  await tap('完成')
  await see('有误')
  await tap('完成')
  await expect.poll(windows).toEqual([])
  expect(await sent('POST chance/create', 2)).toMatchObject({
    enpId: customer.id,
    priceId: '',
    purchaseAmount: 0.3,
  })
  expect(server.world.opportunities[0]).toMatchObject({ serviceTypeCode: Number(id) })
})

/** Fills in an engineering opportunity up to its price. */
async function priceProduct() {
  create('engineering', '2', {}, 2002)
  await tap('下一步')
  await tick(0)
  await tap('确定（1）')
  await type('销售单价（元）', '12.5')
}

test('whoever goes back while an opportunity is sent can’t send it again', async () => {
  await priceProduct()
  // The answer has to be late enough for all the steps back and forth below, which must meet an
  // opportunity that is still under way.
  server.nextCall('chance/create', { delay: 500 })
  await tap('完成')
  back()
  await tap('确定（1）')
  await see('正在提交中，请稍候！')
  back()
  await tap('下一步')
  await see('正在提交中，请稍候！')
  expect(windows()).toEqual(['AddSalesOpportunity'])
  // The late answer closes the form too, though the user has meanwhile gone back to it.
  await expect.poll(windows).toEqual([])
  await sent('POST chance/create')
})

test('an opportunity that comes back to be sent again leaves the next one alone', async () => {
  await priceProduct()
  // The failure arrives after all three windows have been left and a new form has been opened. The
  // failed opportunity must then return on top with its prices, and sending it must close its own
  // windows but not the new form.
  server.nextCall('chance/create', { delay: 200, status: 1, message: '请稍后再试' })
  await tap('完成')
  for (let i = 0; i < 3; i++) back()
  open('AddSalesOpportunity', 'SalesOpportunity/AddSalesOpportunity')
  await onTop('PriceLines')
  await tap('完成')
  await sent('POST chance/create', 2)
  await expect.poll(windows).toEqual(['AddSalesOpportunity'])
})

// The type is chosen on the customer's window here, and saving leads back there, where the new
// entry must show without the window being opened anew.
test('a customer tells of the opportunity that was begun there', async () => {
  start('CustomerDetail', 'Customer/CustomerDetail', { CusID: '2002' }, 'engineering')
  await tap('更多')
  await tap('新建销售机会')
  await tap('工程（通用料）')
  await tap('下一步')
  await tick(0)
  await tap('确定（1）')
  await type('销售单价（元）', '12.5')
  await tap('完成')
  await onTop('CustomerDetail')
  await see('新建了销售机会 PP T20')
})

test('another price list empties the choice, the same one keeps it', async () => {
  create('car', '1', { cusData: carCustomer }, carCustomer.id)
  // Gives the customer a second list. It has to happen before the products are opened, because
  // that is when the lists are asked for.
  server.world.priceLists[2].customerName = carCustomer.fullName // who has the choice now
  await describeCarPart()
  await tap('下一步')
  await tick(0, 1)
  const choosePriceList = async (row: number) => {
    await tap('恒泰聚丙烯 PP价格表')
    // Going on without a ticked list is refused first, so opening the choice doesn't count as
    // having chosen the list in use.
    await tap('下一步')
    await see('请选择价格表！')
    await tick(row)
    await tap('下一步')
    await onTop('ChooseProduct')
  }
  await choosePriceList(0)
  await see('确定（2）')
  // The products of the new list fail to load. Those of the old list must vanish all the same, or
  // they could be ordered at prices that don't belong to the list now named above them.
  server.nextCall('product/selectProducts', { status: 1, message: '价格表已停用' })
  await choosePriceList(1)
  await see('恒泰PC/ABS 合金价格表')
  await see('价格表已停用')
  await gone('PP T20') // at the other list's price
  expect(await sent('POST product/selectProducts', 2)).toMatchObject({ priceListId: 5003 })
  // Searching again loads the list after the failure, and the two products ticked before must not
  // come back with it.
  await tap('搜索')
  await see('确定（0）')
})

test('a customer without a price list, and a lost one, are told', async () => {
  create('car', '1', { cusData: carCustomer }, carCustomer.id)
  await describeCarPart()
  // The first request is lost and can be repeated by tapping the message. The repeated one
  // succeeds with `data: null`, which means no price list and must not be treated as an error of
  // the network.
  server.nextCall('pricelist/selectPrice', { drop: true })
  await tap('下一步')
  server.nextCall('pricelist/selectPrice', { status: 0, data: null })
  await tap('网络不给力，请点击重试!')
  await see('缺失客户价格表，请联系系统管理员')
  await see('暂无相关数据')
})

/** An open opportunity of the demo with so many products. */
const chanceWith = (count: number, ownerId = 1001) =>
  server.world.opportunities.find(
    ({ ownerId: owner, items, closeFlag, lockStatus, delFlag, stageCode }) =>
      owner === ownerId &&
      items.length === count &&
      !closeFlag &&
      !lockStatus &&
      delFlag !== '1' &&
      stageCode < 5,
  )!
/** Tons a month that its cars need. */
function needOf({ carId, compWeight }: ReturnType<typeof chanceWith>) {
  const car = server.world.carModels.find(({ id }) => id === Number(carId))!
  return (Number(compWeight) * car.monthlyOutput) / 1000
}
/** One with three products, whose price list has been taken up again. */
function pricedChance() {
  const chance = chanceWith(3)
  server.world.priceLists.find(({ id }) => id === chance.priceId)!.useFlagStr = '启用'
  return chance
}
/**
 * The window receives no parameters, so the id has to be in the store before it opens.
 */
const openFor = (id: number, name: string, address: Parameters<typeof open>[1]) => {
  setLocVal('opportunityId', id)
  open(name, address)
}

/** Chooses a product from the second of the two price lists that the customer of an opportunity has. */
async function chooseFromOtherList({ customerId }: ReturnType<typeof chanceWith>) {
  const { fullName } = server.world.customers.find(({ id }) => id === customerId)!
  const lists = server.world.priceLists.filter(({ customerName }) => customerName === fullName)
  await tap('添加商机明细')
  await tap(lists[0].name)
  await expect.poll(() => front().querySelectorAll('li')).toHaveLength(2)
  expect(await sent('POST pricelist/selectPrice')).toMatchObject({ enpId: customerId })
  await tick(1)
  await tap('下一步')
  await see(lists[1].name)
  await tick(0)
  await tap('确定（1）')
  await see('商机明细')
  return lists[1]
}

test('products of another price list take the place of all earlier ones, also of those never seen', async () => {
  start('OrderDetail', 'Order/OrderDetail')
  const chance = chanceWith(12)
  // The ids are copied now because `chance.items` itself changes when the products are replaced.
  const before = chance.items.map(({ id }) => id)
  openFor(chance.id, 'BusinessList', 'SalesOpportunity/BusinessList')
  const { id: priceId, name } = await chooseFromOtherList(chance)
  // The earlier products have to be known in full before they can be replaced. If asking for them
  // fails, nothing may be created, and finishing again must repeat the question.
  server.nextCall('chance/queryItemByChanceId/', { drop: true })
  await tap('完成')
  await see('网络不给力，请稍后重试！')
  await tap('完成')
  await see('原有的12个产品将被删除')
  await tap('取消')
  await sent('POST chance/createChanceItems', 0)
  await tap('完成')
  await tap('确定')
  await onTop('BusinessList')
  expect(await sent('POST chance/createChanceItems')).toMatchObject({
    id: String(chance.id),
    priceId,
    chanceitems: [{ chanceId: String(chance.id), productName: 'PP T20', discount: 1 }],
  })
  const { chanceitems } = await sent('POST chance/deleteChanceItem')
  expect(chanceitems.map(({ id }: { id: number }) => id)).toEqual(before)
  await expect.poll(() => front().querySelectorAll('li')).toHaveLength(1)
  const quantity = needOf(chance)
  expect(chance).toMatchObject({ priceId, items: [{ productName: 'PP T20', quantity }] })
  expect(windows()).toEqual(['OrderDetail', 'BusinessList'])

  // This product comes from the list now in use, so it joins the one already there, and no second
  // deletion may be sent.
  await tap('添加商机明细') // from the new list on
  await see(name)
  await tick(1)
  await tap('确定（1）')
  await tap('完成')
  await expect.poll(() => front().querySelectorAll('li')).toHaveLength(2)
  await sent('POST chance/deleteChanceItem')
})

test('products whose answer was lost don’t go with those of the former price list', async () => {
  start('OrderDetail', 'Order/OrderDetail')
  const chance = chanceWith(12)
  openFor(chance.id, 'BusinessList', 'SalesOpportunity/BusinessList')
  await chooseFromOtherList(chance)
  // The server stores the product but its answer never arrives. New products are stored before the
  // old ones are deleted, hence 12 + 1 = 13 for now.
  server.nextCall('chance/createChanceItems', { drop: 'answer' })
  await tap('完成')
  await tap('确定')
  await see('创建商机明细失败，请重试！')
  await onTop('PriceLines')
  expect(chance.items).toHaveLength(13)
  back()
  await onTop('ChooseProduct')
  await tap('确定（1）')
  await tap('完成')
  await see('原有的12个产品将被删除')
  await tap('确定')
  await onTop('BusinessList')
  // Neither the 12 former products nor the one stored by the lost attempt may remain: the array
  // must match in length, so a duplicate would fail here.
  await expect.poll(() => chance.items).toMatchObject([{ productName: 'PP T20' }])
})

test('products of a price list that a colleague has replaced meanwhile join no others', async () => {
  start('Home', 'CommonUnopen')
  const chance = chanceWith(12)
  openFor(chance.id, 'BusinessList', 'SalesOpportunity/BusinessList')
  await chooseFromOtherList(chance)
  // Changed on the server after the products were chosen. The screen has to compare the price list
  // again just before it stores anything.
  chance.priceId = 9999
  await tap('完成')
  await see('价格表已被他人更换，请返回重新选择产品')
  await sent('POST chance/createChanceItems', 0)
})

// Replacing means storing first and deleting afterwards. Without the right to delete, the products
// of both lists would end up side by side, so it must be refused before anything is stored.
test('whoever may not delete the products of one price list can’t add those of another', async () => {
  start('Home', 'CommonUnopen', {}, 'manager')
  const chance = chanceWith(12)
  openFor(chance.id, 'BusinessList', 'SalesOpportunity/BusinessList')
  await chooseFromOtherList(chance)
  await tap('完成')
  await see('您不能删除原价格表的产品，请沿用原价格表！')
  await sent('POST chance/createChanceItems', 0)
})

test('a product of an opportunity is changed and deleted by those who may', async () => {
  start('Home', 'CommonUnopen')
  const chance = chanceWith(3)
  const [first] = chance.items
  // Kept aside because the record's own cost price changes with the unit further down.
  const { costPrice } = first
  openFor(chance.id, 'BusinessList', 'SalesOpportunity/BusinessList')
  await tap(first.productName)
  await tap('编辑')
  await type('销售单价（元）', '1')
  await tap('保存')
  await see('销售单价必须大于等于成本价格！')
  await type('销售单价（元）', String(costPrice * 2))
  await type('数量', '1,000,000.5')
  await see('数量输入过大，请重新输入！') // as the field is left
  await type('备注', '首批')
  await tap('保存')
  await see('数量输入过大，请重新输入！')
  expect(valueOf('数量')).toBe('1,000,000.5')
  expect(marked()).toEqual(['数量'])
  await type('数量', '0.5')
  // Changing the unit converts the quantity and the prices together: 0.5 tons become 500 kg and
  // the cost price is divided by 1000. The amount stays as it was, twice the cost price × 0.5,
  // which is the cost price itself.
  await tap('千克')
  tapTwice('保存')
  await onTop('BusinessList')
  expect(await sent('POST chance/updateChanceItem')).toMatchObject({
    chanceitems: [
      {
        id: first.id,
        chanceId: String(chance.id),
        discount: 2,
        productUnitCode: 'U02',
        saleAmount: costPrice.toFixed(3),
      },
    ],
  })
  await see('500千克')
  expect(first.costPrice).toBe(costPrice / 1000)
  await tap('删除')
  await tap('确定')
  await expect.poll(() => chance.items).toHaveLength(2)
  await expect.poll(() => front().querySelectorAll('li')).toHaveLength(2)

  // A colleague who only looks on deletes just what they have added.
  start('Home', 'CommonUnopen', {}, 'engineering')
  const strange = chanceWith(3)
  // Makes one of the three products the colleague's own, which accounts for the single delete
  // button expected below.
  strange.items[1].creator = 1002
  server.world.matesOf('Chance', strange.id).push({
    league: 1002,
    level: 1,
    hasDynamicNoteRight: true,
  })
  openFor(strange.id, 'BusinessList', 'SalesOpportunity/BusinessList')
  await see(strange.items[2].productName)
  expect(front().querySelectorAll('[aria-label=删除]')).toHaveLength(1)
  await tap(strange.items[2].productName)
  await tap('编辑')
  await see('您没有该操作的权限') // before anything has been typed
})

test('a copy begins with what the cars need, and another customer has other prices', async () => {
  start('Home', 'CommonUnopen')
  const chance = pricedChance()
  openFor(chance.id, 'CopyChance', 'SalesOpportunity/CopyChance')
  await see('产品（3）')
  const car = server.world.carModels.find(({ id }) => id === Number(chance.carId))!
  await see(`${car.projectCycle}年`)
  const needed = (weight: number, { monthlyOutput } = car) => (weight * monthlyOutput) / 1000
  const quantities = () =>
    [...front().querySelectorAll<HTMLTextAreaElement>('[aria-label=数量]')].map(({ value }) =>
      Number(value),
    )
  // The first product covers the whole need and the others start at 0, so that the need isn't
  // counted three times.
  expect(quantities()).toEqual([needOf(chance), 0, 0])

  // Needs another monthly output, or the quantity would be the same after the change and the check
  // would prove nothing.
  const otherCar = server.world.carModels.find(one => one.monthlyOutput !== car.monthlyOutput)!
  await tap('车型')
  await tap(otherCar.name)
  await onTop('CopyChance')
  await see(otherCar.name)
  expect(quantities()).toEqual([needed(Number(chance.compWeight), otherCar), 0, 0])
  // An empty weight on the way to a new one must not pass for a typed quantity. The need is
  // calculated again as soon as there is a weight.
  await type('零件单车重量（KG）', '')
  await type('零件单车重量（KG）', '2')
  await expect.poll(quantities).toEqual([needed(2, otherCar), 0, 0])
  await type('数量', '7')
  await type('零件单车重量（KG）', '1.5')
  await nextTick()
  expect(quantities()).toEqual([7, 0, 0])
  await tap('添加产品')
  await tick(0)
  await tap('确定（1）')
  await see('产品（4）') // the copy's own price list goes on
  expect(quantities()).toEqual([7, 0, 0, 0])
  // Removes the first product, and its typed 7 with it. The next one moves up and takes over what
  // the cars need at 1.5 kg.
  front().querySelector<HTMLElement>('.link')!.click()
  await tap('确定')
  await expect.poll(quantities).toEqual([needed(1.5, otherCar), 0, 0])

  await tap('客户名称')
  await tap(carCustomer.fullName)
  await see('客户已更换，请重新选择产品')
  await see('产品（0）')
  await tap('保存')
  await see('请至少选择一个产品！')
  await tap('添加产品')
  await see('恒泰聚丙烯 PP价格表')
  await tick(0, 1)
  await tap('确定（2）')
  await see('产品（2）')
  // Goes to the second product, whose 2 tons make 24800. The first keeps the calculated quantity,
  // and the total sent is the sum of both.
  await type('数量', '2', 1)
  await tap('保存')
  await onTop('Home')
  const quantity = needed(1.5, otherCar)
  const copy = await sent('POST chance/create')
  expect(copy).toMatchObject({
    enpId: carCustomer.id,
    enterpId: '', // the server knows the enterprise of the new customer
    priceId: 5001,
    purchaseAmount: amountOf(8900, quantity) + 24800,
    chanceitems: [{ saleAmount: amountOf(8900, quantity).toFixed(3) }, { saleAmount: '24800.000' }],
  })
})

test('a copy sells the product that was sold, wherever it stood', async () => {
  start('Home', 'CommonUnopen')
  const chance = pricedChance()
  const [first, second, third] = chance.items
  // Moves the sold quantity to the second product, before the first is set to 0. The copy must put
  // the second in front with the full need and leave the others in their order.
  second.quantity = first.quantity
  first.quantity = 0
  openFor(chance.id, 'CopyChance', 'SalesOpportunity/CopyChance')
  await see('产品（3）')
  await tap('保存')
  await onTop('Home')
  const { chanceitems } = (await sent('POST chance/create')) as { chanceitems: object[] }
  expect(chanceitems).toMatchObject([
    { productId: second.productId, quantity: needOf(chance) },
    { productId: first.productId, quantity: 0 },
    { productId: third.productId, quantity: 0 },
  ])
})

test('a change keeps what the server sets, and a weight that cannot be is told, not lost', async () => {
  start('Home', 'CommonUnopen')
  const chance = chanceWith(3)
  openFor(chance.id, 'EditSalesOpportunity', 'SalesOpportunity/EditSalesOpportunity')
  await type('零件单车重量（KG）', '2000000')
  await tap('保存')
  await see('零件单车重量输入过大，请重新输入！')
  expect(valueOf('零件单车重量（KG）')).toBe('2000000')
  await type('零件单车重量（KG）', '2')
  await type('零件', '灯罩')
  await tap('保存')
  await onTop('Home')
  const change = await sent('POST chance/updateCarChance')
  // The amount goes out as text with three decimals, and `stage` isn't sent at all, so a change of
  // the part can't reset it.
  expect(change).toMatchObject({ id: chance.id, component: '灯罩', lockStatus: '' })
  expect(change.purchaseAmount).toMatch(/^\d+\.\d{3}$/)
  expect(Object.keys(change)).not.toContain('stage')
  expect(chance.component).toBe('灯罩')
})

test('products are also added on one screen, and searched on one of their own', async () => {
  start('Home', 'CommonUnopen')
  const chance = pricedChance()
  openFor(chance.id, 'AddBusiness', 'SalesOpportunity/AddBusiness')
  await tap('保存')
  await see('请选择至少一个产品！')
  await tap('产品')
  await see('PP T20')
  // Opened on top of the products and sharing their choice: what is confirmed here can be removed
  // there.
  open('SearchProduct', 'SalesOpportunity/SearchProduct')
  await tick(1, 2)
  await tap('确认')
  await onTop('ChooseProduct')
  await tap('删除ABS T20')
  await tap('确定')
  await tap('确定（1）')
  await onTop('AddBusiness')
  await see('PC/ABS T20')
  tapTwice('保存')
  await onTop('Home')
  expect(chance.items.map(({ productName }) => productName).at(-1)).toBe('PC/ABS T20')
  // Three products and one more. The double tap on saving must not store it twice.
  expect(chance.items).toHaveLength(4)
})

test('more car material only stands beside what is sold of it', async () => {
  start('Home', 'CommonUnopen')
  const chance = pricedChance()
  // Copied before the new product is added, so that the quantities already sold can be compared
  // afterwards.
  const sold = chance.items.map(({ quantity }) => quantity)
  openFor(chance.id, 'BusinessList', 'SalesOpportunity/BusinessList')
  await tap('添加商机明细')
  await tick(4)
  await tap('确定（1）')
  await see('总金额（元）：0')
  await tap('完成')
  await onTop('BusinessList')
  expect(chance.items.map(({ quantity }) => quantity)).toEqual([...sold, 0])
})

test('whoever leaves the products once they are stored isn’t asked about them', async () => {
  start('Home', 'CommonUnopen')
  openFor(pricedChance().id, 'BusinessList', 'SalesOpportunity/BusinessList')
  await tap('添加商机明细')
  await tick(4)
  await tap('确定（1）')
  // Something typed is what would normally make leaving worth a question. Once it is stored, going
  // back must lead straight home.
  await type('备注', '先送样')
  await tap('完成')
  await onTop('BusinessList')
  await see('创建成功')
  back()
  await onTop('Home')
})

test('a price list that is out of use sells nothing more', async () => {
  start('Home', 'CommonUnopen')
  // Takes the opportunity without putting its price list back into use, unlike `pricedChance`.
  // Adding and copying must both notice it.
  const chance = chanceWith(3)
  openFor(chance.id, 'BusinessList', 'SalesOpportunity/BusinessList')
  await tap('添加商机明细')
  await see('已停用，请选择其他价格表')
  back()
  openFor(chance.id, 'CopyChance', 'SalesOpportunity/CopyChance')
  await see('已停用，请选择其他价格表')
  await see('产品（0）')
})

test.each([
  ['locked', { lockStatus: 1 }, '该销售机会已锁定'],
  ['lost', { closeFlag: 1 }, '该销售机会已输单'],
  ['won', { stageCode: 5 }, '该销售机会已完成'],
])('an opportunity that is %s stays as it is, with its products', async (_, state, reason) => {
  start('Home', 'CommonUnopen')
  // The state is set after the search, because `chanceWith` passes over such opportunities. The
  // result is still the server's own record.
  const chance = Object.assign(pricedChance(), state)
  openFor(chance.id, 'BusinessList', 'SalesOpportunity/BusinessList')
  await see(chance.items[0].productName)
  await tap('添加商机明细')
  await see(reason)
  await onTop('BusinessList')
  expect(front().querySelectorAll('[aria-label=删除]')).toHaveLength(0)
  await tap(chance.items[0].productName)
  await tap('编辑')
  await see(reason)
  // The refusal leaves the product open for reading, with its button still there.
  await see('编辑')
  back()
  openFor(chance.id, 'EditSalesOpportunity', 'SalesOpportunity/EditSalesOpportunity')
  await see(reason)
  await gone('保存')
})
