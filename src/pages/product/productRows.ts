/*
 * Builds the row descriptions from which a product form is drawn, and the pickers behind them. A
 * picked row holds a code in its field and shows the matching name through text, so each picker
 * writes both at once. All pickers write through one setter into the caller's form ref, which is
 * the only shared state. The approved flag locks rows, while isNew is merely handed on to the
 * company row.
 */
import type { Ref } from 'vue'
import { received } from '@/core/handOff'
import { isAdmin } from '@/core/rights'
import { useFormPickers } from '@/parts/form/formPickers'
import type { FormRow } from '@/parts/form/forms'
import { useCompanyRow } from './companyRow'
import { isDangerous, type ProductForm } from './productForm'

/** The rows of the form; once approved, a product keeps its unit, its danger and whom it belongs to. */
export function useProductRows(form: Ref<ProductForm>, isNew: boolean, approved: boolean) {
  const { channelPick, openCodeChoose, openDept } = useFormPickers()
  // Changes the current form object in place, so fields that are not named keep their values.
  // Reading form.value at each call means a form object swapped in later is the one written to.
  const set = (values: Partial<ProductForm>) => {
    Object.assign(form.value, values)
  }

  // The name arrives as the argument, but the id has to be fetched with received. That happens
  // inside the callback, when the choice is made, not when the rows are built.
  const pickClass = channelPick('Product/ProductClass', 'checkProductClassName', categoryName =>
    set({ categoryName, catagory: received('productClassId') }),
  )
  const pickSupplier = channelPick('Product/SupplierSearch', 'checkSupplierName', supplyName =>
    set({ supplyName, supplyId: received('ProductSupplierID') }),
  )
  const pickDanger = channelPick(
    'Product/DangerousGoodsType',
    'checkDangerousGoodsTypeName',
    dangerTypeStr => set({ dangerTypeStr, dangerType: received('productGoodsTypeId') }),
  )
  const pickUnit = () =>
    openCodeChoose('基本计量单位', 'DATA.UnitEnum', ({ cvCode, cvName }) =>
      set({ unitCode: cvCode, unitName: cvName }),
    )
  // Passes the present department along to the chooser and writes id, name and path together, so
  // the path can't lag behind the id.
  function pickDept() {
    const { resourceDeptId: deptId, resourceDeptName: deptName } = form.value
    openDept({ deptId, deptName }, ({ id, name, idPath }) => {
      if (idPath === undefined) return // nothing was chosen; the company itself has no path
      // The stored path includes the department itself: idPath "1/4/" with id 7 becomes "1/4/7/".
      set({ resourceDeptId: id, resourceDeptName: name, resourceDeptPath: `${idPath}${id}/` })
    })
  }

  const must = { star: true, placeholder: '必填' }
  // The flag is captured as a plain value, so rows built before an approval stay editable until
  // this function is called again.
  const settled = { editable: () => !approved }
  const rows: FormRow<ProductForm>[] = [
    { label: '商品名称', field: 'name', ...must },
    { label: '商品牌号', field: 'mark', ...must },
    {
      label: '商品分类',
      field: 'catagory',
      ...must,
      kind: 'pick',
      text: ({ categoryName }) => categoryName,
      pick: pickClass,
    },
    {
      label: '基本计量单位',
      field: 'unitCode',
      ...must,
      ...settled,
      kind: 'pick',
      text: ({ unitName }) => unitName,
      pick: pickUnit,
    },
    { label: '产地', field: 'productPlace', ...must },
    {
      label: '供应商',
      field: 'supplyId',
      ...must,
      kind: 'pick',
      text: ({ supplyName }) => supplyName,
      pick: pickSupplier,
    },
    {
      label: '是否危险产品',
      field: 'dangerousStr',
      star: true,
      ...settled,
      kind: 'choice',
      choices: [
        { code: '1', desc: '是' },
        { code: '0', desc: '否' },
      ],
    },
    {
      label: '危险品类别',
      field: 'dangerType',
      ...must,
      ...settled,
      kind: 'pick',
      shown: isDangerous,
      // Nothing here clears the class when the row is hidden; sentProduct drops it instead.
      text: ({ dangerTypeStr }) => dangerTypeStr,
      pick: pickDanger,
    },
    useCompanyRow(form, isNew, approved),
    {
      label: '所属部门',
      field: 'resourceDeptId',
      star: true,
      kind: 'pick',
      // Needs administrator rights besides a product that is not yet approved, so the shared
      // settled rule is not enough.
      editable: () => !approved && isAdmin(),
      text: ({ resourceDeptName }) => resourceDeptName,
      pick: pickDept,
    },
    { label: '色号代码', field: 'colorCode' },
    { label: '产品描述', field: 'desc', kind: 'area' },
  ]
  return rows
}
