// Units, and what they make of each other.

/** What goods are weighed in, in kilograms. */
const weights = new Map([
  ['公吨', 1000],
  ['千克', 1],
])
/** How many of the one unit make one of the other; 1 for what is counted. */
export function ratio(one: string, other: string) {
  const [small, large] = [weights.get(one), weights.get(other)]
  return small && large ? large / small : 1
}
