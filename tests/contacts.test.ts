/*
 * Follows contacts and demands from the list through the form to the server and back. openContacts
 * opens the list for a record and an account; the tests then type and tap, compare the request and
 * often look into or alter the server's world, for instance to play a colleague who changed
 * something meanwhile. The last two tables check the rules for addresses and phone numbers on
 * their own.
 */
import { expect, it, test } from 'vitest'
import { isEmail, isPhone } from '@/parts/form/phoneAndEmail'
import { stack } from '@/platform/windows'
import {
  back as goBack,
  found,
  front,
  gone,
  see,
  sent,
  server,
  start,
  tap,
  type,
  type Account,
} from './screen'

const customer = {
  code: 'Customer',
  id: 2001,
  resourceType: 'Customer',
  pageName: 'CustomerDetail',
  enpId: 2001,
  fullName: '上海恒泰汽车零部件有限公司',
}
const openContacts = (context: object = customer, account?: Account) =>
  start('Contact', 'Contact/Contact', { ContactObj: context }, account)
/**
 * Counts the buttons with this label in the front window, which tells what the user is offered.
 */
const keys = (label: string) => front().querySelectorAll(`[aria-label="${label}"]`).length
const tapFirst = async (label: string) =>
  (await found(() => front().querySelector<HTMLElement>(`[aria-label="${label}"]`))).click()
const back = (window: string) => expect.poll(() => stack.at(-1)!.name).toBe(window)

test('a new contact is checked, sent once, and stands in the list', async () => {
  openContacts()
  await see('姓名：李明')
  await tap('新建联系人')
  // A row with a problem is sent off and must be stopped by that message; one without is only
  // typed in. The order counts: the first row leaves the name empty, and each wrong number or
  // address is replaced by a good one afterwards.
  for (const [field, value, problem] of [
    ['请输入职务', '经理', '请输入联系人姓名'],
    ['请输入姓名（必填）', '宋雅', ''],
    ['请输入对接部门', '技术部', ''],
    ['请输入座机号', '021-58x', '请填写正确的座机号'],
    ['请输入座机号', ' \n021-5870\n', ''], // as it comes from elsewhere
    ['请输入手机号', ' 139 1234 5678 ', ''],
    ['请输入邮箱', 'Song.Ya@example', '请输入正确的邮箱'],
    ['请输入邮箱', ' Song.Ya＠example.com ', ''],
  ]) {
    await type(field, value)
    if (!problem) continue
    await tap('完成')
    await see(problem)
  }
  await tap('女')
  server.nextCall('contact/create', { drop: true })
  await tap('完成')
  await see('网络不给力，请稍后重试！')
  // The lost request must not block the form, but the double tap may add just one more, so two are
  // expected in all.
  await tap('完成')
  await tap('完成')
  await back('Contact')
  // Blanks and line breaks around a value are gone, those inside the mobile number stay, and the
  // full-width ＠ has become a plain one. A new contact sends its gender as a number, 2 for 女.
  expect(await sent('POST contact/create', 2)).toEqual({
    srcType: 'Customer',
    srcId: 2001,
    resourceId: 2001,
    resourceType: 'Customer',
    enpId: 2001,
    id: '',
    name: '宋雅',
    contactDept: '技术部',
    post: '经理',
    gender: 2,
    mobile: '139 1234 5678',
    tel: '021-5870',
    email: 'Song.Ya@example.com',
    remark: '',
    deptId: 11,
  })
  await see('姓名：宋雅')
})

// A stored gender may be a code or the word itself. Anything unknown leaves both choices open, and
// saving then asks for one; the update sends the word.
test.each([
  ['1', '男'],
  ['女', '女'],
  ['?', undefined],
])('a contact whose gender is kept as %s opens with %s', async (gender, chosen) => {
  openContacts()
  await see('姓名：李明')
  server.world.contacts[0].gender = gender
  front().querySelector<HTMLElement>('[aria-label=编辑]')!.click()
  await see('编辑联系人')
  await type('请输入姓名（必填）', '李明明')
  expect(front().querySelector('[aria-checked=true]')?.textContent).toBe(chosen)
  await tap('保存')
  if (!chosen) {
    await see('请选择性别')
    await tap('男')
    await tap('保存')
  }
  expect(await sent('PUT contact/update')).toMatchObject({
    id: 20_001,
    resourceId: 2001,
    resourceType: 'Customer',
    name: '李明明',
    gender: chosen ?? '男',
  })
  await back('Contact')
  await see('姓名：李明明')
})

test('somebody known may lack an own department: only what keeps them from being saved is marked', async () => {
  openContacts()
  await see('姓名：李明')
  // A missing department is no obstacle when editing, so only the emptied name may be marked.
  server.world.contacts[0].deptId = ''
  front().querySelector<HTMLElement>('[aria-label=编辑]')!.click()
  await type('请输入姓名（必填）', '')
  await tap('保存')
  await see('请输入联系人姓名')
  const marked = [...front().querySelectorAll('.missing .name')]
  expect(marked.map(name => name.textContent)).toEqual(['*姓名'])
})

test('the list shows what is known of a contact, and nothing that is not', async () => {
  openContacts({ ...customer, id: 2009 })
  const [contact] = server.world.contacts.filter(({ customerId }) => customerId === 2009)
  // Empty fields must leave no line behind, not even their label. The remark keeps its line break.
  const known = { contactDept: '', post: '采购经理', tel: '', mobile: '', email: 'song@qq.com' }
  Object.assign(contact, known, { name: '宋雅', remark: '周一休息\n周二来访' })
  const lines = () => [...front().querySelectorAll('li small')].map(line => line.textContent)
  await expect
    .poll(lines)
    .toEqual([
      expect.stringMatching(/^公司名称：.+/),
      '职务：采购经理',
      '电子邮箱：song@qq.com',
      '备注：周一休息\n周二来访',
    ])
})

test('the owner of a customer corrects the contact that a colleague has entered', async () => {
  start('CustomerDetail', 'Customer/CustomerDetail', { CusID: 2001 })
  const contact = server.world.contacts.find(({ customerId }) => customerId === 2001)!
  // The odd values already stored, such as 无 for a phone number or a blank before the address,
  // must not keep the owner from saving another field.
  Object.assign(contact, { ownerId: 1101, tel: '无', contactDept: '', email: ' Li@Xinyuan.com' })
  await tap('联系人')
  await see('电话：无')
  // One of the ten contacts now belongs to a colleague: the owner of the customer may correct it
  // but not delete it.
  expect([keys('编辑'), keys('删除')]).toEqual([10, 9])
  await tapFirst('编辑')
  await type('请输入职务', '厂长')
  await tap('保存')
  await see('职务：厂长')
  // Correcting a contact does not make it one's own.
  expect(contact).toMatchObject({ post: '厂长', ownerId: 1101 })
})

// The three numbers count the buttons to add, edit and delete.
it.each<[string, object, Account, [number, number, number]]>([
  ['the owner', customer, 'car', [1, 10, 10]],
  ['their leader, who has no say', customer, 'manager', [1, 0, 0]],
  ['an administrator', customer, 'admin', [1, 10, 10]],
  [
    'the owner of an opportunity',
    { ...customer, code: 'Chance', id: 40_001, pageName: 'SalesOpportunityDetail' },
    'car',
    [1, 0, 1],
  ],
  [
    'a visitor of the pool',
    { ...customer, id: 2005, pageName: 'ClienPoolDetail' },
    'car',
    [0, 0, 0],
  ],
])('offers %s what they may change', async (_, context, account, [adds, edits, deletes]) => {
  openContacts(context, account)
  await see('姓名：')
  expect([keys('新建联系人'), keys('编辑'), keys('删除')]).toEqual([adds, edits, deletes])
})

test('a deleted contact leaves the list; without any the list says so and asks for no rows', async () => {
  openContacts({ ...customer, id: 2009 })
  await tap('删除')
  await tap('确定')
  expect(await sent('POST contact/delete')).toMatchObject({ srcType: 'Customer', resourceId: 2009 })
  await see('暂无相关数据')
  await sent('POST contact/queryContactIdList')
})

test.each([
  ['deletes', '删除', '请确认是否删除', '确定', () => {}],
  ['corrects', '编辑', '保存', '保存', goBack],
])(
  'whoever %s a contact that a colleague has deleted finds the list without it',
  async (_, button, shown, last, leave) => {
    openContacts({ ...customer, id: 2009 })
    await tap(button)
    await see(shown)
    // Empties the server's list behind the user's back, while the dialog or form is already open.
    server.world.contacts.length = 0
    await tap(last)
    await see('该联系人不存在')
    // After a failed deletion the user is still in the list; the edit form stays open and has to
    // be left first.
    leave()
    await see('暂无相关数据')
  },
)

test('a contact who leaves an opportunity stays with its customer', async () => {
  openContacts({ ...customer, code: 'Chance', id: 40_001, pageName: 'SalesOpportunityDetail' })
  const contact = server.world.contacts.find(({ chanceIds }) => chanceIds?.includes(40_001))!
  await tap('删除')
  await see('仍保留在客户的联系人中')
  await tap('确定')
  await see('暂无相关数据')
  // Leaving the opportunity undoes the link and keeps the contact itself.
  expect(server.world.contacts).toContain(contact)
})

test('lost links offer another try, refused ones tell why', async () => {
  openContacts()
  // The prepared answers are used in turn: the first load is lost, the retry is refused.
  server.nextCall('member/res_link', { drop: true })
  server.nextCall('member/res_link', { status: 1, message: '您无权查看' })
  await tap('网络不给力，请点击重试!')
  await see('您无权查看')
})

test('a demand belongs to the customer whose list is shown', async () => {
  start('Demands', 'Demands/Demands', {
    gotoDemands: { id: 2001, code: 'Customer', pageName: 'CustomerDetail' },
    cusData: { id: 2001, fullName: customer.fullName, deptId: 11 },
  })
  await see('聚丙烯 PP T20')
  await tap('新建商品需求')
  await type('请输入原料、助剂种类（必填）', '色母')
  await type('请输入质量规格要求（必填）', '耐候')
  await type('请输入日常库存量（必填）', '2吨')
  // A blank counts as missing. 1234567 has seven digits before the point and .50001 five after it.
  // The comma in 1,5 does not separate thousands, while 123,456.1234 fits exactly and is sent
  // without its comma.
  for (const [consumption, problem] of [
    [' ', '请输入用量（吨/月）'],
    ['1234567', '用量请最多输入6位整数，4位小数'],
    ['.50001', '用量请最多输入6位整数，4位小数'],
    ['1,5', '用量请最多输入6位整数，4位小数'],
  ]) {
    await type('请输入用量（吨/月）（必填）', consumption)
    await tap('完成')
    await see(problem)
  }
  await type('请输入用量（吨/月）（必填）', '123,456.1234')
  await tap('完成')
  expect(await sent('POST demand/create')).toEqual({
    custId: 2001,
    material: '色母',
    deptId: 11,
    qualityStandard: '耐候',
    consumption: '123456.1234',
    resourceType: 'Customer',
    srcId: 2001,
    inventoryOfDay: '2吨',
  })
  await back('Demands')
  await see('色母')
  front().querySelector<HTMLElement>('[aria-label=删除]')!.click()
  await tap('确定')
  expect(await sent('DELETE demand/delete')).toMatchObject({
    resourceType: 'Customer',
    srcId: 2001,
  })
  await gone('色母')
})

// 无 passes, as a way to say there is none. Two dots in a row are accepted inside the name but not
// one at its start. The last row is huge so that a pattern that backtracks heavily would show up
// as a hanging test.
test.each([
  ['a@qq.com', true],
  ['li.ming_1-a@sales.example.com', true],
  ['li..ming@example.com', true],
  ['Song.Ya@Xinyuan.com', true],
  [' li@qq.com ', true],
  ['无', true],
  ['.li@example.com', false],
  ['li@a.com', false],
  ['li@example', false],
  ['li@qq,com', false],
  ['li@-a.com', false],
  ['a@b@qq.com', false],
  [`${'a'.repeat(50_000)}@${'a1-'.repeat(50_000)}`, false],
])('tells whether %.30s is an address', (text, valid) => expect(isEmail(text)).toBe(valid))

// Full-width digits and brackets, extensions after 转 or 分机 and two numbers in one field are all
// accepted, and so is blank text. Latin letters and names are not.
test.each([
  ['0512-62881234转801', true],
  ['+49 6142 601-0', true],
  ['(0574) 87654321', true],
  ['（0574）87654321/22', true],
  ['021\\5870', true],
  ['0512-62881234，62881235', true],
  ['０５１２－62881234 分机801', true],
  ['无', true],
  [' ', true],
  ['12a', false],
  ['李明 139', false],
])('tells whether %s is a phone number', (text, valid) => expect(isPhone(text)).toBe(valid))
