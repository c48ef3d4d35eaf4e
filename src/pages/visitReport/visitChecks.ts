// What can be wrong with a visit report. What is checked first stands first.
import { formatTimeStamp } from '@/core/format'
import { blank, hasEmoji, noEmoji } from '@/parts/form/forms'
import { visitText } from '@/records/reportText'
import { templates, type Said, type VisitForm } from './visitForm'

/** Answers what it complains of, or nothing. */
type Check = (visit: VisitForm) => string | false

const filled =
  (field: keyof VisitForm, message: string): Check =>
  visit =>
    blank(visit[field]) && message

const day = filled('visitDate', '请选择拜访日期')
const customer = filled('customName', '请选择客户')
const address = filled('addr', '请填写地址')
const respondent = filled('respondents', '请填写被拜访人')
const contact = filled('contact', '请填写联系人')
const phone = filled('tel', '请填写电话')

const stage: Check = ({ developState, stage }) =>
  developState === 0 && !stage.checkedCode && '请选择开发阶段'

const suppliers: Check = ({ oaVisitDetailList: rows }) => !rows.length && '请添加至少一个供应商'
const supplierRows: Check = ({ oaVisitDetailList: rows }) => {
  const problems = rows.map(({ supplier, goods, weight }, i) => {
    const missing =
      (blank(supplier) && '供应商') ||
      (blank(goods) && '商品') ||
      (blank(weight) && '需求量（吨/月）')
    return missing && `请填写第${i + 1}个供应商的${missing}`
  })
  return problems.find(Boolean) ?? false
}

const dense = (text: string) => text.replace(/\s/g, '')
/** What was said of the last visit helps to write, and says nothing of this one. That there is nothing to say may stay so. */
const isOld = (field: Said, visit: VisitForm) =>
  !visit.typed?.has(field) &&
  dense(visit[field]) !== '无' &&
  dense(visit[field]) === dense(visitText.toTextarea(visit.last?.[field]))
const headings = { ...templates, summary: '' }
/** Nor do the headings alone. */
export const saysNothing = (field: Said, visit: VisitForm) =>
  ['', dense(headings[field])].includes(dense(visit[field])) || isOld(field, visit)

const said =
  (field: Said, label: string): Check =>
  visit =>
    saysNothing(field, visit) &&
    `请填写${label}${!blank(visit[field]) && isOld(field, visit) ? '（现为上次拜访的内容）' : ''}`
const content = said('visitingContent', '拜访内容')
const followUp = said('followUp', '后期跟进内容')
const remark = said('summary', '备注内容')

const past: Check = ({ visitDate }) =>
  formatTimeStamp(visitDate) > Date.now() && '拜访日期不能大于今天'
const plain =
  (field: keyof VisitForm, label: string): Check =>
  visit =>
    hasEmoji(visit[field]) && label + noEmoji

/** What a draft has to keep to, too: what a new report takes, its draft takes again. */
const saved = [
  past,
  plain('addr', '地址'),
  plain('contact', '联系人'),
  plain('tel', '电话'),
  plain('visitingContent', '拜访内容'),
  plain('summary', '备注'),
]

/** What a report needs before it is submitted. */
export type Checklist = Check[]

export const newReportChecks: Checklist = [
  day,
  customer,
  address,
  respondent,
  contact,
  phone,
  stage,
  suppliers,
  supplierRows,
  content,
  followUp,
  remark,
]

export const draftChecks: Checklist = [
  day,
  customer,
  address,
  content,
  respondent,
  contact,
  phone,
  stage,
  suppliers,
  supplierRows,
  remark,
  followUp,
]

/** The first thing that is wrong. */
export function visitProblem(visit: VisitForm, submitted: Checklist, isSubmit: 0 | 1) {
  const checks = isSubmit ? [...submitted, ...saved] : saved
  for (const check of checks) {
    const problem = check(visit)
    if (problem) return problem
  }
}
