/*
 * Checks that a text that is too long is refused with a message and neither cut nor sent, and that
 * emoji are told apart from ordinary signs. One table runs the same steps over many forms.
 */
import { expect, test } from 'vitest'
import { hasEmoji } from '@/parts/form/forms'
import type { Address } from '@/platform/windows'
import { front, see, server, start, tap, type } from './screen'

const customer = { code: 'Customer', id: 2001, resourceType: 'Customer', enpId: 2001, deptId: 11 }
const activity = { recordType: '2', srcType: '0', operId: '2001' }
const visit = { visitRepoutObj: {} }
const person = {
  姓名: '宋雅',
  对接部门: '采购部',
  电子邮箱: 'purchasing.dept@xinyuan-plastics.com',
}
const demand = {
  '原料、助剂种类': 'ABS',
  '用量（吨/月）': '5',
  日常库存量: '两周用量，月底盘点后补足',
}

type Form = [address: Address, keys: object, others: object, field: string, max: number]
// The others column fills the remaining fields so that the length is what stops the form. The
// label is given only where the message names the field differently. One row fills 地址 with exactly
// 200 characters, which must pass, so that the complaint is about 供应商.
test.each<[...Form, button: string, label?: string]>([
  ['Customer/CustomerDetail', { CusID: '2001' }, {}, '快速记录', 250, '发送', '记录内容'],
  ['SalesOpportunity/AddActivityRecord', { ActivityObj: activity }, {}, '记录内容', 250, '发布'],
  ['Contact/AddContact', { addContactObj: customer }, person, '备注', 200, '完成'],
  ['Demands/AddDemand', { cusData: customer }, demand, '质量规格要求', 200, '完成'],
  [
    'SalesOpportunity/EditSalesOpportunity',
    { opportunityId: '40001' },
    { 零件: '前保险杠下格栅', 标准: 'GB/T 1040.2' },
    '备注',
    200,
    '保存',
  ],
  ['VisitReport/AddVisitReport', visit, {}, '地址', 200, '保存'],
  ['VisitReport/AddVisitReport', visit, { 地址: '长'.repeat(200) }, '供应商', 200, '保存'],
  ['SalesOpportunity/Reject', { TryModelID: '45001' }, {}, '驳回原因', 500, '确认拒绝'],
])('%s with %o and %o: %s takes a whole text, and sends %i characters at most', async (...form) => {
  const [address, keys, others, field, max, button, label = field] = form
  // One character too many: a limit of 200 gives 201, and both numbers appear in the message.
  const text = '改'.repeat(max + 1)
  start('Form', address, { ...keys })
  for (const [other, value] of Object.entries(others)) await type(other, value)
  await type(field, text)
  await tap(button)
  await see(`${label}不能超过${max}个字符，现有${max + 1}个`)
  expect([...front().querySelectorAll('textarea')].map(({ value }) => value)).toContain(text)
  expect(server.received.filter(({ body }) => body.includes(text))).toEqual([])
})

// Unicode counts digits and ™ among its emoji characters as well, so that property alone would
// reject ordinary text. A 1 counts here only with the keycap mark behind it.
test.each([
  ['熔指≥20，230℃，3×5，①→②', false],
  ['PP\t5吨\r\nABS\t2吨', false],
  ['café ■ ½ ™', false],
  ['好😀', true],
  ['注意⚠️', true],
  ['1⃣', true],
])('tells whether %j holds an emoji', (text, holds) => expect(hasEmoji(text)).toBe(holds))
