/*
 * Follows customers into and out of the shared pool: narrowing, searching, giving back, claiming,
 * allocating and deleting. A test starts the list under an account, picks a customer from the
 * records of the mocked server, acts on the screen and then compares the record, the requests and
 * the rows. Changing a record directly plays the colleague who was faster, since the screen still
 * shows the former state. The detail has to be open before `menu` is called, and the menu stays
 * open for the tap that follows.
 */
import { expect, test } from 'vitest'
import { setLocVal } from '@/platform/store'
import { stack, type Address } from '@/platform/windows'
import type { Customer } from '../server/kept.ts'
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

/**
 * Looks once and doesn't wait, so it belongs inside a poll or after something that has been waited
 * for.
 */
const shows = (text: string) => front().textContent!.includes(text)
const openPool = (account?: Account) =>
  start('ClientPoolList', 'ConsumerPool/ClientPoolList', {}, account)

/** Opens the first customer of the pool. */
async function visit(account: Account = 'manager') {
  openPool(account)
  // The record of the server itself: tests set its `pooled` flag, and read from it what an action
  // has changed.
  const customer = server.world.customers.find(({ pooled }) => pooled)!
  await tap(customer.fullName)
  await see('基础信息')
  return customer
}
async function menu() {
  await tap('更多')
  return [...front().querySelectorAll('[role=menuitem]')].map(entry => entry.textContent!.trim())
}

test('the pool is narrowed, and searched whole but for the pools', async () => {
  openPool('manager')
  // Counts requests for the first page: opening is 1, the customer type 2, the date 3, the pools
  // 4, opening the search 5 and the typed name 6.
  const asked = (times: number) => sent('POST custocean/list/1/15', times)
  const dates = { beginDate: '', endDate: '' }
  const query = { fullName: '', ptype: '0', ownerIdArray: [], ...dates, timeType: '', poolIds: [] }
  expect(await asked(1)).toEqual(query)
  await tap('客户类型')
  await tap('工厂')
  await tap('确定')
  await tap('创建日期')
  await tap('本年')
  await tap('确定')
  // `custTypeArray` is absent until a type is chosen, while `timeType` is sent from the start and
  // merely gets a value.
  const narrowed = { ...query, custTypeArray: [1], timeType: 4 }
  expect(await asked(3)).toEqual(narrowed)
  await tap('筛选')
  await tap('汽车材料公海')
  await tap('确定')
  await asked(4)

  await tap('搜索')
  await type('请在输入框内输入关键词', '查无此名')
  // Submits the form as the enter key does, without a button.
  front().querySelector('form')!.requestSubmit()
  // The whole body is compared: the type and the date chosen above are gone, and just the pools
  // still limit the search.
  expect(await asked(6)).toEqual({ fullName: '查无此名', poolIds: [501] })
  await see('在“所选公海”中没有找到相关数据')
})

test('a customer that is given back stands in the pool at once, and can be taken again', async () => {
  openPool()
  await see('退回次数')
  // Needs a customer of the current user that isn't in the pool yet. The `!` makes the test fail
  // below if the records hold none.
  const customer = server.world.customers.find(
    ({ ownerId, approvalStatus, pooled }) => ownerId === 1001 && approvalStatus === '4' && !pooled,
  )!
  setLocVal('CusID', customer.id)
  open('CustomerDetail', 'Customer/CustomerDetail')
  await see(customer.fullName)
  await menu()
  await tap('退回公海池')
  await tap('价格超过预算')
  await onTop('ClientPoolList')
  await see(customer.fullName)
  expect(customer).toMatchObject({ pooled: true, rejReason: '价格超过预算', rejTotalCount: 1 })

  // Other rows have a claim button too, so the button is taken from the row that bears the name.
  const row = [...front().querySelectorAll('li')].find(one =>
    one.textContent!.includes(customer.fullName),
  )!
  const claim = [...row.querySelectorAll('button')].find(key => key.textContent!.trim() === '领取')!
  server.nextCall('custocean/receive', { drop: 'answer' })
  claim.click()
  await see(`【${customer.fullName}】领取失败，请重试！`)
  claim.click()
  claim.click()
  await see(`【${customer.fullName}】领取成功`)
  // The message holds the name as well, but followed by '】'. The name directly followed by '创建日期'
  // occurs in the row alone.
  await expect.poll(() => shows(`${customer.fullName}创建日期`)).toBe(false)
  // Three clicks made two requests: the failed one, and a single one for the two clicks in a row.
  await sent(`PUT custocean/receive/${customer.id}`, 2)
  expect(customer).toMatchObject({ pooled: false, ownerId: 1001 })
})

test('a customer whom a colleague has claimed by now leaves the list', async () => {
  openPool()
  await see('退回次数')
  const last = [...front().querySelectorAll('li')].at(-1)!
  const customer = server.world.customers.find(one => last.textContent!.includes(one.fullName))!
  // Changed behind the back of the list, whose row still offers the claim.
  customer.pooled = false
  await tap('领取')
  await see('该客户已不在公海')
  await gone(customer.fullName)
})

test('a refused claim leaves the menu; the next one closes the customer', async () => {
  const { id, fullName } = await visit('car')
  expect(await menu()).toEqual(['领取'])
  server.nextCall('custocean/receive', { status: 1, message: '您的客户数已满' })
  await tap('领取')
  await see('您的客户数已满')
  // The menu is still open after a refusal, so the next tap needs no call of `menu`.
  expect(front().querySelector('[role=menu]')).not.toBeNull()
  await tap('领取')
  await onTop('ClientPoolList')
  await gone(fullName)
  // The refused request is the first of the two.
  expect(await sent(`PUT custocean/receive/${id}`, 2)).toEqual({})
})

test('a claim that the server says nothing of is told', async () => {
  const { fullName } = await visit('car')
  await menu()
  // With status 0 the claim counts as done even though there is no message, and the text is made
  // from the customer's name.
  server.nextCall('custocean/receive', { status: 0, message: null })
  await tap('领取')
  await see(`【${fullName}】领取成功`)
})

test('a leader gives the customer to one of their people', async () => {
  const customer = await visit()
  // The whole menu is compared in order; the account 'car' gets the claim alone in the test above.
  expect(await menu()).toEqual(['删除', '领取', '分配'])
  await tap('分配')
  await tap('李芳汽车料华南组')
  await see(`请确认是否将客户[${customer.fullName}]分配给[李芳]`)
  await tap('确认')
  await onTop('ClientPoolList')
  await gone(customer.fullName)
  expect(customer).toMatchObject({ pooled: false, ownerName: '李芳' })
})

// Each action runs to its last confirmation, because the server hears of it only then.
test.each<[string, Account, () => Promise<void>]>([
  ['claims', 'car', () => tap('领取')],
  [
    'allocates',
    'manager',
    async () => {
      await tap('分配')
      await tap('李芳汽车料华南组')
      await tap('确认')
    },
  ],
  [
    'deletes',
    'manager',
    async () => {
      await tap('删除')
      await tap('确定')
    },
  ],
])('whoever %s a customer that somebody else has claimed finds them gone', async (_, who, act) => {
  const customer = await visit(who)
  await menu()
  // Set once the menu is open, so that the detail was loaded while the customer was still in the
  // pool.
  customer.pooled = false
  await act()
  await see('该客户已不在公海')
  await onTop('ClientPoolList')
  await gone(customer.fullName)
})

test('a customer is deleted for good after a question', async () => {
  const { id, fullName } = await visit()
  await menu()
  await tap('删除')
  await see(`确认要删除【${fullName}】吗？删除成功之后，该操作将无法恢复。`)
  await tap('确定')
  await onTop('ClientPoolList')
  await gone(fullName)
  await sent(`DELETE custocean/${id}`)
})

test('what the customer leads to is only read', async () => {
  const { id } = await visit('admin')
  await tap('联系人')
  await see('姓名：')
  // The contacts are fetched by the path with 'noright', and neither they nor the team can be
  // added to from here.
  await sent(`GET member/res_link/targets/noright/Customer/${id}`)
  expect(front().querySelector('[aria-label=新建联系人]')).toBeNull()
  back()
  await tap('团队')
  await see('所有者')
  expect(front().querySelector('[aria-label=添加成员]')).toBeNull()
})

test.each<[string, Partial<Customer>, string]>([
  ['deleted', { delFlag: '1', delFlagName: '该客户已被周建国删除' }, '该客户已被周建国删除'],
  ['taken by somebody else', { pooled: false }, '该客户已不在公海'],
])(
  'a customer that was %s meanwhile says so, the screen stays, and its row goes',
  async (_, change, text) => {
    openPool()
    const customer = server.world.customers.find(({ pooled }) => pooled)!
    await see(customer.fullName)
    // Applied after the list has loaded and before the tap, so the row is out of date and the
    // detail is the first to learn of it.
    Object.assign(customer, change)
    await tap(customer.fullName)
    await see(text)
    // Waiting for this request gives the screen time to go on before the test states that it has
    // stayed open.
    await sent('POST DynamicNote/GetList/10000/1')
    // The detail is still on top but shows no basic information, and below, no menu either.
    expect([stack.at(-1)!.name, shows('基础信息')]).toEqual(['ClientPoolDetail', false])
    expect(front().querySelector('[aria-label=更多]')).toBeNull()
    back()
    await onTop('ClientPoolList')
    await gone(customer.fullName)
  },
)

test.each<[string, Address, string, string]>([
  ['CustomerDetail', 'Customer/CustomerDetail', 'CusID', 'customer/31'],
  ['SupplierDetail', 'Supplier/SupplierDetail', 'SupID', 'supplier/31'],
  ['ClientPoolDetail', 'ConsumerPool/ClientPoolDetail', 'clientID', 'custocean/31'],
])('%s leaves blank what the server does not know', async (name, address, key, path) => {
  start(name, address, { [key]: '31' })
  // Each of these fields is sent as null. Put into a text without a check, it would show as the
  // word 'null'.
  const unknown = [
    'enableName',
    'approvalViewStatusName',
    'statusName',
    'custPool',
    'defAddr',
    'audits',
    'regTime',
    'mdmCode',
  ]
  const data = {
    id: 31,
    fullName: '恒泰',
    ...Object.fromEntries(unknown.map(field => [field, null])),
  }
  server.nextCall(path, { status: 0, data })
  await see('恒泰')
  // The pool detail shows the lock state at once; the other two keep it under a tab.
  if (name !== 'ClientPoolDetail') await tap('详细资料')
  await see('锁定状态')
  expect(front().textContent).not.toMatch(/null|undefined|NaN/)
})

test('a form that has lost the pools says so, and finds them at the next tap', async () => {
  start('AddSupplier', 'Supplier/AddSupplier', {}, 'manager')
  // Two losses are queued: one for the request that the form makes on opening, one for the request
  // of the first tap. The second tap then gets the pools.
  server.nextCall('custpool/list/filteruser', { drop: true })
  server.nextCall('custpool/list/filteruser', { drop: true })
  await sent('POST custpool/list/filteruser')
  await tap('所属公海')
  await see('网络不给力，请稍后重试！')
  await tap('所属公海')
  await tap('工程材料公海')
  await onTop('AddSupplier')
  await see('工程材料公海')
})

test('a single pool is searched by itself, and shows who has left it', async () => {
  start('PoolList', 'ConsumerPool/PoolList', {}, 'manager')
  await tap('工程材料公海')
  expect(await sent('POST custocean/list/1/15')).toEqual({ fullName: '', poolIds: [502] })
  await type('请输入关键字', ' 恒泰 ')
  front().querySelector('form')!.requestSubmit()
  // The spaces around the typed name are cut off before it is sent.
  expect(await sent('POST custocean/list/1/15', 2)).toEqual({ fullName: '恒泰', poolIds: [502] })

  // What is done with a customer from here shows here.
  const { fullName } = server.world.customers.find(
    ({ pooled, poolId, fullName }) => pooled && poolId === 502 && fullName.includes('恒泰'),
  )!
  await tap(fullName)
  await see('基础信息')
  await menu()
  await tap('领取')
  await onTop('ConsumerPoolList')
  await gone(fullName)
})
