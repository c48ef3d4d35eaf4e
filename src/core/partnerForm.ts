// The form rows that customers and suppliers share. A screen names the rows it shows, section by section.
import { ref, type Ref } from 'vue'
import { clearLocVal } from '@/platform/store'
import type { DictEntry } from '@/records/codes'
import type { CustomerPool } from '@/records/member'
import {
  blank,
  firstProblem,
  isPhone,
  isQuantity,
  useFormPickers,
  type FormRow,
  type FormSection,
} from './forms'
import { handOver } from './handOff'
import { usePage } from './page'
import { callAjaxService, succeeded } from './request'
import { isAdmin } from './rights'

/** What tells a customer from a supplier in the forms that they share; `side` is the kind of their addresses. */
export const partners = {
  customer: { word: '客户', name: 'Customer', side: '0', address: '收货地址' },
  supplier: { word: '供应商', name: 'Supplier', side: 'J', address: '交提货地址' },
} as const
export type PartnerKind = keyof typeof partners

type Choice =
  | 'custType'
  | 'supType'
  | 'region'
  | 'kind'
  | 'resClass'
  | 'nature'
  | 'country'
  | 'trade'
  | 'payMode'
type Text =
  | 'scope'
  | 'regTime'
  | 'regCapital'
  | 'coveredArea'
  | 'employees'
  | 'locations'
  | 'contactDept'
  | 'tel'
  | 'faxNo'
  | 'webSite'
  | 'city'
  | 'licenseNo'
  | 'inventoryOfDay'
  | 'procurementMode'
  | 'coverArea'
  | 'injeMachNum'
  | 'extrMachSnum'
  | 'extrMachDnum'
  | 'category'
  | 'purpose'
  | 'lowPeakSeason'
  | 'salesRate'
  | 'downTrend'
  | 'deliveryMode'
  | 'intro'

/** The values of the form. Each choice keeps its code and the name that is shown. */
export interface PartnerForm extends Partial<Record<Choice | `${Choice}Name` | Text, string>> {
  fullName: string
  deptId: number | string
  deptName: string
  poolId: number | string
  poolName?: string
  /** The code of a Chinese province, or the typed name of one elsewhere. */
  addressCode: string
  /** Narrows the industries that are offered. */
  nsCode?: string
}

export const isFactory = ({ custType }: PartnerForm) => custType === '1'

interface PartnerRows {
  kind: PartnerKind
  /** The rows that have to be filled in. */
  star: string[]
  /** A new partner takes one of the user's pools; an existing one stays in its own. */
  isNew?: boolean
  /** Whether the rows that the approval state binds can be changed. */
  unlocked?: boolean
}

export function usePartnerRows<Model extends PartnerForm>(
  model: Ref<Model>,
  { kind, star, isNew = false, unlocked = true }: PartnerRows,
) {
  const { noticeMsg, openWin } = usePage()
  const { openChoose, openCodeChoose, openDept } = useFormPickers()
  const { word, name: english } = partners[kind]
  const set = (values: Partial<PartnerForm>) => {
    Object.assign(model.value, values)
  }

  const pools = ref<DictEntry[]>([])
  const setPool = ({ code, desc }: DictEntry) => set({ poolId: code, poolName: desc })
  async function loadPools() {
    const reply = await callAjaxService<CustomerPool[]>('POST', 'custpool/list/filteruser', {})
    if (!reply || !succeeded(reply)) return
    pools.value = (reply.data ?? [])
      .filter(pool => pool.poolName)
      .map(pool => ({ code: String(pool.id), desc: pool.poolName }))
    if (isNew && pools.value.length === 1) setPool(pools.value[0])
  }
  void loadPools()

  const choice = (
    label: string,
    field: Choice,
    open: (choose: (code: string, name: string) => void) => void,
  ): FormRow<Model> => ({
    label,
    field,
    kind: 'pick',
    text: form => form[field] && form[`${field}Name`],
    pick: () =>
      open((code, name) =>
        set({
          [field]: code,
          [`${field}Name`]: name,
          ...(field === 'country' && { addressCode: '' }),
        }),
      ),
  })
  const fromDictionary = (label: string, field: Choice) =>
    choice(label, field, choose => openChoose(label, field, ({ code, desc }) => choose(code, desc)))
  const fromTable = (label: string, field: Choice, table: string) =>
    choice(label, field, choose =>
      openCodeChoose(
        label,
        table,
        ({ cvCode, cvName }) => choose(cvCode, cvName),
        model.value.nsCode,
      ),
    )
  const text = (
    label: string,
    field: Text | 'fullName' | 'addressCode',
    max = 200,
    more: Partial<FormRow<Model>> = {},
  ): FormRow<Model> => ({ label, field, max, ...more })

  function duplicate() {
    const { poolId, fullName } = model.value
    if (isNew && blank(poolId)) return noticeMsg.ShowPromptMsg('请选择所属公海')
    handOver('searchObj', {
      source: 'duplicate',
      poolId,
      fullname: fullName,
      placeholder: '请在输入框内输入关键词',
      pageName: `Search${english}_content`,
    })
    openWin('Duplicate', 'Search/Duplicate')
  }

  const rows = {
    custType: fromDictionary('客户类型', 'custType'),
    supType: fromDictionary('供应商类型', 'supType'),
    fullName: text(`${word}名称`, 'fullName', 255, {
      placeholder: '必填',
      link: { text: '查重', run: duplicate },
    }),
    region: fromDictionary('所属区域', 'region'),
    deptId: {
      label: '所属部门',
      field: 'deptId',
      kind: 'pick',
      text: form => form.deptName,
      open: isAdmin,
      pick: () => openDept(model.value, ({ id, name }) => set({ deptId: id, deptName: name })),
    },
    poolId: {
      label: '所属公海',
      field: 'poolId',
      kind: 'pick',
      text: form => form.poolName,
      open: () => isNew && pools.value.length !== 1,
      // A query that has failed is asked again.
      pick: () =>
        pools.value.length
          ? openChoose('所属公海', 'CustomerPool', setPool, pools.value)
          : loadPools(),
    },
    resClass: fromTable(`${word}属性`, 'resClass', 'DATA.PRoleClass'),
    nature: fromTable('企业性质', 'nature', 'DATA.PartnerNature'),
    country: fromTable('国家', 'country', 'DATA.CountryCode'),
    province: {
      label: '省',
      field: 'addressCode',
      kind: 'province',
      shown: form => form.country === 'CN',
    },
    foreignProvince: text('省', 'addressCode', 30, { shown: form => form.country !== 'CN' }),
    trade: fromTable('行业', 'trade', 'DATA.Business'),
    kind: fromDictionary('客户级别', 'kind'),
    payMode: fromTable('付款方式', 'payMode', 'DATA.PayMode'),
    scope: text('经营范围', 'scope'),
    regTime: { label: '成立时间', field: 'regTime', kind: 'date' },
    regCapital: text('注册资金', 'regCapital'),
    coveredArea: text('建筑面积', 'coveredArea'),
    employees: text('员工人数', 'employees'),
    locations: text(
      kind === 'customer' ? '客户地址' : '地址',
      'locations',
      isNew && kind === 'customer' ? 50 : 2000,
    ),
    contactDept: text('对接部门', 'contactDept', 50),
    tel: text('电话', 'tel', 32, { inputmode: 'tel' }),
    faxNo: text('传真号', 'faxNo', 32, { inputmode: 'tel' }),
    webSite: text('网址', 'webSite', 200, { inputmode: 'url' }),
    city: text('城市', 'city'),
    licenseNo: text('工商执照', 'licenseNo', 60),
    inventoryOfDay: text('日常库存量', 'inventoryOfDay', 80),
    procurementMode: text('采购模式', 'procurementMode'),
    coverArea: text('业务覆盖地区', 'coverArea'),
    injeMachNum: text('塑机台数', 'injeMachNum', 11, { inputmode: 'decimal' }),
    extrMachSnum: text('挤出机台数（单螺杆）', 'extrMachSnum', 11, { inputmode: 'decimal' }),
    extrMachDnum: text('挤出机台数（双螺杆）', 'extrMachDnum', 11, { inputmode: 'decimal' }),
    category: text('产品种类', 'category'),
    purpose: text('用途', 'purpose'),
    lowPeakSeason: text('淡旺季分布', 'lowPeakSeason'),
    salesRate: text('内外销比例', 'salesRate'),
    downTrend: text('下游发展趋势', 'downTrend'),
    deliveryMode: text('交货方式', 'deliveryMode'),
    intro: text('简介', 'intro', 300, { kind: 'area' }),
  } satisfies Record<string, FormRow<Model>>

  type RowName = keyof typeof rows
  const boundByApproval: RowName[] = [
    'fullName',
    'resClass',
    'nature',
    'country',
    'province',
    'foreignProvince',
    'locations',
    'trade',
    'payMode',
  ]
  const all: Record<string, FormRow<Model>> = rows
  for (const name of boundByApproval) all[name].open = () => unlocked
  for (const name in all) all[name].star = star.includes(name)
  if (isNew)
    for (const name of ['supType', 'region', 'poolId']) all[name].placeholder = '点击选择（必填）'

  /** The named rows in their order; a row of the screen's own stands among them as it is. */
  return (
    title: string,
    names: readonly (RowName | FormRow<Model>)[],
    shown?: (form: Model) => boolean,
  ): FormSection<Model> => ({
    title,
    shown,
    rows: names.map(name => (typeof name === 'string' ? all[name] : name)),
  })
}

/** The rows of factories alone. */
export const factoryRows = [
  'injeMachNum',
  'extrMachSnum',
  'extrMachDnum',
  'category',
  'purpose',
  'lowPeakSeason',
  'salesRate',
  'downTrend',
] as const

/** What is typed in a form that the server doesn't take. */
export function malformed({ tel, faxNo, injeMachNum, extrMachSnum, extrMachDnum }: PartnerForm) {
  const isCount = (text?: string) => blank(text) || isQuantity(text)
  return firstProblem([
    [!isPhone(tel), '请填写正确的座机号'],
    [!isPhone(faxNo), '请输入正确的传真号'],
    [!isCount(injeMachNum), '塑机台数最多请输入6位整数、4位小数'],
    [!isCount(extrMachSnum), '挤出机台数（单螺杆）最多请输入6位整数、4位小数'],
    [!isCount(extrMachDnum), '挤出机台数（双螺杆）最多请输入6位整数、4位小数'],
  ])
}

/** Asks whether another record of the pool has this name already; answers whether it is free. */
export function useNameCheck(kind: PartnerKind) {
  const { ask, hasLeft, noticeMsg } = usePage()
  return async ({ fullName, poolId }: PartnerForm, id?: number) => {
    const free = await ask(
      'POST',
      `${kind}/exist`,
      { fullName: fullName.trim(), poolId, id },
      {
        refused({ status }) {
          if (kind === 'customer' && Number(status) !== 400)
            noticeMsg.ShowPromptMsg('客户名称已存在,请重新输入')
        },
      },
    )
    return Boolean(free) && !hasLeft()
  }
}

/** Creates a partner. Then the list shows him, and the windows of his creation close. */
export function useCreation(kind: PartnerKind) {
  const { ask, closeWin, closeWindows, successMsg, ueppScript, windowName } = usePage()
  const { word, name } = partners[kind]
  return async (record: object) => {
    const reply = await ask('POST', kind, record, { loading: `${word}创建中……` })
    if (!reply) return
    successMsg.ShowPromptMsg(`${word}创建成功！`)
    ueppScript(`${name}List`, 'content', 'reloadData()')
    clearLocVal('AddressArr')
    closeWindows(
      ...[`Add${name}`, 'Upload', 'AddDemand', 'AddContact'].filter(step => step !== windowName),
    )
    await closeWin(300)
  }
}

/** Saves a changed partner. Then the screens below show him as he is now, and the windows of the change close. */
export function useModification(kind: PartnerKind) {
  const { ask, closeWin, closeWindows, successMsg, ueppScript, windowName } = usePage()
  const { word, name } = partners[kind]
  const reloadDetail = () => ueppScript(`${name}Detail`, 'content', 'reload()')
  return async (servicePath: string, record: object, loading: string) => {
    const reply = await ask('PUT', servicePath, record, {
      loading,
      refused({ status }) {
        if (Number(status) !== 9999) return
        // He is gone, or no longer the user's to change.
        reloadDetail()
        void closeWin(600)
      },
    })
    if (!reply) return
    successMsg.ShowPromptMsg(`${word}修改成功！`)
    reloadDetail()
    for (const list of ['Search', `${name}List`]) ueppScript(list, 'content', 'reloadData()')
    if (windowName !== `Edit${name}`) closeWindows(`Edit${name}`)
    await closeWin(300)
  }
}
