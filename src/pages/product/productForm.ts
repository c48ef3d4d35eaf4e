// What new and changed products have in common: the fields of their form, the checks, and what is sent of them.
import { firstProblem, isEmpty } from '@/parts/form/forms'
import type { ProductRecord, SentProduct } from '@/records/product'

/**
 * Choices come in pairs, a code and the name shown for it, and both must change together. The
 * names of category, danger class and department serve display alone: sentProduct leaves them out.
 */
export type ProductForm = Pick<
  ProductRecord,
  | 'name'
  | 'mark'
  | 'catagory'
  | 'categoryName'
  | 'unitCode'
  | 'unitName'
  | 'productPlace'
  | 'supplyId'
  | 'supplyName'
  | 'dangerousStr'
  | 'dangerType'
  | 'dangerTypeStr'
  | 'companyType'
  | 'resourceDeptId'
  | 'resourceDeptName'
  | 'resourceDeptPath'
  | 'colorCode'
  | 'desc'
>

/** What an approval settles. */
export const settledByApproval = [
  'unitCode',
  'unitName',
  'dangerousStr',
  'dangerType',
  'dangerTypeStr',
  'companyType',
  'resourceDeptId',
  'resourceDeptName',
  'resourceDeptPath',
]

/**
 * Compares with the text '1', so a number 1 would not count. The checks, the sent data, the form
 * row and the detail all rely on this one test.
 */
export const isDangerous = ({ dangerousStr }: ProductForm) => dangerousStr === '1'

/**
 * Counts after trimming, and a missing text counts as 0. The limit itself is allowed: with most =
 * 20, 20 characters pass and 21 do not.
 */
const isLonger = (text: string | null | undefined, most: number) =>
  (text ?? '').trim().length > most

/** The first thing that is wrong. What a known product has always lacked is no reason to refuse a change. */
export function productProblem(form: ProductForm, isNew: boolean, approved: boolean) {
  // The order decides which message comes first. Category, unit and supplier are demanded of new
  // products only; danger class and company are skipped once approved, since the form locks them
  // then.
  return firstProblem([
    [isEmpty(form.name), '请填写商品名称！'],
    [isLonger(form.name, 255), '商品名称不能超过255个字符！'],
    [isEmpty(form.mark), '请填写商品牌号！'],
    [isLonger(form.mark, 64), '商品牌号不能超过64个字符！'],
    [isNew && isEmpty(form.catagory), '请选择商品分类！'],
    [isNew && isEmpty(form.unitCode), '请选择基本计量单位！'],
    [isEmpty(form.productPlace), '请填写产地！'],
    [isLonger(form.productPlace, 20), '产地不能超过20个字符！'],
    [isNew && isEmpty(form.supplyId), '请选择供应商！'],
    [!approved && isDangerous(form) && isEmpty(form.dangerType), '请选择危险品类别！'],
    [!approved && isEmpty(form.companyType), '请选择所属公司！'],
    [isLonger(form.colorCode, 20), '色号代码不能超过20个字符！'],
    [isLonger(form.desc, 200), '产品描述不能超过200个字符！'],
  ])
}

/**
 * A danger class picked before the user switched to "not dangerous" stays in the form, so it is
 * emptied here. Name, mark and place are trimmed without a null guard and rely on productProblem
 * having passed; colorCode may be missing. Note that supplyId travels as supplierId.
 */
export const sentProduct = (form: ProductForm) =>
  ({
    unitCode: form.unitCode,
    unitName: form.unitName,
    name: form.name.trim(),
    mark: form.mark.trim(),
    catagory: form.catagory,
    colorCode: (form.colorCode ?? '').trim(),
    dangerousStr: form.dangerousStr,
    dangerType: isDangerous(form) ? form.dangerType : '',
    desc: form.desc,
    productPlace: form.productPlace.trim(),
    supplierId: form.supplyId,
    supplyName: form.supplyName,
    companyType: form.companyType,
    resourceDeptId: form.resourceDeptId,
    resourceDeptPath: form.resourceDeptPath,
  }) satisfies Partial<SentProduct>
