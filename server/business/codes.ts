// The dictionaries and code tables that the forms choose from.
import type { CodeDetailEntry, DictEntry } from '../../src/records/codes.ts'
import type { ProductCategory } from '../../src/records/product.ts'
import type { Unit } from '../../src/records/units.ts'
import { developmentStages } from './developmentStages.ts'

/**
 * The position makes the code, counted from "1": '华东 华南' gives 华东 "1" and 华南 "2". Add new names at
 * the end, since one put in between shifts the codes after it, and stored codes would then read as
 * other entries. A name can't contain a space.
 */
const numbered = (names: string): DictEntry[] =>
  names.split(' ').map((desc, i) => ({ code: String(i + 1), desc }))

/** Engineering orders number the currencies; car orders and the filters of lists name them. */
export const currencies = [
  { number: '1', code: 'RMB', name: '人民币', unit: '元', rate: 1 },
  { number: '2', code: 'USD', name: '美元', unit: '美元', rate: 7.12 },
  { number: '3', code: 'EUR', name: '欧元', unit: '欧元', rate: 7.85 },
  { number: '4', code: 'HKD', name: '港币', unit: '港元', rate: 0.91 },
  { number: '5', code: 'JPY', name: '日元', unit: '日元', rate: 0.048 },
]
/** A draft may not have any yet. */
const undecided = { number: '', code: '', name: '', unit: '', rate: 1 }
/**
 * Either key finds the same entry: "2" and "USD" both give 美元. An unknown key gives the undecided
 * entry, whose rate of 1 equals that of RMB, so approversFor treats an undecided currency as paid
 * at home.
 */
export const currencyOf = (key: string) =>
  currencies.find(({ number, code }) => number === key || code === key) ?? undecided

/** The companies of the group that buy and sell. */
export const companies = [
  { companyCode: '1000', companyName: '华东材料贸易有限公司', tradeRequired: '0', currency: '1' },
  {
    companyCode: '2000',
    companyName: '华东材料贸易（香港）有限公司',
    tradeRequired: '1',
    currency: '2',
  },
  {
    companyCode: '3000',
    companyName: '华东材料贸易（新加坡）有限公司',
    tradeRequired: '1',
    currency: '2',
  },
]
/**
 * A missing or unknown code gives an empty name.
 */
export const companyName = (code = '') =>
  companies.find(({ companyCode }) => companyCode === code)?.companyName ?? ''

/**
 * Keyed by the type that dictName is asked for. The price units hold each currency twice, under
 * its number and under its code, so that a value in either form finds its name.
 */
export const dictionaries = new Map<string, DictEntry[]>([
  ['region', numbered('华东 华南 华北 华中 西南 西北 东北 海外')],
  [
    'kind',
    [
      { code: 'A', desc: '战略客户' },
      { code: 'B', desc: '重点客户' },
      { code: 'C', desc: '普通客户' },
      { code: 'D', desc: '潜在客户' },
    ],
  ],
  ['nature', numbered('终端客户 贸易客户 代工客户')],
  ['trade', numbered('汽车零部件 家用电器 电子电气 包装 建材 医疗器械')],
  ['deliveryMode', numbered('送货上门 客户自提 第三方物流 工厂直发')],
  ['payMode', numbered('款到发货 货到付款 月结30天 月结60天 承兑汇票')],
  [
    'machineFactory',
    numbered('东江汽车 华晟汽车 远航新能源 江淮客车 南岭汽车 启明汽车 北川重卡 星河电动'),
  ],
  ['currency', currencies.map(({ number, name }) => ({ code: number, desc: name }))],
  [
    'priceUnit',
    currencies.flatMap(({ number, code, name }) => [
      { code: number, desc: name },
      { code, desc: name },
    ]),
  ],
  [
    'tradeClause',
    [
      { code: 'EXW', desc: 'EXW 工厂交货' },
      { code: 'FOB', desc: 'FOB 装运港船上交货' },
      { code: 'CIF', desc: 'CIF 成本加保险费加运费' },
      { code: 'DDP', desc: 'DDP 完税后交货' },
    ],
  ],
  ['profitCenter', numbered('改性塑料中心 工程塑料中心 通用塑料中心')],
])

/** Some entries belong to a group, such as industries to those that a region code asks for, or to another entry. */
interface TableEntry extends CodeDetailEntry {
  /**
   * The group: a region code such as 'SP6' for industries, the customer type for development
   * stages.
   */
  cvParm1?: string
  /**
   * Set by the development stages: "0" for a stage, the code of its stage for an objective.
   */
  cvParm2?: string
}

/**
 * With the prefix 'C' and the group 'SP6', the first two names get C01 and C02, both with cvParm1
 * 'SP6'. Without a group, cvParm1 stays undefined.
 */
const coded = (prefix: string, names: string, cvParm1?: string): TableEntry[] =>
  names.split(' ').map((cvName, i) => {
    const number = String(i + 1).padStart(2, '0')
    return { cvCode: prefix + number, cvName, cvParm1 }
  })

const countryNames = new Intl.DisplayNames('zh-CN', { type: 'region' })
/**
 * A well-formed code without a known name comes back as itself, so the result is never undefined.
 * A malformed one throws while the module loads.
 */
const countries = (codes: string): TableEntry[] =>
  codes.split(' ').map(cvCode => ({ cvCode, cvName: countryNames.of(cvCode)! }))

/**
 * Codes need to be unique only within their table, as codeName takes the first match there: P01 is
 * both a pay mode and an industry. The three runs of industries each start at 01, so their
 * prefixes have to differ. The order of the units matters too, because eitherWeight names the
 * first two by code.
 */
export const codeTables = new Map<string, TableEntry[]>([
  ['DATA.PRoleClass', coded('R', '直接客户 间接客户 原料供应商 加工供应商 物流供应商')],
  [
    'DATA.PartnerNature',
    coded('N', '国有企业 民营企业 外商独资企业 中外合资企业 股份制企业 个体工商户'),
  ],
  [
    'DATA.CountryCode',
    countries(
      'CN HK MO JP KR SG MY TH VN ID PH IN PK BD AE SA IR TR IL EG ZA NG KE GB FR DE IT ES PT NL BE CH AT SE NO DK FI PL CZ HU RO RU UA KZ US CA MX BR AR CL PE CO AU NZ',
    ),
  ],
  [
    'DATA.Business',
    [
      ...coded('C', '汽车内饰 汽车外饰 发动机周边 车灯 新能源电池包', 'SP6'),
      ...coded('E', '家用电器 电子电气 办公设备 电动工具 照明', 'SP5'),
      ...coded('P', '薄膜包装 管材 日用品 医疗器械 玩具', 'SP1'),
    ],
  ],
  ['DATA.PayMode', coded('P', '款到发货 货到付款 月结30天 月结60天 月结90天 银行承兑汇票 信用证')],
  ['DATA.UnitEnum', coded('U', '公吨 千克 克 包 桶 件 升')],
  [
    'DATA.DangerType',
    coded('D', '易燃液体 易燃固体 自燃物品 氧化性物质 有毒物质 腐蚀性物质 其他危险物质'),
  ],
  ['DATA.DevelopmentStage', developmentStages],
  [
    'DATA.CIQCode',
    [
      { cvCode: '3902100090', cvName: '初级形状的聚丙烯' },
      { cvCode: '3903309000', cvName: '初级形状的ABS树脂' },
      { cvCode: '3907400000', cvName: '初级形状的聚碳酸酯' },
      { cvCode: '3908101900', cvName: '初级形状的聚酰胺' },
      { cvCode: '3907101000', cvName: '初级形状的聚甲醛' },
    ],
  ],
])

/**
 * Ids count up from 301 in the order of the names: 改性聚丙烯 is 301, 阻燃剂 308. A name put in between
 * would renumber those after it.
 */
export const productCategories =
  '改性聚丙烯 改性ABS 塑料合金 改性尼龙 聚甲醛 聚碳酸酯 功能母粒 阻燃剂'
    .split(' ')
    .map((label, i): ProductCategory => ({ id: 301 + i, label }))

/**
 * Codes are compared as strings, so the number 1 wouldn't find "1". An unknown type or code gives
 * ''.
 */
export const dictName = (type: string, code: string) =>
  dictionaries.get(type)?.find(entry => entry.code === code)?.desc ?? ''

export const codeName = (table: string, code: string) =>
  codeTables.get(table)?.find(entry => entry.cvCode === code)?.cvName ?? ''

/** Tons and kilograms. */
const eitherWeight = ['U01', 'U02']
/** The units that goods in this one may be sold in: what is counted stays so. */
export const unitsFor = (unitCode = ''): Unit[] =>
  (eitherWeight.includes(unitCode) ? eitherWeight : [unitCode]).map(code => {
    // 'U02' leads to both U01 公吨 and U02 千克, but 'U05' only to 桶. An empty code still gives one
    // unit, with an empty name.
    return { code, name: codeName('DATA.UnitEnum', code) }
  })
