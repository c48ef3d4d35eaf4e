// Figures as the charts write them.

/** With thousands commas and two decimals, which are cut, not rounded; those of a whole number are left out. */
export function formatMoneya(amount: number | string) {
  const text = String(amount)
  if (/[^\d.]/.test(text) || !Number(text)) return '0'
  const [whole, decimals = ''] = text.split('.')
  const cut = `${decimals}00`.slice(0, 2)
  const grouped = (whole || '0').replace(/\B(?=(\d{3})+$)/g, ',')
  return cut === '00' ? grouped : `${grouped}.${cut}`
}

/** From ten thousand on a value counts in 万, which stands below a long number. */
function inWan(value: number, small: (value: number) => string) {
  if (value < 10_000) return small(value)
  const number = formatMoneya(value / 10_000)
  return number.length < 8 ? `${number}万` : `${number}\n万`
}
export const WanAxisFormatter = (value: number) => inWan(value, formatMoneya)
/** The label of a bar has no thousands commas. */
export const barLabel = (value: number | string) => inWan(Number(value), () => String(value))

export const TonneLabel = (value: number | string) => `${value || 0}公吨`

/** Names longer than `longest` characters keep their beginning. */
const cut = (name: string, longest: number, kept = longest) =>
  name.length > longest ? `${name.slice(0, kept)}...` : name
export const ShortCategoryLabel = (name: string) => cut(name, 6)
export const chipLabel = (name: string) => cut(name, 9)
export const legendLabel = (name: string) => cut(name, 10, 9)

/** The top of a value axis: the first two digits of the largest amount, and one more. */
export function AxisMaximumRule(amounts: number[]) {
  const largest = String(Math.ceil(Math.max(0, ...amounts)))
  const head = Number(largest.slice(0, 2)) + 1
  return head * 10 ** Math.max(0, largest.length - 2)
}

/** About how wide a line is, by the size of its letters: Chinese signs are square, digits a little more than half of that. */
const widthOfLine = (line: string) =>
  [...line].reduce((sum, sign) => sum + (sign > 'ÿ' ? 1 : 0.6), 0)
export const widthOf = (text: string) => Math.max(...text.split('\n').map(widthOfLine))
