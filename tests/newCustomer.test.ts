/*
 * These tests walk through creating a customer in three windows, AddCustomer, Upload and
 * AddDemand, and check the single record that is posted at the end. `describe` fills the first
 * window and `demand` the last; between them a test taps 下一步, which has the name checked first.
 * What is typed has to outlive going back, refusals and lost connections until the customer is
 * stored. Several tests let an answer arrive after its windows were left, and check that newer
 * windows are not disturbed.
 */
import { expect, test, vi } from 'vitest'
import { setLocVal } from '@/platform/store'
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
  windows,
} from './screen'

vi.mock('@/platform/camera', () => import('./pictures'))
vi.mock('@/platform/transfers', () => import('./pictures'))

/**
 * The keys are the labels of the fields. The name starts with a blank on purpose: the check for an
 * existing name is expected to send it without one.
 */
const texts = {
  客户名称: ' 苏州新源塑业有限公司',
  客户地址:
    '江苏省苏州市苏州工业园区星湖街328号创意产业园二期十二号楼三层东侧三零六室，货车由星湖街北门进出',
  对接部门: '采购部',
  联系人: '宋雅',
  电话: '0512-6288',
  网址: 'www.example.com',
  经营范围: '注塑件',
  注册资金: '500万元',
  建筑面积: '3000',
  员工人数: '120',
  简介: '家电外壳',
  采购模式: '招标',
  业务覆盖地区: '华东',
  交货方式: '送货',
}
/**
 * The first value is as long as a machine count may be, with six digits before the point and four
 * after it.
 */
const factoryTexts = {
  塑机台数: '123456.1234',
  '挤出机台数（单螺杆）': '4',
  '挤出机台数（双螺杆）': '2',
  产品种类: '外壳',
  用途: '注塑',
  淡旺季分布: '平稳',
  内外销比例: '7:3',
  下游发展趋势: '平稳',
}

/** Fills the first step. */
async function describe(custType: string) {
  start('CustomerList', 'Customer/CustomerList')
  for (const label of ['新建客户', '手工输入', custType]) await tap(label)
  // For a trader the condition is false, and spreading false adds nothing, so the machine fields
  // are left out.
  for (const [label, text] of Object.entries({
    ...texts,
    ...(custType === '工厂' && factoryTexts),
  }))
    await type(label, text)
  // Each choice is made in a picker above the form, so the loop waits until the form is back in
  // front before it taps the next label.
  for (const [label, choice] of [
    ['所属区域', '华东'],
    ['企业性质', 'N02民营企业'],
    ['付款方式', 'P03月结30天'],
    ['成立时间', '确定'],
  ]) {
    await tap(label)
    await tap(choice)
    await onTop('AddCustomer')
  }
}

/**
 * The fields are found by their placeholders. Only the consumption varies, which lets a test tell
 * one demand from another.
 */
async function demand(consumption: string) {
  await type('请输入原料、助剂种类（必填）', 'ABS')
  await type('请输入质量规格要求（必填）', '阻燃')
  await type('请输入用量（吨/月）（必填）', consumption)
  await type('请输入日常库存量（必填）', '2吨')
}

test('a factory is created step by step; whatever goes wrong, what was typed stays', async () => {
  await describe('工厂')
  // The blank inside the name does not make it a new one; the check still reports it as taken.
  await type('客户名称', '上海恒泰 汽车零部件有限公司')
  await tap('下一步')
  await see('客户名称已存在,请重新输入')
  await type('客户名称', texts.客户名称)
  server.nextCall('customer/exist', { drop: true })
  await tap('下一步')
  await see('网络不给力，请稍后重试！')
  // Two quick taps must lead to one check and one next window. The third check is this one, after
  // the taken name and the lost request.
  await tap('下一步')
  await tap('下一步')
  await see('上传客户资质')
  expect(await sent('POST customer/exist', 3)).toEqual({
    fullName: '苏州新源塑业有限公司',
    poolId: 501,
  })

  // The picture from the album is refused for its format, so two from the camera remain. Deleting
  // the second leaves one.
  for (const source of ['相机', '相册', '相机']) {
    await tap('点击拍照')
    await tap(source)
    if (source === '相册') await see('请选择格式为png、jpg、jpeg的图片！')
  }
  await tap('删除图片2')
  await tap('确定')
  await gone('确定删除该图片吗')
  await expect.poll(() => front().querySelectorAll('img')).toHaveLength(1)
  await tap('下一步')

  await demand('30')
  // An added demand that is still empty blocks saving until it is filled in or removed.
  await tap('新增商品需求')
  await tap('保存')
  await see('请输入原料、助剂种类')
  await tap('删除商品需求')
  // The message inside `data` is the one that the user sees, not the general one beside the
  // status.
  server.nextCall('customer', {
    status: 400,
    message: '提交的数据有误',
    data: [{ message: '客户名称已存在' }],
  })
  await tap('保存')
  await see('客户名称已存在')
  // The windows are left one by one to correct the name. The demand is not typed again before the
  // next save, so it has to be kept meanwhile.
  for (const step of ['Upload', 'AddCustomer']) {
    back()
    await onTop(step)
  }
  await type('客户名称', '苏州新源塑业有限公司二厂')
  await tap('下一步')
  await see('上传客户资质')
  await tap('下一步')
  await see('商品需求')
  server.nextCall('customer', { drop: true })
  await tap('保存')
  await see('网络不给力，请稍后重试！')
  await tap('保存')
  await tap('保存')
  await onTop('CustomerList')
  await see('苏州新源塑业有限公司二厂')

  // The first post was refused and the second was lost; the third is stored, and the double tap
  // adds no other.
  const body = await sent('POST customer', 3)
  expect(body).toMatchObject({
    custType: '1',
    fullName: '苏州新源塑业有限公司二厂',
    region: '1',
    nature: 'N02',
    payMode: 'P03',
    deptId: 11,
    poolId: 501,
    injeMachNum: '123456.1234',
    submitType: 0,
    contact: { enpId: '', name: '宋雅', tel: '0512-6288', email: '' },
    demands: [
      {
        material: 'ABS',
        deptId: 11,
        qualityStandard: '阻燃',
        consumption: '30',
        inventoryOfDay: '2吨',
      },
    ],
  })
  expect(body.credentials).toMatch(/^\d+$/)
  expect(body.regTime).toMatch(/^\d{4}-\d\d-\d\d$/)
  expect(windows()).toEqual(['CustomerList'])
})

test('a trader needs no machines, and goes to the chosen approver', async () => {
  await describe('贸易商')
  expect(front().textContent).not.toContain('塑机台数')
  await tap('下一步')
  await see('上传客户资质')
  await tap('下一步')
  await demand('30')
  await tap('保存并提交')
  await see('沈悦')
  await tap('确定')
  await see('请选择审批人')
  // The second approver is ticked before the search narrows the list. The choice has to outlast
  // the search, since 1202 is what gets posted.
  front().querySelectorAll<HTMLElement>('[type=radio]')[1].click()
  await type('按商务人员名称、电话号码、邮箱搜索', '沈悦')
  await tap('搜索')
  await gone('韩冰')
  server.nextCall('customer', { status: 1, message: '审批人休假中' })
  await tap('确定')
  await see('审批人休假中')
  await tap('确定')
  await tap('确定')
  await onTop('CustomerList')
  expect(await sent('POST customer', 2)).toMatchObject({
    custType: '0',
    submitType: '1',
    approver: 1202,
    credentials: '',
    demands: [{ consumption: '30' }],
  })
  expect(windows()).toEqual(['CustomerList'])
})

test('the first thing that is missing or wrong is told', async () => {
  await describe('工厂')
  // The rows build on each other: a value stays until a later row replaces it, and rows without a
  // problem only prepare the next. The '1.' stays hidden behind the seven digits of 塑机台数 until
  // those are corrected. The later rows correct nothing, so they also show the order of the
  // checks: the address comes before the use, and the use before the extruders.
  for (const [label, text, problem] of [
    ['电子邮箱', 'song@xinyuan', '请输入正确的邮箱'],
    ['电子邮箱', '', ''],
    ['传真号', '021x58', '请输入正确的传真号'],
    ['传真号', '021-58\\9', ''],
    ['塑机台数', '1234567', '塑机台数最多请输入6位整数、4位小数'],
    ['挤出机台数（双螺杆）', '1.', ''],
    ['塑机台数', '12', '挤出机台数（双螺杆）最多请输入6位整数、4位小数'],
    ['用途', ' ', '请填写用途'],
    ['客户地址', '', '请填写客户地址'],
  ]) {
    await type(label, text)
    if (!problem) continue
    await tap('下一步')
    await see(problem)
  }
  // None of these attempts may reach the server, so no check of the name is expected.
  await sent('POST customer/exist', 0)
})

test('a customer abroad is one from the start, and what it is reached by can be corrected later', async () => {
  await describe('贸易商')
  await type('电子邮箱', ' Song.Ya@xinyuan.com')
  await type('省', '巴伐利亚')
  await type('城市', '慕尼黑')
  for (const [label, choice] of [
    ['国家', 'DE德国'],
    ['客户属性', 'R01直接客户'],
    ['行业', 'C01汽车内饰'],
  ]) {
    await tap(label)
    await tap(choice)
    await onTop('AddCustomer')
  }
  await tap('下一步')
  await see('上传客户资质')
  await tap('下一步')
  await demand('30')
  await tap('保存')
  await onTop('CustomerList')
  // Abroad the province is free text, and it is posted in `addressCode` as it was typed.
  const chosen = { resClass: 'R01', trade: 'C01', country: 'DE', addressCode: '巴伐利亚' }
  expect(await sent('POST customer')).toMatchObject({ ...chosen, city: '慕尼黑' })

  // The newest customer comes first in the world. Its address for mail has lost the blank it was
  // typed with.
  const [customer] = server.world.customers
  expect(customer).toMatchObject({ tel: '0512-6288', email: 'Song.Ya@xinyuan.com' })
  setLocVal('CusID', customer.id)
  open('EditCustomer', 'Customer/EditCustomer')
  const corrected = { 对接部门: '技术部', 城市: '纽伦堡', 电话: '无', 电子邮箱: 'li@xinyuan.com' }
  for (const [label, text] of Object.entries(corrected)) await type(label, text)
  await tap('保存')
  await onTop('CustomerList')
  expect(customer).toMatchObject({
    ...chosen,
    contactDept: '技术部',
    city: '纽伦堡',
    tel: '无',
    email: 'li@xinyuan.com',
  })
})

test('a city goes with the country or the province that it lay in', async () => {
  await describe('贸易商')
  // The field is looked up again on each call, so the polls below read its present value.
  const city = () => front().querySelector<HTMLTextAreaElement>('[aria-label=城市]')!.value
  async function choose(label: string, ...choices: string[]) {
    await tap(label)
    for (const choice of choices) await tap(choice)
    await onTop('AddCustomer')
  }
  await type('城市', '滨海')
  await choose('国家', 'CN中国')
  await choose('省', '天津市', '确定')
  // Choosing a country and a province for the first time contradicts nothing, so the city stays.
  // Only replacing one of them empties it.
  expect(city()).toBe('滨海')
  await choose('省', '河北省', '确定')
  await expect.poll(city).toBe('')
  await type('城市', '石家庄')
  await choose('国家', 'DE德国')
  await expect.poll(city).toBe('')
})

test('a demand that has been written goes only once the user agrees', async () => {
  const count = (demands: number) =>
    expect.poll(() => front().querySelectorAll('[aria-label=日常库存量]').length).toBe(demands)
  start('AddDemand', 'Customer/AddDemand')
  await tap('新增商品需求')
  await demand('30')
  await tap('删除商品需求') // the empty one
  await count(1)
  await tap('新增商品需求')
  // This takes the first of the two delete buttons, which belongs to the written demand, because
  // the empty one was added after it. At the end the remaining textarea is therefore empty.
  const remove = () => front().querySelector<HTMLElement>('[aria-label=删除商品需求]')!.click()
  await count(2)
  remove()
  await see('确定删除该商品需求吗？')
  await tap('取消')
  await count(2)
  remove()
  await tap('确定')
  await count(1)
  expect(front().querySelector('textarea')!.value).toBe('')
})

test('whoever leaves while the name is checked finds no next step opened', async () => {
  await describe('贸易商')
  server.nextCall('customer/exist', { delay: 50 })
  await tap('下一步')
  // The user leaves only after the check has gone out. The later wait of 100 ms outlasts its delay
  // of 50, so a next step opened by mistake would be seen.
  await sent('POST customer/exist')
  back()
  await tap('确定')
  await onTop('CustomerList')
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(windows()).toEqual(['CustomerList'])
})

test('a customer that arrives late leaves the next one alone, which is being typed by then', async () => {
  start('CustomerList', 'Customer/CustomerList')
  open('AddDemand', 'Customer/AddDemand')
  await demand('30')
  server.nextCall('customer', { status: 0, delay: 100 })
  await tap('保存')
  await sent('POST customer')
  // The save is still on its way when its window is left. Its success may show a message but must
  // not close the form that has been opened since.
  back()
  open('AddCustomer', 'Customer/AddCustomer')
  await see('客户创建成功！')
  expect(windows()).toEqual(['CustomerList', 'AddCustomer'])
})

test('a refused customer that is corrected leaves the demand alone that is being written by then', async () => {
  await describe('贸易商')
  await tap('下一步')
  await see('上传客户资质')
  await tap('下一步')
  await demand('30')
  server.nextCall('customer', { status: 1, message: '客户名称不合规', delay: 500 })
  await tap('保存')
  await sent('POST customer')
  // The delay of 500 ms is there so that all three windows can be left before the refusal arrives.
  for (const step of ['Upload', 'AddCustomer', 'CustomerList']) {
    back()
    await onTop(step)
  }
  // This window has the same name as the last step of a new customer but another address, so the
  // two must not be mixed up by name.
  open('AddDemand', 'Demands/AddDemand')
  await demand('45')

  await see('客户名称不合规')
  // The refusal puts the three steps back on top of the list and the demand: two windows and three
  // make five.
  await expect.poll(windows).toHaveLength(5)
  back()
  back()
  await type('客户名称', '苏州新源塑业')
  await tap('下一步')
  await see('上传客户资质')
  await tap('下一步')
  await tap('保存')
  // Once the corrected customer is stored, only its own three windows close. The demand begun in
  // between is in front again and still holds its 45.
  await expect.poll(windows).toEqual(['CustomerList', 'AddDemand'])
  const field = front().querySelector<HTMLInputElement>(
    '[placeholder="请输入用量（吨/月）（必填）"]',
  )
  expect(field!.value).toBe('45')
})
