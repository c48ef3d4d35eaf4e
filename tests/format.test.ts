/*
 * Pins down how amounts, prices, dates and typed numbers become text and are read back, mostly as
 * tables of input and expected result. No test prepares state for another, so their order is free.
 * Text that is no number gives zero in the money functions, while checkNumber answers with a
 * message.
 */
import { expect, test } from 'vitest'
import {
  checkNumber,
  formatDateTime,
  formatMoney,
  formatMoneyNum,
  FormatNumber,
  formatPrice,
  formatTimeStamp,
  plainNumber,
} from '@/core/format'

// Three decimals at most, halves rounded up: 999.9995 becomes 1,000. Text with a comma counts as
// no number here and gives 0, but null gives an empty text.
test.each([
  [10000.1255, '10,000.126'],
  [1234567.891, '1,234,567.891'],
  [1.5, '1.5'],
  [1.05, '1.05'],
  [0.0005, '0.001'],
  [0.0004, '0'],
  [999.9995, '1,000'],
  [1.0005, '1.001'],
  [4109.2255, '4,109.226'], // its thousandfold, too, is stored below the half
  [-1234.56, '-1,234.56'],
  ['abc', '0'],
  ['1,234', '0'],
  ['', '0'],
  [null, ''],
])('the amount %s reads %s', (amount, text) => expect(formatMoney(amount)).toBe(text))

test('a price has all its decimals, which a sum has not', () => {
  expect([formatPrice(1234.250555), formatMoney(1234.250555)]).toEqual([
    '1,234.250555',
    '1,234.251',
  ])
})

test('an amount that is added up is the one that is shown', () => {
  expect([1.12, 10000.1255, 0.1 + 0.2, -1.5, 'abc'].map(formatMoneyNum)).toEqual([
    1.12, 10000.126, 0.3, -1.5, 0,
  ])
})

// Decimals left out, 0 or 21 fall back to two. A half goes to the greater number: 1.25 gives 1.3,
// but -1.25 gives -1.2.
test.each([
  [1.9999, 3, '2.000'],
  [12.3, 4, '12.3000'],
  ['1,234.5', undefined, '1234.50'],
  [1.25, 1, '1.3'],
  [-1.25, 1, '-1.2'],
  ['abc', 3, '0.000'],
  [5, 0, '5.00'],
  [5, 21, '5.00'],
  [0.0000001, 3, '0.000'],
  [0.5005, 3, '0.501'], // its thousandfold is stored below the half
])('%s with %s decimals is %s', (value, decimals, text) =>
  expect(FormatNumber(value, decimals)).toBe(text),
)

// The answer is a text even when the number is accepted, so callers must compare it with 'true'; a
// message is truthy as well.
test.each([
  ['99999999.999', '1', 'true'],
  ['100000000', '1', '最多8位整数，3位小数'],
  ['1.2345', '1', '最多8位整数，3位小数'],
  ['1.5000', '1', 'true'],
  ['', '1', '不能为空'],
  ['  ', '1', 'true'],
  ['0.0000001', '1', '最多8位整数，3位小数'],
  ['', '2', 'true'],
  ['-1', '2', '不能小于0'],
  ['0', '3', '不能为0'],
  [null, '3', 'true'],
  ['6.12345', '3', '最多4位整数，4位小数'],
  ['abc', '3', '不是数字'],
] as const)('the number "%s" of kind %s: %s', (value, kind, message) =>
  expect(checkNumber(value, kind)).toBe(message),
)

test.each([
  ['23,600', '23600'],
  ['-1,234,567.89', '-1234567.89'],
  ['1，000', '1000'], // as a Chinese keyboard has it
  ['１２．５', '12.5'],
  ['0.5', '0.5'],
  ['23,60', '23,60'],
  ['1234,567', '1234,567'],
  ['1,5', '1,5'],
  ['.25', '0.25'],
  ['.', '.'],
])('what is typed as %s is read as %s', (typed, number) => expect(plainNumber(typed)).toBe(number))

test('dates travel both ways in local time', () => {
  const time = formatTimeStamp('2018-07-05 09: 03')
  expect(formatDateTime(time)).toBe('2018-07-05 09:03:00')
  expect(formatTimeStamp('2018-7-5')).toBe(formatTimeStamp('2018-07-05'))
  expect(formatTimeStamp('')).toBeNaN()
})
