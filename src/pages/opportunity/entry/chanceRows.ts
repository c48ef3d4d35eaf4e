/*
 * Describes the opportunity form as a list of row objects: what each row is called, which field it
 * stands for, what it shows and when it appears. Rows that are picked open a window, and its
 * answer is written into the one shared form ref, from which the rows' text functions read the
 * names. Car rows ask isForCars, so they depend on the form's current values.
 */
import type { Ref } from 'vue'
import { useFormPickers } from '@/parts/form/formPickers'
import type { FormRow } from '@/parts/form/forms'
import { isForCars } from '@/records/chance'
import { weightProblem, type ChanceForm } from './chanceForm'

/** Which rows of the form are settled before it opens. */
export interface Settled {
  customer?: boolean
  dept?: boolean
}

export function useChanceRows(
  form: Ref<ChanceForm>,
  settled: Settled,
  isNew: boolean,
): FormRow<ChanceForm>[] {
  const { openCarModel, openChoose, openCustomer, openDept } = useFormPickers()
  // Merges into the object the ref already holds, so fields that aren't named keep their values.
  // Pickers pass an id and its name in one call because a row's field is the id while its text is
  // the name; setting only one would let them disagree.
  const set = (values: Partial<ChanceForm>) => {
    Object.assign(form.value, values)
  }

  const pickCustomer = () => openCustomer(({ id, name }) => set({ enpId: id, fullName: name }))
  // Copies four facts of the model along with its id, so choosing another model overwrites all of
  // them. The static rows made by known only display these copies.
  const pickCarModel = () =>
    openCarModel(({ id, name, massProdTime, monthlyOutput, projectCycle, placeOrigin }) =>
      set({
        carId: id,
        carName: name,
        massProdTime,
        monthlyOutput,
        projectCycle,
        placeOrigin,
      }),
    )
  const pickDept = () => openDept(form.value, ({ id, name }) => set({ deptId: id, deptName: name }))
  const pickFactory = () =>
    openChoose('选择主机厂', 'machineFactory', ({ code, desc }) =>
      set({ machineFactory: code, machineFactoryName: desc }),
    )
  const pickProjectType = () =>
    openChoose('选择项目类别', 'projectType', ({ code, desc }) =>
      set({ projectType: code, projectTypeName: desc }),
    )

  const ofCar = { shown: isForCars }
  /** What the car model says of itself. */
  const known = (
    label: string,
    field: 'massProdTime' | 'monthlyOutput' | 'projectCycle' | 'placeOrigin',
    unit = '',
  ): FormRow<ChanceForm> => ({
    label,
    ...ofCar,
    kind: 'static',
    // Anything falsy, 0 included, reads 未填写 without a unit. A projectCycle of 2 becomes 2年.
    text: ({ [field]: value }) => (value ? `${value}${unit}` : '未填写'),
  })
  const mustPick = { kind: 'pick', star: true, placeholder: '点击选择（必填）' } as const
  const mustType = { star: true, placeholder: '必填' }
  const customer: FormRow<ChanceForm> = {
    label: '客户名称',
    field: 'enpId',
    ...mustPick,
    // Only a settled customer locks the row; an undefined flag leaves it editable.
    editable: () => !settled.customer,
    text: ({ fullName }) => fullName,
    pick: pickCustomer,
  }
  const carModel: FormRow<ChanceForm>[] = [
    {
      label: '车型',
      field: 'carId',
      ...mustPick,
      ...ofCar,
      text: ({ carName }) => carName,
      pick: pickCarModel,
    },
    known('量产时间', 'massProdTime'),
    known('预计月车型产量', 'monthlyOutput'),
    known('项目周期（年）', 'projectCycle', '年'),
    known('产地', 'placeOrigin'),
  ]
  // The order of rows is fixed by isNew when this is called; what is shown or editable is decided
  // by functions asked later.
  return [
    { label: '业务类型', field: 'serviceTypeName', kind: 'static' },
    {
      label: '销售机会所有人',
      field: 'ownerName',
      kind: 'static',
      // Both conditions must hold: a car opportunity without an owner's name has no such row.
      shown: ({ ownerName, ...chance }) => Boolean(ownerName) && isForCars(chance),
    },
    // In the order in which they are checked.
    ...(isNew ? [...carModel, customer] : [customer, ...carModel]),
    {
      label: '所属部门',
      field: 'deptId',
      ...mustPick,
      editable: () => !settled.dept,
      text: ({ deptName }) => deptName,
      pick: pickDept,
    },
    {
      label: '主机厂',
      field: 'machineFactory',
      ...mustPick,
      ...ofCar,
      text: ({ machineFactoryName }) => machineFactoryName,
      pick: pickFactory,
    },
    {
      label: '项目类别',
      field: 'projectType',
      ...mustPick,
      ...ofCar,
      text: ({ projectTypeName }) => projectTypeName,
      pick: pickProjectType,
    },
    { label: '零件', field: 'component', ...mustType, ...ofCar, max: 200 },
    {
      label: '零件单车重量（KG）',
      field: 'compWeight',
      ...mustType,
      ...ofCar,
      inputmode: 'decimal',
      wrong: weightProblem,
    },
    { label: '标准', field: 'standard', ...ofCar, max: 200 },
    { label: '对手名称和对手牌号', field: 'opponentName', ...ofCar, max: 200 },
    { label: '备注', field: 'memo', kind: 'area', max: 200 },
  ]
}
