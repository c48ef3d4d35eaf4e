// What can be wrong with a visit report. What is checked first stands first.
import { formatTimeStamp } from '@/core/format'
import { blank, hasEmoji, noEmoji } from '@/parts/form/forms'
import { templates, type VisitForm } from './visitForm'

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
const remark = filled('summary', '请填写备注内容')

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
/** The headings alone say nothing. */
export const saysNothing = (field: keyof typeof templates, visit: VisitForm) =>
  ['', dense(templates[field])].includes(dense(visit[field]))
const content: Check = visit => saysNothing('visitingContent', visit) && '请填写拜访内容'
const followUp: Check = visit => saysNothing('followUp', visit) && '请填写后期跟进内容'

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
