/*
 * Fills in and saves the edit form of a customer, and checks what reaches the server, what the
 * user is told and which windows remain. A helper picks a suitable customer, sets its state,
 * stores its id where the form looks for it and opens the form above a plain first window. It
 * returns the server's own object, so a test can change the customer behind the open form and
 * later read the saved values from it. Answers that get lost, delayed or refused are queued before
 * the tap that sends the request. Where the form should close, the tests look for the first window
 * as the only one left.
 */
import { expect, test } from 'vitest'
import { setLocVal } from '@/platform/store'
import { stack } from '@/platform/windows'
import { choose, tapRow } from './orderForm'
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

/** Opens the edit form of one of the salesperson's own customers. */
function edit(changes: object = {}, account: Account = 'car') {
  start('CommonUnopen', 'CommonUnopen', {}, account)
  const owner = server.world.staff.find(one => one.account === 'car')!
  // Pooled, deleted and locked customers are passed over, so that the form opens without one of
  // these states getting in the way.
  const customer = server.world.customers.find(
    one => one.ownerId === owner.id && !one.pooled && one.delFlag !== '1' && one.locked !== '1',
  )!
  // The changes come after the default status, so a test that gives its own approvalStatus
  // replaces the '1'.
  Object.assign(customer, { approvalStatus: '1' }, changes)
  // Has to be set before the form opens, since open is given no id.
  setLocVal('CusID', customer.id)
  open('EditCustomer', 'Customer/EditCustomer')
  return customer
}

test('a change is saved once, with the files of every kind that the customer has', async () => {
  const customer = edit()
  const drawing = server.world.keepFile('plan.dwg', '', new Uint8Array())
  // The drawing goes in front of whatever files the customer has. With none, the text ends in a
  // comma, such as "12,", which is why empty parts are filtered out in the comparison below.
  customer.credentials = `${drawing.id},${customer.credentials ?? ''}`
  await type('经营范围', '改性塑料')
  await tap('保存')
  // The second tap comes while the first save may still be running and must not send another
  // request.
  await tap('保存')
  await see('客户修改成功')
  const body = await sent('PUT customer/modify')
  expect(body).toMatchObject({
    id: customer.id,
    scope: '改性塑料',
    submitType: 0,
    region: customer.region,
    fullName: customer.fullName,
  })
  // Both sides are sorted because the form may send the ids in another order; what matters is that
  // none is lost or added.
  expect(body.credentials.split(',').sort()).toEqual(
    customer.credentials.split(',').filter(Boolean).sort(),
  )
  // The hints that invite a tap on an empty field must not be sent as if they were its value.
  expect(JSON.stringify(body)).not.toContain('点击')
  // The name is unchanged, so the server isn't asked whether it is taken.
  await sent('POST customer/exist', 0)
  await see('该功能即将开放')
})

test('files that the server has not listed stay with the customer', async () => {
  const customer = edit({ credentials: '7,8' })
  // The raw customer is answered with its ids 7 and 8 but no list of files for them. The form
  // can't show these files and still has to send their ids back.
  const unlisted = { status: 0, data: customer }
  server.nextCall(`customer/${customer.id}`, unlisted) // as the form opens
  server.nextCall(`customer/${customer.id}`, unlisted) // and as it is saved
  await tap('保存')
  expect(await sent('PUT customer/modify')).toMatchObject({ credentials: '7,8' })
})

// Each row breaks one field and expects its message, the mark at that field, the form still in
// front and no request. A single blank counts as empty, and 301 characters are one too many. The
// title shows at most nine characters of the value.
test.each([
  ['保存', '客户名称', ' ', '请填写客户名称'],
  ['保存', '客户地址', '', '请填写客户地址'],
  ['保存', '电话', '12a', '请填写正确的座机号'],
  ['保存', '传真号', '1a2', '请输入正确的传真号'],
  ['保存', '简介', '改'.repeat(301), '简介不能超过300个字符，现有301个'],
  ['保存并提交', '电子邮箱', 'song@', '请输入正确的邮箱'],
  ['保存并提交', '客户地址', '', '请填写客户地址'],
])('%s with %s "%.9s": %s', async (button, field, value, message) => {
  edit()
  await type(field, value)
  await tap(button)
  await see(message)
  expect(front().querySelector('.missing')?.textContent).toContain(field)
  expect(stack.at(-1)!.name).toBe('EditCustomer')
  await sent('PUT customer/modify', 0)
})

test('a chosen address and the province of a country stay when they are looked at once more', async () => {
  const customer = edit({ country: 'CN', addressCode: '310000' })
  // An address that isn't the default one, so that a fall back to the default would show in the
  // request.
  const other = server.world.addresses.find(
    ({ resourceId, def }) => resourceId === customer.id && def === '0',
  )!
  // The first round chooses the address, the second opens the list again and leaves it by going
  // back. The choice has to outlive the second visit.
  for (const leave of [() => tapRow(other.locations), back]) {
    await tap('收货地址')
    await see(other.locations)
    await leave()
    await onTop('EditCustomer')
  }
  // The country is already CN. Choosing it again must not clear the province, as the addressCode
  // below confirms.
  await choose('国家', 'CN中国')
  await tap('保存')
  expect(await sent('PUT customer/modify')).toMatchObject({
    addrs: [{ id: other.id }],
    addressCode: '310000',
  })
})

test('what an approved customer lacks and nobody can fill in is no reason to refuse a change', async () => {
  // An empty address is refused for other customers, as the table above shows; here the status is
  // that of an approved one, and the save has to pass.
  const customer = edit({ approvalStatus: '4', locations: '' })
  await type('经营范围', '改性塑料')
  await tap('保存')
  await see('客户修改成功！')
  expect(customer.scope).toBe('改性塑料')
})

test('an approval leaves open what nobody has chosen', async () => {
  // The addressCode holds a name where a code belongs. That counts as not chosen, so the province
  // can still be picked further down.
  const lacking = { country: '', addressCode: '江苏', trade: '', locations: '' }
  const customer = edit({ approvalStatus: '4', resClass: 'R01', ...lacking })
  const { nature } = customer
  for (const [label, choice] of [
    ['国家', 'CN中国'],
    ['行业', 'C02汽车外饰'],
  ]) {
    await tap(label)
    await tap(choice)
    // The form has to be in front again before the next label is tapped, or the tap could land in
    // the list that is just closing.
    await expect.poll(() => stack.at(-1)!.name).toBe('EditCustomer')
  }
  await tap('省')
  await tap('天津市')
  await tap('确定')
  const closed = [...front().querySelectorAll('.readonly .name')].map(name => name.textContent)
  expect(closed).toEqual(expect.arrayContaining(['*客户名称', '客户属性', '企业性质', '付款方式']))
  await tap('保存')
  await see('客户修改成功！')
  // The three values that were open have been filled in, the address stays empty, and the class
  // and nature, which are closed, are as before.
  expect(customer).toMatchObject({
    ...{ country: 'CN', addressCode: '120000', trade: 'C02', locations: '' },
    ...{ resClass: 'R01', nature },
  })
})

test('a name that is taken, and a refused or lost save, leave the form as it was typed', async () => {
  const customer = edit()
  // The other customer shares the pool and isn't deleted, which makes its name count as taken.
  const other = server.world.customers.find(
    one => one !== customer && one.poolId === customer.poolId && one.delFlag !== '1',
  )!
  await type('客户名称', other.fullName)
  await tap('保存并提交')
  await see('客户名称已存在,请重新输入')
  await tap('保存')
  // The question about the name is asked anew at each attempt, once for either button; the first
  // refusal isn't remembered.
  await sent('POST customer/exist', 2)
  await type('客户名称', '新名称有限公司')
  server.nextCall('customer/modify', { drop: true })
  await tap('保存')
  await see('网络不给力，请稍后重试！')
  // The detail in data is what the user gets to see, rather than the general message beside it.
  server.nextCall('customer/modify', {
    status: 400,
    message: '数据有误',
    data: [{ message: '地址过长' }],
  })
  await tap('保存')
  await see('地址过长')
  await tap('保存')
  await see('客户修改成功')
  expect(customer.fullName).toBe('新名称有限公司')
})

// The last tap of each row is the one that sends. Those before it are made while the customer
// still exists: none for 保存, two for 保存并提交.
test.each([
  ['保存', ['保存']],
  ['保存并提交', ['保存并提交', '韩冰', '确定']],
])('a customer that is gone by now closes the form at %s', async (_, taps) => {
  const customer = edit()
  await see('保存并提交')
  for (const text of taps.slice(0, -1)) await tap(text)
  customer.delFlag = '1'
  await tap(taps.at(-1)!)
  await see('该客户已被删除')
  await expect.poll(() => stack.map(({ name }) => name)).toEqual(['CommonUnopen'])
})

test('a customer that may be submitted goes on to the approver, once also after a lost answer', async () => {
  const customer = edit()
  await tap('保存并提交')
  await see('选择审批人')
  await tap('确定')
  // Confirming without a choice gives a message and leaves the list of approvers open.
  await see('请选择审批人')
  await tap('韩冰')
  // With 'answer' the server carries out the request and only its reply gets lost, so the customer
  // is submitted although the user reads of a failure.
  server.nextCall('customer', { drop: 'answer' })
  await tap('确定')
  await see('网络不给力，请稍后重试！')
  await tap('确定') // it has been submitted
  await see('客户修改成功！')
  // The second tap did send the request again, and it has to end as a success rather than as a
  // complaint about the status.
  expect(await sent('PUT customer', 2)).toMatchObject({
    id: customer.id,
    submitType: '1',
    approver: expect.any(Number),
  })
  await gone('选择审批人')
  expect(stack.map(({ name }) => name)).toEqual(['CommonUnopen'])
})

test('a customer who went back to the former approver ends the form, though the answer was lost', async () => {
  const customer = edit({ approvalStatus: '3' })
  // With status '3' and a known approver no list opens: the tap submits at once. The second tap
  // then learns that the customer was already submitted, and the form closes.
  customer.approver = server.world.staff.find(({ name }) => name === '韩冰')!.id
  await see('保存并提交')
  server.nextCall('customer/modify', { drop: 'answer' })
  await tap('保存并提交')
  await see('网络不给力，请稍后重试！')
  await tap('保存并提交')
  await see('该客户已提交审批')
  await expect.poll(() => stack.map(({ name }) => name)).toEqual(['CommonUnopen'])
})

// The two rows take different ways to the server, one with a former approver and one without, and
// both have to notice the approval.
test.each([
  ['3', 1202],
  ['1', undefined],
])(
  'a customer who is approved while the form is open keeps what was typed (status %s)',
  async (approvalStatus, approver) => {
    const customer = edit({ approvalStatus, approver })
    await type('经营范围', '改性塑料')
    // Approved behind the open form. The submit button disappears, the typed scope stays, and a
    // plain save still stores it.
    customer.approvalStatus = '4'
    await tap('保存并提交')
    await see('该客户已审批通过，请直接保存')
    await gone('保存并提交')
    await tap('保存')
    await see('客户修改成功')
    expect(customer.scope).toBe('改性塑料')
  },
)

test('whoever owns a customer by now whom they have refused before chooses another approver', async () => {
  // The former approver of this customer can't simply get it back, unlike in the tests above with
  // status '3': the list has to open, and somebody else is chosen.
  const { id } = edit({ approvalStatus: '3', approver: 1001 })
  await tap('保存并提交')
  await see('选择审批人')
  await tap('韩冰')
  await tap('确定')
  await see('客户修改成功！')
  expect(await sent('PUT customer')).toMatchObject({ id, submitType: '1' })
})

test('nobody is chosen to approve a customer while it is saved without an approver', async () => {
  edit()
  await see('保存并提交')
  // The delay keeps the save under way while the submit button is tapped. That tap must open no
  // list of approvers, which would be left standing after the form has closed.
  server.nextCall('customer/modify', { delay: 200 })
  await tap('保存')
  await sent('PUT customer/modify')
  await tap('保存并提交')
  await see('客户修改成功！')
  await expect.poll(() => stack.map(({ name }) => name)).toEqual(['CommonUnopen'])
})

test('a save that is still under way when the user leaves refreshes the lists below', async () => {
  edit()
  // The list asks for 15 customers a page and the search for 20, so the two can be told apart by
  // their requests. Both lie below the form, and each has loaded once before the save.
  open('CustomerList', 'Customer/CustomerList')
  await sent('POST customer/list/1/15')
  setLocVal('searchObj', JSON.stringify({ pageName: 'SearchCustomer_content', ptype: '0' }))
  open('Search', 'Search/Search')
  await sent('POST customer/list/1/20')
  open('EditCustomer', 'Customer/EditCustomer')
  await type('经营范围', '改性塑料')
  server.nextCall('customer/modify', { delay: 100 })
  await tap('保存')
  // Going back is allowed once the request has left. The answer then arrives 100 ms late, when the
  // form is gone, and both lists still have to load a second time.
  await sent('PUT customer/modify')
  back()
  await see('客户修改成功！')
  await sent('POST customer/list/1/15', 2)
  await sent('POST customer/list/1/20', 2)
})
