// What the forms of an opportunity have in common: their fields and their checks.
import { blank, firstProblem, only } from '@/parts/form/forms'
import { isForCars, type ChanceRecord } from '@/records/chance'
import { neededTons } from '@/records/need'
import { isTooLarge, tooLarge, type Figure } from './figures'

/** The car model, as far as an opportunity repeats it. */
export const carModelFields = [
  'carId',
  'carName',
  'massProdTime',
  'monthlyOutput',
  'projectCycle',
  'placeOrigin',
] satisfies (keyof ChanceRecord)[]

export type ChanceForm = Pick<
  ChanceRecord,
  | 'serviceTypeCode'
  | 'serviceTypeName'
  | 'fullName'
  | (typeof carModelFields)[number]
  | 'deptId'
  | 'deptName'
  | 'machineFactory'
  | 'machineFactoryName'
  | 'projectType'
  | 'projectTypeName'
  | 'component'
  | 'compWeight'
  | 'standard'
  | 'opponentName'
  | 'memo'
> & { enpId: number | string; ownerName?: string }

export const weight: Figure<'compWeight'> = {
  field: 'compWeight',
  name: '零件单车重量',
  decimals: 4,
}

const weightRules = ({ compWeight }: ChanceForm) =>
  [
    [!(Number(compWeight) > 0), '零件单车重量必须为数字，且大于0！'],
    [isTooLarge(compWeight), tooLarge(weight)],
  ] as const
export const weightProblem = (form: ChanceForm) => firstProblem([...weightRules(form)])

/** The first thing that is wrong. A new opportunity begins with its car model, all others with their customer. */
export function chanceProblem(form: ChanceForm, isNew: boolean) {
  const isCar = isForCars(form)
  const noCar = [isCar && blank(form.carId), '请选择车型！'] as const
  const noCustomer = [blank(form.enpId), '请选择客户名称！'] as const
  return firstProblem([
    ...(isNew ? [noCar, noCustomer] : [noCustomer, noCar]),
    [isCar && blank(form.machineFactory), '请选择主机厂！'],
    [isCar && blank(form.projectType), '请选择项目类别！'],
    [isCar && blank(form.component), '请填写零件！'],
    [isCar && blank(form.compWeight), '请填写零件单车重量！'],
    ...(isCar ? weightRules(form) : []),
    [blank(form.deptId), '请选择所属部门'],
  ])
}

const sameName = [
  'enpId',
  'fullName',
  'carId',
  'carName',
  'machineFactory',
  'projectType',
  'component',
  'compWeight',
  'standard',
  'opponentName',
  'memo',
  'deptId',
  'deptName',
]
/** What a new opportunity is sent with: some of it under names of its own. */
export const sentFields = (form: ChanceForm) => ({
  ...only(sameName, form),
  BusinessType: form.serviceTypeName,
  serviceTypeCode: String(form.serviceTypeCode),
  MonthlyOutput: form.monthlyOutput ?? '',
  quantityTemp: neededTons(form),
})
