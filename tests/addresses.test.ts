/*
 * Drives the address list and its form through the screen helpers. A record the server knows has
 * its addresses sent there, while those of a new record are kept on the phone under AddressArr.
 * Each test starts a window below the list, opens the list over it and checks what the setAddress
 * mock of that window was last told. The mocks are shared and cleared before each test, and the
 * small readers look at whatever window or call is current when they run, so a test has to wait
 * for the right window first.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getLocVal, setLocVal } from '@/platform/store'
import { stack } from '@/platform/windows'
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
  type Account,
} from './screen'

const setAddress = vi.fn()
const initPageData = vi.fn()
beforeEach(() => vi.clearAllMocks())

const atServer = {
  enpId: 82_001,
  resourceType: '0',
  resourceId: 2001,
  FunName: 'setAddress',
  title: '收货地址选择',
}
/** Opens the list from a form that takes the address. */
function openFrom(PageName: string, request: object = atServer, account?: Account) {
  start(PageName, 'CommonUnopen', { AddAddressObj: { PageName, ...request } }, account)
  // The mocks are put in place before the list opens, because the list hands over a default
  // address as soon as it has loaded, without a tap.
  stack[0].offers.set('setAddress', setAddress).set('initPageData', initPageData)
  open('AddressList', 'Address/AddressList')
}
/** Waits until the window stands in front and those above it have left the page. */
async function at(window: string) {
  await onTop(window)
  // A closing window stays in the document for a while after it has left the stack. With two
  // windows on the stack and a third still leaving, this counts three and goes on waiting.
  await expect.poll(() => document.querySelectorAll('[data-window]').length).toBe(stack.length)
}
/**
 * Whitespace and the closing edit label are cut off, so a row reads 二号路, or 二号路默认地址 when it is the
 * default.
 */
const rows = () =>
  [...front().querySelectorAll('li')].map(row => row.textContent!.replace(/\s|编辑\s*$/g, ''))
const edit = (row: number) =>
  front().querySelectorAll<HTMLElement>('li .record > button:last-of-type')[row].click()
/** The address that the form below is to have. */
const told = () => setAddress.mock.lastCall?.slice(0, 1)

/**
 * Needs the list in front, and returns once the form has left and the list shows the new address,
 * so that rows() can be read at once.
 */
async function add(locations: string, isDefault = false) {
  await tap('新增地址')
  await type('点击填写', locations)
  if (isDefault) await tap('默认地址')
  await tap('保存')
  await at('AddressList')
  await see(locations)
}

test('the addresses of a new customer wait on the phone until it is created', async () => {
  openFrom('AddCustomer', { FunName: 'setAddress', title: '收货地址选择' })
  await see('暂无相关数据')
  await add('一号路')
  // A call without arguments tells the form that no address is left, as the deletion test below
  // shows. A new customer's empty list must not make that call.
  expect(setAddress.mock.calls).not.toContainEqual([])
  expect(told()).toEqual([
    { ressList: [{ addressCode: '', locations: '一号路', def: '1' }], ind: 0 },
  ])
  await add('二号路', true)
  await add('三号路', true)
  // New addresses go on top, and the default mark moves: 三号路 took it from 二号路 when it was saved.
  expect(rows()).toEqual(['三号路默认地址', '二号路', '一号路'])
  // Row 2 is 一号路, the oldest. Making it the default takes the mark from 三号路.
  edit(2)
  await tap('默认地址')
  await tap('保存')
  await at('AddressList')
  expect(rows()).toEqual(['三号路', '二号路', '一号路默认地址'])
  await tap('二号路')
  await at('AddCustomer')
  // Picking an address of a new customer also makes it the default. The others get the number 0
  // and the picked one the string '1', and ind is its position from the top.
  expect(told()![0]).toMatchObject({
    ressList: [{ def: 0 }, { def: '1', locations: '二号路' }, { def: 0 }],
    ind: 1,
  })
  expect(JSON.parse(getLocVal('AddressArr'))).toEqual(told()![0])

  open('AddressList', 'Address/AddressList')
  await see('二号路默认地址')
  edit(1)
  await see('编辑收货地址')
  await tap('删除地址')
  await tap('确定')
  await see('删除成功！')
  await at('AddressList')
  await gone('二号路')
  // The deleted 二号路 was the default, so the mark passes to the topmost address that is left.
  expect(rows()).toEqual(['三号路默认地址', '一号路'])
  expect(server.received).toEqual([])
})

test('the form below always holds the default address of the server, and the one that is picked', async () => {
  openFrom('EditCustomer')
  await see('默认地址')
  // Nothing has been tapped yet: loading the list is enough for the form to get the default
  // address.
  expect(told()).toEqual([
    expect.objectContaining({ resourceId: 2001, def: '1', cityName: '上海市' }),
  ])
  await add('港口大道9号', true)
  expect(rows().filter(row => row.endsWith('默认地址'))).toEqual(['港口大道9号默认地址'])
  edit(0)
  await tap('默认地址')
  await tap('保存')
  expect(await sent('PUT deliveryaddr')).toEqual({
    id: expect.any(Number),
    resourceId: 2001,
    resourceType: '0',
    addressCode: '',
    locations: '港口大道9号',
    def: '0',
  })
  // Addresses remain but none is the default now, which the form hears as null, unlike the call
  // without arguments for an empty list.
  await expect.poll(told).toEqual([null])
  await at('AddressList')
  await tap('港口大道9号')
  await at('EditCustomer')
  expect(told()).toEqual([expect.objectContaining({ locations: '港口大道9号' })])
})

test('a customer with addresses has a default one, whatever is deleted, and an only one is it', async () => {
  openFrom('EditCustomer')
  async function remove() {
    edit(0)
    await tap('删除地址')
    await tap('确定')
    await at('AddressList')
  }
  // Every address of the customer has to be on the page before the rows are read, since rows()
  // does not wait.
  for (const left of server.world.addresses.filter(({ resourceId }) => resourceId === 2001)) {
    await see(left.locations)
  }
  expect(rows()[0]).toMatch(/默认地址$/)
  await remove()
  // The first row held the default and is gone. Of the two rows left, the upper one becomes the
  // default.
  await expect.poll(() => rows().map(row => row.endsWith('默认地址'))).toEqual([true, false])
  await remove()
  await expect.poll(told).toEqual([expect.objectContaining({ def: '1' })])
  await remove()
  // An empty array means a last call without arguments. Without any call, told() would be
  // undefined.
  await expect.poll(told).toEqual([])
  await add('港口大道9号')
  expect(rows()).toEqual(['港口大道9号默认地址'])
})

test('the addresses of a new record stay its own while the app is open twice', async () => {
  openFrom('AddSupplier', { FunName: 'setAddress' })
  await add('一号路')
  const others = JSON.stringify({ ressList: [{ addressCode: '', locations: '别处', def: '0' }] })
  // Plays the second open app, which overwrites the shared storage key. This happens before the
  // form opens, before the save and before the pick, and the list must keep its own two addresses
  // each time.
  setLocVal('AddressArr', others)
  await tap('新增地址')
  await type('点击填写', '二号路')
  setLocVal('AddressArr', others)
  await tap('保存')
  await at('AddressList')
  expect(rows()).toEqual(['二号路', '一号路默认地址'])
  setLocVal('AddressArr', others)
  await tap('二号路')
  await at('AddSupplier')
  expect(told()![0].ressList).toMatchObject([{ locations: '二号路' }, { locations: '一号路' }])
})

test('a picked address stays picked when the list has been loading', async () => {
  openFrom('AddOrder')
  await see('二号仓库')
  // The second answer is held back so that the tap falls between request and answer. Waiting for
  // the second request below makes sure that the loading has begun.
  server.nextCall('deliveryaddr/list', { delay: 100 })
  stack.at(-1)!.offers.get('getData')!()
  await sent('POST deliveryaddr/list/0/2001/1/1000', 2)
  front().querySelectorAll<HTMLElement>('li .record > :first-child')[1].click()
  await at('AddOrder')
  // The late answer brings the default address again, which must not replace the picked one in the
  // form.
  expect(told()).toEqual([
    expect.objectContaining({ locations: expect.stringContaining('二号仓库') }),
  ])
})

test('the detail of a customer takes no address and is refreshed on every way back', async () => {
  openFrom('CustomerDetail', { ...atServer, title: '编辑收货地址' })
  await see('默认地址')
  front().querySelector<HTMLElement>('li .record > :first-child')!.click()
  // In this window the record starts with something other than a button, so the tap above picks
  // nothing.
  expect(front().querySelector('li .record > button:first-child')).toBeNull()
  back()
  await expect.poll(() => initPageData).toHaveBeenCalledWith(true)
})

test('what was typed outlives a lost and a refused save, and is saved once, whatever enterprise id the customer has', async () => {
  openFrom('EditCustomer', { ...atServer, enpId: '' })
  await tap('新增地址')
  await tap('保存')
  await see('请填写具体地址')
  await type('点击填写', '滨海路1号')
  await tap('省份、市、区')
  await see('东城区')
  await tap('确定')
  server.nextCall('deliveryaddr', { drop: true })
  await tap('保存')
  await see('网络不给力，请稍后重试！')
  server.nextCall('deliveryaddr', { status: 1, message: '地址太多' })
  await tap('保存')
  await see('地址太多')
  // Two taps in a row are to make one save. The POST awaited below is the third, after the lost
  // and the refused one.
  await tap('保存')
  await tap('保存')
  await at('AddressList')
  expect(await sent('POST deliveryaddr', 3)).toEqual({
    resourceId: 2001,
    resourceType: '0',
    addressCode: '110000,110100,110101',
    locations: '滨海路1号',
    def: '0',
  })
  expect(getLocVal('AddressArr')).toBe('')
})

test('only a new address is held back for want of a street', async () => {
  openFrom('EditCustomer')
  await see('默认地址')
  edit(0)
  // An emptied street is sent for an existing address, whereas the test above sees a new one
  // stopped with 请填写具体地址.
  await type('点击填写', '')
  await tap('保存')
  expect(await sent('PUT deliveryaddr')).toMatchObject({ locations: '' })
})

test('a colleague outside the team sees the addresses and changes none', async () => {
  openFrom('EditCustomer', { ...atServer, resourceId: 2008 }, 'engineering')
  await see('默认地址')
  edit(0)
  await tap('删除地址')
  await tap('确定')
  await see('只有团队成员可以修改地址')
})
