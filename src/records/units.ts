// Units, and what they make of each other.
import { amountOf, type Figure } from './money.ts'

export interface Unit {
  code: string
  name: string
}

/** What goods are weighed in, in grams. */
const weights = new Map([
  ['公吨', 1_000_000],
  ['千克', 1000],
  ['克', 1],
])
/** Anything else is counted. */
export const isWeight = (unit?: string | null) => weights.has(unit ?? '')

/** How many of the one unit make one of the other; 1 for what is counted. */
export function ratio(one: string, other: string) {
  const [small, large] = [weights.get(one), weights.get(other)]
  return small && large ? large / small : 1
}

/** Exact for tons and kilograms, whatever has been typed. What is no number stays as it is. */
const times = <Known extends Figure>(figure: Known, factor: number) =>
  Number(figure) ? amountOf(figure, factor, 7) : figure

/** The same goods in another unit: more of a smaller one, each for less. */
export const quantityIn = <Known extends Figure>(unit: string, quantity: Known, former: string) =>
  times(quantity, ratio(unit, former))
export const priceIn = <Known extends Figure>(unit: string, price: Known, former: string) =>
  times(price, ratio(former, unit))
