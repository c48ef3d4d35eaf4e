// Prices, quantities and sums in exact decimals: what stands on screen is what the server adds up.
type Figure = number | string | null | undefined

const power = (exponent: number) => 10n ** BigInt(exponent)

/** A figure as whole steps of a decimal place; what is no number counts as 0. */
function exact(figure: Figure) {
  const number = Number(figure ?? 0)
  const [digits, exponent = 0] = String(Number.isFinite(number) ? number : 0).split('e')
  const [whole, fraction = ''] = digits.split('.')
  const places = fraction.length - Number(exponent)
  const steps = BigInt(whole + fraction)
  return places < 0 ? { steps: steps * power(-places), places: 0 } : { steps, places }
}

/** In thousandths; halves go away from zero. */
function thousandths({ steps, places }: ReturnType<typeof exact>) {
  if (places <= 3) return steps * power(3 - places)
  const unit = power(places - 3)
  return (steps + (steps < 0n ? -unit : unit) / 2n) / unit
}

/** Price times quantity, rounded to three decimals. */
export function amountOf(price: Figure, quantity: Figure) {
  const one = exact(price)
  const other = exact(quantity)
  const product = { steps: one.steps * other.steps, places: one.places + other.places }
  return Number(thousandths(product)) / 1000
}

/** The sum of amounts, each of which counts with three decimals. */
export const sumOf = (amounts: Figure[]) =>
  Number(amounts.reduce((sum, amount) => sum + thousandths(exact(amount)), 0n)) / 1000
