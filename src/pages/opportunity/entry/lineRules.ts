// What the price and the quantity of an opportunity's products have to be, and what they amount to.
import { blank, firstProblem } from '@/parts/form/forms'
import type { ChanceItem } from '@/records/chance'
import { amountOf, sumOf } from '@/records/money'
import { priceIn, quantityIn } from '@/records/units'
import { isTooLarge, isTooLong, tooLarge, tooLong, type Figure } from './figures'

/** A product is priced with a new opportunity, for one that has others already, in a copy, or once it is stored. */
export type LineUse = 'new' | 'added' | 'copy' | 'stored'

const price = { field: 'salePrice', name: '销售单价', decimals: 3 } as const
const quantity = { field: 'quantity', name: '数量', decimals: 4 } as const
export const lineFigures: Figure<'salePrice' | 'quantity'>[] = [price, quantity]

export const isForCar = ({ type }: ChanceItem) => Number(type) === 1
const isBelowCost = ({ salePrice, costPrice }: ChanceItem) => Number(salePrice) < Number(costPrice)
const isPlain = (value: unknown) => /^\d+(\.\d+)?$/.test(String(value).trim())

function usualProblems(line: ChanceItem, isExact: boolean) {
  const { salePrice } = line
  return {
    salePrice: firstProblem([
      [blank(salePrice), '请输入销售单价！'],
      [!(Number(salePrice) > 0), '销售单价必须为数字且大于0！'],
      [isForCar(line) && isBelowCost(line), '销售单价不能低于成本价格！'],
      [isTooLarge(salePrice), tooLarge(price)],
      [isExact && isTooLong(salePrice, price), tooLong(price)],
    ]),
    quantity: firstProblem([
      [blank(line.quantity), '请输入数量！'],
      [!(Number(line.quantity) > 0), '数量必须为数字且大于0！'],
      [isTooLarge(line.quantity), tooLarge(quantity)],
      [isExact && isTooLong(line.quantity, quantity), tooLong(quantity)],
    ]),
  }
}

/** Of car material nothing may be left of a stored product but its price. */
function storedCarProblems(line: ChanceItem) {
  const { salePrice } = line
  return {
    salePrice: firstProblem([
      [blank(salePrice), '请输入销售单价！'],
      [isTooLarge(salePrice), tooLarge(price)],
      [isBelowCost(line), '销售单价必须大于等于成本价格！'],
      [!isPlain(salePrice), '销售单价必须为数字且大于等于成本价格！'],
      [isTooLong(salePrice, price), tooLong(price)],
    ]),
    quantity: firstProblem([
      [blank(line.quantity), '请输入数量！'],
      [isTooLarge(line.quantity), tooLarge(quantity)],
      [!isPlain(line.quantity), '销售数量必须为数字且大于等于0！'],
      [isTooLong(line.quantity, quantity), tooLong(quantity)],
    ]),
  }
}

/** What is wrong with the price and the quantity. Of car material only the first product is looked at. */
export function lineProblems(
  line: ChanceItem,
  index: number,
  use: LineUse,
): { salePrice?: string; quantity?: string } {
  if (!isForCar(line)) return usualProblems(line, use === 'copy')
  if (index > 0 || use === 'added') return {}
  return use === 'stored' ? storedCarProblems(line) : usualProblems(line, true)
}

/** New car material is sold by its first product; the others only stand beside it, also those that come later. */
export const standsBeside = (line: ChanceItem, index: number, use: LineUse) =>
  isForCar(line) && (use === 'added' || (use === 'new' && index > 0))

/** The same goods in another unit than the one that had this code. */
export function changeUnit(line: ChanceItem, former: string) {
  const nameOf = (unit: string) => line.units.find(({ code }) => code === unit)?.name ?? ''
  const [unit, before] = [line.productUnitCode, former].map(nameOf)
  Object.assign(line, {
    quantity: quantityIn(unit, line.quantity, before),
    salePrice: priceIn(unit, line.salePrice, before),
    costPrice: priceIn(unit, line.costPrice, before),
  })
}

const trimmed = (typed: number | string) => (typeof typed === 'string' ? typed.trim() : typed)

/** The products as they are sent, with what each amounts to. */
export const countedLines = (lines: ChanceItem[], use: LineUse): ChanceItem[] =>
  lines.map((line, index) => {
    if (standsBeside(line, index, use)) return { ...line, quantity: 0, saleAmount: 0 }
    const salePrice = trimmed(line.salePrice)
    const quantity = trimmed(line.quantity)
    return { ...line, salePrice, quantity, saleAmount: amountOf(salePrice, quantity).toFixed(3) }
  })

export const totalOf = (lines: ChanceItem[], use: LineUse) =>
  sumOf(countedLines(lines, use).map(({ saleAmount }) => saleAmount))

const mostInAll = 10_000_000_000

/** The first thing that is wrong. */
export function linesProblem(lines: ChanceItem[], use: LineUse) {
  for (const [index, line] of lines.entries()) {
    const { salePrice, quantity } = lineProblems(line, index, use)
    if (salePrice || quantity) return salePrice ?? quantity
  }
  if (totalOf(lines, use) > mostInAll) return '计算总金额过大，请重新输入销售单价或者数量！'
}

/** What a stored product also says of its opportunity; without a cost there is no discount. */
export const joinedTo = (chanceId: number | string, line: ChanceItem) => ({
  ...line,
  chanceId,
  discount: Number(line.salePrice) / Number(line.costPrice),
})
