// Dates in local time, amounts and numbers as the business writes them.
const two = (value: number) => String(value).padStart(2, '0')

/** Records may lack a time: it reads as the empty text. */
type Time = number | string | Date | null | undefined

/** yyyy-MM-dd HH:mm:ss, or yyyy-MM-dd. */
export function formatDateTime(time: Time, dateOnly = false) {
  if (!time) return ''
  const date = new Date(time)
  const day = `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
  return dateOnly
    ? day
    : `${day} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`
}
/** yyyy-MM-dd HH:mm */
export const formatDateTime2 = (time: Time) => formatDateTime(time).slice(0, 16)
/** HH:mm */
export const formatDateTime3 = (time: Time) => formatDateTime(time).slice(11, 16)

/** The local time that a text such as 2018-7-5 or 2018-07-05 09: 03 names; NaN for anything else. */
export function formatTimeStamp(text: string) {
  const [, year, month, day, hour = 0, minute = 0, second = 0] =
    /^\s*(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:\s+(\d{1,2}):\s*(\d{1,2})(?::\s*(\d{1,2}))?)?\s*$/.exec(
      text,
    ) ?? []
  return year ? new Date(+year, +month - 1, +day, +hour, +minute, +second).getTime() : NaN
}

/** One for each count of decimals, made when it is needed first: a browser takes long for that. */
const money: Record<number, Intl.NumberFormat> = {}

/** At most three decimals, with thousands commas. */
export function formatMoney(amount: number | string | null | undefined, decimals = 3) {
  if (amount === null || amount === undefined) return ''
  money[decimals] ??= new Intl.NumberFormat('en', { maximumFractionDigits: decimals })
  return money[decimals].format(Number(amount) || 0).replace(/^-0$/, '0')
}
/** A unit price to its last decimal: one for a kilogram may have more than one for a ton. */
export const formatPrice = (price: number | string | null | undefined) => formatMoney(price, 7)

/** The amount that formatMoney shows, as a number. */
export const formatMoneyNum = (amount: number | string | null | undefined) =>
  Number(formatMoney(amount).replaceAll(',', ''))

/** One for each count of decimals. */
const fixed: Record<number, Intl.NumberFormat> = {}

/** A fixed number of decimals; halves go upward. */
export function FormatNumber(value: number | string, decimals = 2) {
  const places = decimals >= 1 && decimals <= 20 ? decimals : 2
  const number = typeof value === 'number' ? value : parseFloat(value.replace(/[^\d.-]/g, ''))
  fixed[places] ??= new Intl.NumberFormat('en', {
    minimumFractionDigits: places,
    maximumFractionDigits: places,
    useGrouping: false,
    roundingMode: 'halfCeil',
  })
  return fixed[places].format(number || 0)
}

/** A Chinese keyboard may write digits, Latin letters and their signs as wide as characters. */
export const narrow = (typed: string) =>
  typed.replace(/[！-～]/g, wide => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))

/** A typed number without its thousands commas, and with the zero before its point; any other text stays as it is. */
export function plainNumber(typed: string) {
  const text = narrow(typed)
  const hasCommas = /^\s*-?\d{1,3}(,\d{3})+(\.\d*)?\s*$/.test(text)
  return hasCommas ? text.replaceAll(',', '') : text.replace(/^\s*\.(?=\d+\s*$)/, '0.')
}

const numberKinds = {
  '1': { whole: 8, decimals: 3 }, // unit prices
  '2': { whole: 6, decimals: 4 }, // quantities
  '3': { whole: 4, decimals: 4 }, // exchange rates
}

/** "true", or what is wrong with a typed price, quantity or rate; records may lack one. */
export function checkNumber(value: string | number | null, kind: keyof typeof numberKinds) {
  value ??= ''
  const number = Number(value)
  if (Number.isNaN(number)) return '不是数字'
  if (kind === '1' && value === '') return '不能为空'
  if (number < 0) return '不能小于0'
  const { whole, decimals } = numberKinds[kind]
  const [digits, exponent = 0] = String(number).split('e')
  const places = Math.max(0, (digits.split('.')[1]?.length ?? 0) - Number(exponent))
  if (number >= 10 ** whole || places > decimals) return `最多${whole}位整数，${decimals}位小数`
  if (kind === '3' && value !== '' && number === 0) return '不能为0'
  return 'true'
}

/** What may stand in a number field while it is typed. */
export const rules = {
  decimal3: /^\d+(\.\d{0,3})?$/,
  decimal4: /^\d+(\.\d{0,4})?$/,
}
