// Prices, quantities and sums in exact decimals: what stands on screen is what the server adds up.
export type Figure = number | string | null | undefined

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

/** In steps of the last decimal; halves go away from zero. */
function rounded({ steps, places }: ReturnType<typeof exact>, decimals: number) {
  if (places <= decimals) return steps * power(decimals - places)
  const unit = power(places - decimals)
  return (steps + (steps < 0n ? -unit : unit) / 2n) / unit
}

/** Price times quantity, rounded to three decimals unless others are asked for. */
export function amountOf(price: Figure, quantity: Figure, decimals = 3) {
  const one = exact(price)
  const other = exact(quantity)
  const product = { steps: one.steps * other.steps, places: one.places + other.places }
  return Number(rounded(product, decimals)) / 10 ** decimals
}

/** The sum of amounts, each of which counts with three decimals. */
export const sumOf = (amounts: Figure[]) =>
  Number(amounts.reduce((sum, amount) => sum + rounded(exact(amount), 3), 0n)) / 1000
