// The lines of the amount charts, one for each currency.
import { formatMoneyNum } from '@/core/format'
import type { OrderLineAmountRow } from '@/records/figures'
import type { Line } from './LineChart.vue'

interface Currency extends Pick<Line, 'name' | 'colour' | 'dash'> {
  field: Exclude<keyof OrderLineAmountRow, 'dateFormat'>
}
const dollars: Currency = { name: '美元', field: 'dollarAmount', colour: '#e086fb', dash: '16 8' }
const yuan: Currency = { name: '元', field: 'rmbAmount', colour: '#248fe5', dash: 'none' }
const euros: Currency = { name: '欧元', field: 'euroAmount', colour: '#addd79', dash: '4 7' }

function lineOf(rows: OrderLineAmountRow[], { field, ...line }: Currency): Line {
  const amounts = rows.map(row => Number(row[field]) || 0)
  const total = formatMoneyNum(amounts.reduce((sum, amount) => sum + amount, 0))
  return { ...line, legend: `${line.name}  ${total}`, amounts: amounts.map(formatMoneyNum) }
}

const usedIn = (rows: OrderLineAmountRow[], currencies: Currency[]) =>
  currencies.filter(({ field }) => rows.some(row => Number(row[field])))

/** The currencies that something was ordered in; nothing at all counts in yuan. */
export function linesOf(rows: OrderLineAmountRow[]) {
  const used = usedIn(rows, [dollars, yuan, euros])
  return (used.length ? used : [yuan]).map(currency => lineOf(rows, currency))
}

/** Dollars and yuan stand there whether there were any or not. */
export const homeLines = (rows: OrderLineAmountRow[]) =>
  [dollars, { ...yuan, name: '人民币' }, ...usedIn(rows, [euros])].map(currency =>
    lineOf(rows, currency),
  )
