// The form rows that customers and suppliers share. A screen names the rows it shows, section by section.
import { ref, type Ref } from 'vue'
import { clearLocVal } from '@/platform/store'
import type { DictEntry } from '@/records/codes'
import type { CustomerPool } from '@/records/member'
import { blank, useFormPickers, type FormRow, type FormSection } from './forms'
import { handOver } from './handOff'
import { noNetwork, usePage } from './page'
import { callAjaxService, succeeded } from './request'
import { isAdmin } from './rights'

/** The values of the form. Each choice keeps its code and the name that is shown. */
export interface PartnerForm {
  custType?: string; custTypeName?: string
  supType?: string; supTypeName?: string
  fullName: string
  region: string; regionName?: string
  deptId: number | string; deptName: string
  poolId: number | string; poolName?: string
  resClass?: string; resClassName?: string
  nature: string; natureName?: string
  country?: string; countryName?: string
  /** The code of a Chinese province, or the typed name of one elsewhere. */
  addressCode: string
  trade?: string; tradeName?: string
  kind?: string; kindName?: string
  payMode: string; payModeName?: string
  scope: string; regTime: string; regCapital: string; coveredArea: string; employees: string
  locations: string; contactDept?: string; tel?: string; faxNo: string; webSite: string; city?: string; licenseNo?: string
  inventoryOfDay?: string; procurementMode: string; coverArea?: string
  injeMachNum?: string; extrMachSnum?: string; extrMachDnum?: string
  category?: string; purpose?: string; lowPeakSeason?: string; salesRate?: string; downTrend?: string
  deliveryMode: string; intro: string
  /** Narrows the industries that are offered. */
  nsCode?: string
}

type ChoiceField = 'custType' | 'supType' | 'region' | 'kind' | 'resClass' | 'nature' | 'country' | 'trade' | 'payMode'

export const isFactory = ({ custType }: PartnerForm) => custType === '1'

/** The pools of the user; a query that failed is asked again by the next tap on the row. */
export function usePools(loaded: (pools: DictEntry[]) => void = () => {}) {
  const pools = ref<DictEntry[]>([])
  const load = () => callAjaxService<CustomerPool[]>('POST', 'custpool/list/filteruser', {}, true, reply => {
    if (!succeeded(reply)) return
    pools.value = (reply.data ?? []).filter(pool => pool.poolName).map(pool => ({ code: String(pool.id), desc: pool.poolName }))
    loaded(pools.value)
  })
  load()
  return { pools, load }
}

interface PartnerRows {
  word: '客户' | '供应商'
  /** Whether the rows that the approval state binds can be changed. */
  unlocked?: () => boolean
  /** A new record takes one of the user's pools; an existing one stays in its own. */
  isNew?: boolean
  star: string[]
  /** What a tap on the province row does for a Chinese address. */
  pickProvince?: () => void
  provinceName?: () => string
}

export function usePartnerRows<Model extends PartnerForm>(model: Ref<Model>, options: PartnerRows) {
  const { word, unlocked = () => true, isNew = false, star, pickProvince, provinceName } = options
  const { noticeMsg, openWin } = usePage()
  const { openChoose, openCodeChoose, openDept } = useFormPickers()
  const { pools, load: loadPools } = usePools(([first, ...others]) => {
    if (isNew && first && !others.length) Object.assign(model.value, { poolId: first.code, poolName: first.desc })
  })
  const admin = isAdmin()

  const choose = (field: ChoiceField) => (code: string, name: string) => {
    Object.assign(model.value, { [field]: code, [`${field}Name`]: name })
    if (field === 'country') model.value.addressCode = ''
  }
  const named = (field: ChoiceField) => (form: Model) => form[field] ? form[`${field}Name`] : ''
  const fromDictionary = (label: string, field: ChoiceField, dictionary: string = field): FormRow<Model> => ({
    label, kind: 'pick', text: named(field), pick: () => openChoose(label, dictionary, entry => choose(field)(entry.code, entry.desc)),
  })
  const fromTable = (label: string, field: ChoiceField, table: string): FormRow<Model> => ({
    label, kind: 'pick', text: named(field),
    pick: () => openCodeChoose(label, table, entry => choose(field)(entry.cvCode, entry.cvName), model.value.nsCode),
  })
  const text = (label: string, field: keyof PartnerForm, max = 200, more: Partial<FormRow<Model>> = {}): FormRow<Model> =>
    ({ label, field, max, ...more })

  function duplicate() {
    const { poolId, fullName } = model.value
    if (isNew && blank(poolId)) return noticeMsg.ShowPromptMsg('请选择所属公海')
    handOver('searchObj', {
      source: 'duplicate', poolId, fullname: fullName, placeholder: '请在输入框内输入关键词',
      pageName: word === '客户' ? 'SearchCustomer_content' : 'SearchSupplier_content',
    })
    openWin('Duplicate', 'Search/Duplicate')
  }

  const rows = {
    custType: fromDictionary('客户类型', 'custType'),
    supType: fromDictionary('供应商类型', 'supType'),
    fullName: text(`${word}名称`, 'fullName', 255, { placeholder: '必填', link: { text: '查重', run: duplicate } }),
    region: fromDictionary('所属区域', 'region'),
    deptId: {
      label: '所属部门', kind: 'pick', text: form => form.deptName, open: () => admin,
      pick: () => openDept(model.value, dept => Object.assign(model.value, { deptId: dept.id, deptName: dept.name })),
    },
    poolId: {
      label: '所属公海', kind: 'pick', text: form => form.poolName, open: () => isNew && pools.value.length !== 1,
      pick: () => pools.value.length
        ? openChoose('所属公海', 'CustomerPool', pool => Object.assign(model.value, { poolId: pool.code, poolName: pool.desc }), pools.value)
        : loadPools(),
    },
    resClass: fromTable(`${word}属性`, 'resClass', 'DATA.PRoleClass'),
    nature: fromTable('企业性质', 'nature', 'DATA.PartnerNature'),
    country: fromTable('国家', 'country', 'DATA.CountryCode'),
    province: { label: '省', kind: 'pick', text: () => provinceName?.(), pick: pickProvince, shown: form => form.country === 'CN' },
    foreignProvince: text('省', 'addressCode', 30, { shown: form => form.country !== 'CN' }),
    trade: fromTable('行业', 'trade', 'DATA.Business'),
    kind: fromDictionary('客户级别', 'kind'),
    payMode: fromTable('付款方式', 'payMode', 'DATA.PayMode'),
    scope: text('经营范围', 'scope'),
    regTime: { label: '成立时间', field: 'regTime', kind: 'date' },
    regCapital: text('注册资金', 'regCapital'),
    coveredArea: text('建筑面积', 'coveredArea'),
    employees: text('员工人数', 'employees'),
    locations: text(word === '客户' ? '客户地址' : '地址', 'locations', isNew && word === '客户' ? 50 : 2000),
    contactDept: text('对接部门', 'contactDept', 50),
    tel: text('电话', 'tel', 32, { inputmode: 'tel' }),
    faxNo: text('传真号', 'faxNo', 32, { inputmode: 'tel' }),
    webSite: text('网址', 'webSite', 200, { inputmode: 'url' }),
    city: text('城市', 'city'),
    licenseNo: text('工商执照', 'licenseNo', 60),
    inventoryOfDay: text('日常库存量', 'inventoryOfDay', 80),
    procurementMode: text('采购模式', 'procurementMode'),
    coverArea: text('业务覆盖地区', 'coverArea'),
    injeMachNum: text('塑机台数', 'injeMachNum', 11, { inputmode: 'decimal', shown: isFactory }),
    extrMachSnum: text('挤出机台数（单螺杆）', 'extrMachSnum', 11, { inputmode: 'decimal', shown: isFactory }),
    extrMachDnum: text('挤出机台数（双螺杆）', 'extrMachDnum', 11, { inputmode: 'decimal', shown: isFactory }),
    category: text('产品种类', 'category', 200, { shown: isFactory }),
    purpose: text('用途', 'purpose', 200, { shown: isFactory }),
    lowPeakSeason: text('淡旺季分布', 'lowPeakSeason', 200, { shown: isFactory }),
    salesRate: text('内外销比例', 'salesRate', 200, { shown: isFactory }),
    downTrend: text('下游发展趋势', 'downTrend', 200, { shown: isFactory }),
    deliveryMode: text('交货方式', 'deliveryMode'),
    intro: text('简介', 'intro', 300, { kind: 'area' }),
  } satisfies Record<string, FormRow<Model>>

  type RowName = keyof typeof rows
  const boundByApproval: RowName[] = ['fullName', 'resClass', 'nature', 'country', 'province', 'foreignProvince', 'locations', 'trade', 'payMode']
  const all: Record<string, FormRow<Model>> = rows
  for (const name of boundByApproval) all[name].open = unlocked
  for (const name in all) all[name].star = star.includes(name)
  if (isNew) for (const name of ['supType', 'region', 'poolId']) all[name].placeholder = '点击选择（必填）'

  return {
    pools,
    /** The named rows in their order; a row of the screen's own stands among them as it is. */
    section: (title: string, names: (RowName | FormRow<Model>)[], shown?: (form: Model) => boolean): FormSection<Model> =>
      ({ title, shown, rows: names.map(name => typeof name === 'string' ? all[name] : name) }),
  }
}

/** Asks whether another record of the pool has this name already; answers whether it is free. */
export function useNameCheck(kind: 'customer' | 'supplier', taken: string) {
  const { noticeMsg } = usePage()
  return (form: PartnerForm, id?: number | string) => new Promise<boolean>(free => {
    const fail = (text: string) => { noticeMsg.ShowPromptMsg(text); free(false) }
    callAjaxService<{ message: string }[] | null>('POST', `${kind}/exist`, { fullName: form.fullName.trim(), poolId: form.poolId, id }, true,
      reply => succeeded(reply) ? free(true) : fail(Number(reply.status) === 400 && reply.data?.[0]?.message || taken),
      () => fail(noNetwork))
  })
}

/** Creates a partner. Then the list shows him, and the windows of his creation close. */
export function useCreation(kind: 'customer' | 'supplier') {
  const { ask, closeWin, closeWindows, successMsg, ueppScript, windowName } = usePage()
  const [word, name] = kind === 'customer' ? ['客户', 'Customer'] : ['供应商', 'Supplier']
  return async (record: object) => {
    const reply = await ask('POST', kind, record, { loading: `${word}创建中……` })
    if (!reply) return
    successMsg.ShowPromptMsg(`${word}创建成功！`)
    ueppScript(`${name}List`, 'content', 'reloadData()')
    clearLocVal('AddressArr')
    closeWindows(...[`Add${name}`, 'Upload', 'AddDemand', 'AddContact'].filter(step => step !== windowName))
    await closeWin(300)
  }
}

const digitsAndDashes = /^[\d\\-]+$/
export const isPhone = (text?: string) => blank(text) || digitsAndDashes.test(text!)

