// The form rows that customers and suppliers share. A screen names the rows it shows, section by section.
import { computed, watch, type Ref } from 'vue'
import { usePage } from '@/core/page'
import { isAdmin } from '@/core/rights'
import { useFormPickers } from '@/parts/form/formPickers'
import { blank, isQuantity, type FormRow, type FormSection } from '@/parts/form/forms'
import { emailRow, phoneRow } from '@/parts/form/phoneAndEmail'
import { usePools } from '@/parts/form/pools'
import type { DictEntry } from '@/records/codes'
import type { FactoryField } from '@/records/customer'
import type { CustomerPool } from '@/records/member'
import { partners, settledByApproval, staysOpen, type PartnerKind } from '@/records/partner'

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
  | FactoryField
  | 'scope'
  | 'regTime'
  | 'regCapital'
  | 'coveredArea'
  | 'employees'
  | 'locations'
  | 'contactDept'
  | 'tel'
  | 'faxNo'
  | 'email'
  | 'webSite'
  | 'city'
  | 'licenseNo'
  | 'inventoryOfDay'
  | 'procurementMode'
  | 'coverArea'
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
  /** When a known partner was changed last. */
  updateTime?: number
}

export const isFactory = ({ custType }: PartnerForm) => custType === '1'

interface PartnerRows {
  kind: PartnerKind
  /** The rows that have to be filled in. */
  star: string[]
  /** A new partner takes one of the user's pools; an existing one stays in its own. */
  isNew?: boolean
  /** Whether the rows that the approval state binds can be changed. */
  unlocked?: () => boolean
}

/** Where the partner has its seat. */
const seats = { Customer: '客户地址', Supplier: '地址' }

const poolChoices = (pools: CustomerPool[]): DictEntry[] =>
  pools
    .filter(({ poolName }) => poolName)
    .map(({ id, poolName }) => ({ code: String(id), desc: poolName }))

export function usePartnerRows<Model extends PartnerForm>(
  model: Ref<Model>,
  { kind, star, isNew = false, unlocked = () => true }: PartnerRows,
) {
  const { noticeMsg, openWin } = usePage()
  const { openChoose, openCodeChoose, openDept } = useFormPickers()
  const { word } = partners[kind]
  const mustChoose = isNew ? '点击选择（必填）' : undefined
  const set = (values: Partial<PartnerForm>) => {
    Object.assign(model.value, values)
  }

  const setPool = ({ code, desc }: DictEntry) => set({ poolId: Number(code), poolName: desc })
  const { pools, findPools, poolsToChoose } = usePools()
  const choices = computed(() => poolChoices(pools.value))
  function takeOnlyPool() {
    if (isNew && choices.value.length === 1) setPool(choices.value[0])
  }
  void findPools().then(takeOnlyPool)
  async function choosePool() {
    await poolsToChoose()
    takeOnlyPool()
    if (choices.value.length > 1) openChoose('所属公海', 'CustomerPool', setPool, choices.value)
  }

  function setChoice(field: Choice, code: string, name: string) {
    const former = model.value[field]
    set({ [field]: code, [`${field}Name`]: name })
    // A province that was typed before its country stays; China's are chosen.
    const isElsewhere = code !== former && (former || code === 'CN')
    if (field === 'country' && isElsewhere) set({ addressCode: '' })
  }
  /**
   * A city goes with the country or the province that it lies in, unless another one comes with them. A typed province may
   * only have been corrected, and what others have written comes with its city.
   */
  const seat = () => {
    const { country, addressCode, city, updateTime } = model.value
    return { country, province: country === 'CN' && addressCode, city, updateTime }
  }
  watch(seat, (now, former) => {
    const hasMoved = (['country', 'province'] as const).some(
      field => former[field] && now[field] !== former[field],
    )
    const isOthers = now.updateTime !== former.updateTime
    if (hasMoved && !isOthers && now.city === former.city) set({ city: '' })
  })

  const choice = (label: string, field: Choice, pick: () => void): FormRow<Model> => ({
    label,
    field,
    kind: 'pick',
    text: form => form[field] && form[`${field}Name`],
    pick,
  })
  const fromDictionary = (label: string, field: Choice) =>
    choice(label, field, () =>
      openChoose(label, field, ({ code, desc }) => setChoice(field, code, desc)),
    )
  const fromTable = (label: string, field: Choice, table: string) =>
    choice(label, field, () =>
      openCodeChoose(
        label,
        table,
        ({ cvCode, cvName }) => setChoice(field, cvCode, cvName),
        model.value.nsCode,
      ),
    )
  const text = (
    label: string,
    field: Text | 'fullName' | 'addressCode',
    max = 200,
    more: Partial<FormRow<Model>> = {},
  ): FormRow<Model> => ({ label, field, max, ...more })
  const count = (label: string, field: Text): FormRow<Model> => ({
    label,
    field,
    inputmode: 'decimal',
    wrong({ [field]: typed }) {
      return !blank(typed) && !isQuantity(typed) && `${label}最多请输入6位整数、4位小数`
    },
  })

  function showNamesakes() {
    const { poolId, poolName: scope, fullName: fullname } = model.value
    if (isNew && blank(poolId)) return noticeMsg.ShowPromptMsg('请选择所属公海')
    const placeholder = '请在输入框内输入关键词'
    const pageName = `Search${kind}_content`
    openWin('Search/Duplicate', {
      searchObj: { source: 'duplicate', poolId, scope, fullname, placeholder, pageName },
    })
  }

  const rows = {
    custType: fromDictionary('客户类型', 'custType'),
    supType: { ...fromDictionary('供应商类型', 'supType'), placeholder: mustChoose },
    fullName: text(`${word}名称`, 'fullName', 255, {
      placeholder: '必填',
      link: { text: '查重', run: showNamesakes },
    }),
    region: { ...fromDictionary('所属区域', 'region'), placeholder: mustChoose },
    deptId: {
      label: '所属部门',
      field: 'deptId',
      kind: 'pick',
      text: form => form.deptName,
      editable: isAdmin,
      pick: () => openDept(model.value, ({ id, name }) => set({ deptId: id, deptName: name })),
    },
    poolId: {
      label: '所属公海',
      field: 'poolId',
      kind: 'pick',
      text: form => form.poolName,
      editable: () => isNew && choices.value.length !== 1,
      placeholder: mustChoose,
      pick: choosePool,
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
    locations: text(seats[kind], 'locations', 2000),
    contactDept: text('对接部门', 'contactDept', 80),
    tel: phoneRow('电话', 'tel'),
    faxNo: phoneRow('传真号', 'faxNo', '请输入正确的传真号'),
    email: emailRow('email'),
    webSite: text('网址', 'webSite', 200, { inputmode: 'url' }),
    city: text('城市', 'city'),
    licenseNo: text('工商执照', 'licenseNo', 60),
    inventoryOfDay: text('日常库存量', 'inventoryOfDay', 80),
    procurementMode: text('采购模式', 'procurementMode'),
    coverArea: text('业务覆盖地区', 'coverArea'),
    injeMachNum: count('塑机台数', 'injeMachNum'),
    extrMachSnum: count('挤出机台数（单螺杆）', 'extrMachSnum'),
    extrMachDnum: count('挤出机台数（双螺杆）', 'extrMachDnum'),
    category: text('产品种类', 'category'),
    purpose: text('用途', 'purpose'),
    lowPeakSeason: text('淡旺季分布', 'lowPeakSeason'),
    salesRate: text('内外销比例', 'salesRate'),
    downTrend: text('下游发展趋势', 'downTrend'),
    deliveryMode: text('交货方式', 'deliveryMode'),
    intro: text('简介', 'intro', 300, { kind: 'area' }),
  } satisfies Record<string, FormRow<Model>>

  type RowName = keyof typeof rows
  function named(name: RowName): FormRow<Model> {
    const row: FormRow<Model> = { ...rows[name], star: star.includes(name) }
    const isBound = (settledByApproval as readonly string[]).includes(row.field!)
    if (unlocked() || !isBound) return row
    // What has always been lacking can be added, and is no reason to refuse a change.
    const isOpen = staysOpen(model.value, row.field!)
    return { ...row, star: row.star && !isOpen, editable: () => isOpen }
  }

  /** The named rows in their order; a row of the screen's own stands among them as it is. */
  return (
    title: string,
    entries: readonly (RowName | FormRow<Model>)[],
    shown?: (form: Model) => boolean,
  ): FormSection<Model> => ({
    title,
    shown,
    rows: entries.map(entry => (typeof entry === 'string' ? named(entry) : entry)),
  })
}

/** Builds a section of the form from the names of its rows. */
export type PartnerSection<Model extends PartnerForm> = ReturnType<typeof usePartnerRows<Model>>
