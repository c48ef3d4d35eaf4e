// One tap on the back key must not take what has been written.
import { expect, test } from 'vitest'
import type { Address } from '@/platform/windows'
import { back, front, gone, onTop, open, see, start, tap, type, windows } from './screen'

const contact = { id: 2001, code: 'Customer', resourceType: 'Customer', enpId: 2001 }
const type1 = { name: '汽车料', id: '1', srcId: '', srcType: '' }
const note = { recordType: '2', srcType: '0', operId: 2001 }

// Each row names a form, the label of a field in it and what has to be in the store for the form
// to open properly. Forms without a third entry need nothing.
test.each<[Address, field: string, keys?: object]>([
  ['Customer/AddCustomer', '客户名称'],
  ['Supplier/AddSupplier', '供应商名称'],
  ['Contact/AddContact', '姓名', { ContactObj: contact }],
  ['Demands/AddDemand', '原料、助剂种类', { DemandObj: contact }],
  ['SalesOpportunity/AddSalesOpportunity', '零件', { OpportunityType: type1 }],
  ['SalesOpportunity/AddActivityRecord', '记录内容', { ActivityObj: note }],
  ['VisitReport/AddVisitReport', '被拜访人'],
  ['WorkReport/AddWorkReport', '本周总结'],
  ['Schedule/AddSchedule', '标题'],
  ['Leave/AddLeave', '请假事由'],
  ['Product/AddProduct', '商品牌号'],
  ['SalesOpportunity/Reject', '驳回原因', { TryModelID: '45001' }],
])('%s asks before what was typed is lost', async (address, field, keys = {}) => {
  start('Home', 'CommonUnopen', keys as Record<string, unknown>)
  open('form', address)
  // Waits until the field is there, so that the back key meets a loaded form. What the form fills
  // in by itself must not count as a change.
  await expect.poll(() => front().querySelector(`main [aria-label="${field}"]`)).toBeTruthy()
  back()
  await onTop('Home')

  open('form', address)
  await type(field, '改性料')
  back()
  await see('是否返回上一页面')
  // Refusing must keep the form open and leave the guard in place: the next back key has to ask
  // again, and only 确定 closes the form.
  await tap('取消')
  await gone('是否返回上一页面')
  expect(windows()).toEqual(['Home', 'form'])
  back()
  await tap('确定')
  await onTop('Home')
})

const stage = {
  opportunityId: '40001',
  TransferStageTypeCode: '1',
  hasRight: '1',
}
// Changes without any typing: a stage that is picked, an entry or a picture that is removed. A
// guard that compared only text fields would miss them.
test.each<[Address, taps: string[], keys: object]>([
  ['SalesOpportunity/TransferStage', ['试模验证（赢率60%）'], stage],
  ['VisitReport/AddVisitReport', ['删除', '确定'], {}],
  ['SalesOpportunity/CopyChance', ['删除', '确定'], { opportunityId: '40001' }],
  ['Product/ProductModify', ['删除图片1', '确定'], { modifyProductId: '4001' }],
])('%s asks before what was chosen or removed is lost', async (address, taps, keys) => {
  start('Home', 'CommonUnopen', keys as Record<string, unknown>)
  open('form', address)
  for (const button of taps) await tap(button)
  back()
  await see('是否返回上一页面')
})
