// Units, and what they make of each other.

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
