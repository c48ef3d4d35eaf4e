/*
 * These tables pin down the arithmetic of orders: amounts rounded to three decimals unless told
 * otherwise, sums without binary residue, and conversion between units that leaves the amount
 * unchanged.
 */
import { expect, test } from 'vitest'
import { amountOf, sumOf } from '@/records/money'
import { priceIn, quantityIn } from '@/records/units'

// Halves round away from zero, so 1.0005 gives 1.001 and -0.0005 gives -0.001. Texts count as
// numbers, and what cannot be read counts as 0.
test.each([
  [1.005, 100, 100.5],
  [0.3333, 3, 1],
  [1.0005, 1, 1.001], // stored just below the half
  ['12.345', '1000.0001', 12345.001],
  [-0.0005, 1, -0.001],
  [1e-7, 1e6, 0.1],
  [1e6, 1e6, 1e12],
  [8.1, 'abc', 0],
  [null, 3, 0],
])('%s times %s is %s', (price, quantity, amount) => {
  expect(amountOf(price, quantity)).toBe(amount)
})

test('a quantity has four decimals', () => {
  // The product is 0.03955, which the fourth decimal turns into 0.0396.
  expect(amountOf(0.0113, 3.5, 4)).toBe(0.0396)
})

test('a sum shows no binary fractions', () => {
  expect(sumOf([0.1, 0.2, '0.7', null, 1e9])).toBe(1_000_000_001)
  expect(sumOf(Array(1000).fill(0.001))).toBe(1)
})

// Three 公吨 at 8900 are 3000 千克 at 8.9, and both come to 26700. Unreadable or empty input is handed
// back as it was.
test.each([
  ['公吨', 3, 8900, '千克', 3000, 8.9],
  ['公吨', '0.0125', '9150.505', '千克', 12.5, 9.150505],
  ['千克', 12345.6789, 8.9, '公吨', 12.3456789, 8900],
  ['公吨', 'x', '', '千克', 'x', ''],
  ['桶', 4, 650, '桶', 4, 650],
])('%s: %s at %s each are the same in %s: %s at %s', (from, quantity, price, to, more, less) => {
  expect([quantityIn(to, quantity, from), priceIn(to, price, from)]).toEqual([more, less])
  expect(amountOf(more, less)).toBe(amountOf(quantity, price))
})
