// The dictionaries and code tables that the forms choose from.
import type { CodeDetailEntry, DictEntry } from '../src/records/codes.ts'
import { body, ok, refuse, type Family } from './server.ts'

/**
 * The code is the place in the text, counted from "1", so a name put in the middle shifts the
 * codes of all after it, and records that hold them change their meaning. A name cannot contain a
 * space.
 */
const numbered = (names: string): DictEntry[] =>
  names.split(' ').map((desc, i) => ({ code: String(i + 1), desc }))

const dictionaries: Record<string, DictEntry[] | undefined> = {
  region: numbered('华东 华南 华北 华中 西南 西北 东北 海外'),
  kind: ['战略客户', '重点客户', '普通客户', '潜在客户'].map((desc, i) => ({
    code: 'ABCD'[i],
    desc,
  })),
  nature: numbered('终端客户 贸易客户 代工客户'),
  trade: numbered('汽车零部件 家用电器 电子电气 包装 建材 医疗器械'),
  deliveryMode: numbered('送货上门 客户自提 第三方物流 工厂直发'),
  payMode: numbered('款到发货 货到付款 月结30天 月结60天 承兑汇票'),
  machineFactory: numbered(
    '东江汽车 华晟汽车 远航新能源 江淮客车 南岭汽车 启明汽车 北川重卡 星河电动',
  ),
}

/** An industry belongs to one of the groups that a region code asks for. */
interface TableEntry extends CodeDetailEntry {
  /**
   * Given only to the entries of DATA.Business. In the other tables it is undefined, so asking
   * them for a group leaves nothing.
   */
  cvParm1?: string
}

/**
 * Pads the place to two digits: the second name under "C" becomes "C02". The prefix keeps apart
 * the runs that are joined in one table.
 */
const coded = (prefix: string, names: string, cvParm1?: string): TableEntry[] =>
  names
    .split(' ')
    .map((cvName, i) => ({ cvCode: `${prefix}${String(i + 1).padStart(2, '0')}`, cvName, cvParm1 }))

/**
 * The platform supplies the Chinese country names. For a well-formed code it doesn't know, it
 * returns the code itself, so a name is there in either case.
 */
const countryNames = new Intl.DisplayNames('zh-CN', { type: 'region' })
const countries =
  'CN HK MO JP KR SG MY TH VN ID PH IN PK BD AE SA IR TR IL EG ZA NG KE GB FR DE IT ES PT NL BE CH AT SE NO DK FI PL CZ HU RO RU UA KZ US CA MX BR AR CL PE CO AU NZ'

/**
 * Codes are unique only within a table: "P01" is a kind of business and also a way to pay. A
 * lookup therefore needs the name of the table as well.
 */
const codeTables: Record<string, TableEntry[] | undefined> = {
  'DATA.PRoleClass': coded('R', '直接客户 间接客户 原料供应商 加工供应商 物流供应商'),
  'DATA.PartnerNature': coded(
    'N',
    '国有企业 民营企业 外商独资企业 中外合资企业 股份制企业 个体工商户',
  ),
  'DATA.CountryCode': countries
    .split(' ')
    .map(cvCode => ({ cvCode, cvName: countryNames.of(cvCode)! })),
  'DATA.Business': [
    ...coded('C', '汽车内饰 汽车外饰 发动机周边 车灯 新能源电池包', 'SP6'),
    ...coded('E', '家用电器 电子电气 办公设备 电动工具 照明', 'SP5'),
    ...coded('P', '薄膜包装 管材 日用品 医疗器械 玩具', 'SP1'),
  ],
  'DATA.PayMode': coded('P', '款到发货 货到付款 月结30天 月结60天 月结90天 银行承兑汇票 信用证'),
}

/** The name that stands for a code in a dictionary or a code table. */
export const codeName = (table: string, code?: string | number | null) =>
  dictionaries[table]?.find(entry => entry.code === String(code))?.desc ??
  codeTables[table]?.find(entry => entry.cvCode === String(code))?.cvName ??
  ''

export const codesApi: Family = api => {
  for (const path of [
    '/dict/list/cn/:type',
    '/dict/getAll/:type',
    '/sys/dict/getAll/:type',
  ] as const) {
    // A type without a dictionary is handed on to later handlers, unlike an unknown code table
    // below, which is refused.
    api.get(path, async (c, next) => {
      const entries = dictionaries[c.req.param('type')]
      return entries ? ok(c, entries) : next()
    })
  }
  api.post('/codeDetail/getCodeDetails', async c => {
    const { ctCode = '', cvParm1 } = await body<{ ctCode: string; cvParm1: string }>(c)
    const entries = codeTables[ctCode]
    return entries
      ? ok(
          c,
          entries.filter(entry => !cvParm1 || entry.cvParm1 === cvParm1),
        )
      : refuse(c, '没有该代码表')
  })
}
