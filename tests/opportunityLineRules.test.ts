/*
 * Runs single product lines through linesProblem for the uses new, copy and stored and compares
 * the message, with undefined meaning that the line passes. The later tests look at several lines
 * together: which of them count, how countedLines and totalOf arrive at their figures, and how
 * takeNeed fills in a quantity.
 */
import { describe, expect, test } from 'vitest'
import {
  countedLines,
  linesProblem,
  totalOf,
  type LineUse,
} from '@/pages/opportunity/entry/lineRules'
import type { ChanceItem } from '@/records/chance'
import { takeNeed } from '@/records/need'

/**
 * The cost of 10 decides many rows below: a price of 9 is below cost for a car, but passes for
 * engineering.
 */
const line = (type: number, salePrice: unknown, quantity: unknown, costPrice = 10) =>
  ({ type, salePrice, quantity, costPrice }) as ChanceItem
const [car, engineering] = [1, 2]

describe('a product is refused', () => {
  const belowCost = '销售单价不能低于成本价格！'
  // The form of a value matters too: 1.23456 as text has too many decimals, while the same value
  // as a number passes. The total has its own limit: 100,000 times 200,000 is refused, 100,000
  // times 100,000 is not.
  test.each<[LineUse, number, unknown, unknown, string | undefined]>([
    ['new', car, '', '', '请输入销售单价！'],
    ['new', car, '1a2', 1, '销售单价必须为数字且大于0！'],
    ['new', car, -1, 1, '销售单价必须为数字且大于0！'],
    ['new', car, '9.999', 1, belowCost],
    ['new', car, 10, ' ', '请输入数量！'],
    ['new', car, 10, 0, '数量必须为数字且大于0！'],
    ['new', car, 1_000_000, 1, undefined],
    ['new', car, '1000000.5', 1, '销售单价输入过大，请重新输入！'],
    ['new', car, 10, 1_000_001, '数量输入过大，请重新输入！'],
    ['new', car, 10, '1.23456', '数量最多保留4位小数！'],
    ['new', engineering, 9, 1.23456, undefined],
    ['copy', engineering, 9, '1.23456', '数量最多保留4位小数！'],
    ['copy', engineering, '9.0001', 1, '销售单价最多保留3位小数！'],
    ['copy', engineering, 9.0001, 1.23456, undefined], // as another unit has made them
    ['copy', engineering, '0012', 1, undefined],
    ['copy', car, 9, 1, belowCost],

    ['stored', car, 10, 0, undefined],
    ['stored', car, -1, 0, '销售单价必须大于等于成本价格！'],
    ['stored', car, '1a2', 0, '销售单价必须为数字且大于等于成本价格！'],
    ['stored', car, 10, -1, '销售数量必须为数字且大于等于0！'],
    ['stored', car, 10, 1_000_001, '数量输入过大，请重新输入！'],
    ['stored', engineering, 9, 0, '数量必须为数字且大于0！'],
    ['stored', engineering, 100_000, 200_000, '计算总金额过大，请重新输入销售单价或者数量！'],
    ['stored', engineering, 100_000, 100_000, undefined],
  ])('%s, type %s, %s times %s: %s', (use, type, price, quantity, problem) => {
    expect(linesProblem([line(type, price, quantity)], use)).toBe(problem)
  })

  test('for engineering wherever it stands, for cars only as the first', () => {
    // The fault stands in the second line, so a check that stops after the first line misses it.
    const pair = (type: number) => [line(type, 10, 1), line(type, 10, 0)]
    expect(linesProblem(pair(engineering), 'new')).toBe('数量必须为数字且大于0！')
    expect(linesProblem(pair(car), 'new')).toBeUndefined()
  })
})

test.each<[LineUse, number, unknown[], number]>([
  ['new', car, ['37.500', 0], 37.5],
  ['copy', car, ['37.500', '30.075'], 67.575],
  ['new', engineering, ['37.500', '30.075'], 67.575],
])('%s, type %s: products amount to %s, in all %s', (use, type, amounts, total) => {
  // 12.5 × 3 is 37.5 and 10.025 × 3 is 30.075, together 67.575. A new car entry counts its first
  // line alone, so its total stays 37.5.
  const lines = [line(type, '12.5', 3), line(type, 10.025, '3')]
  expect(countedLines(lines, use).map(({ saleAmount }) => saleAmount)).toEqual(amounts)
  expect(totalOf(lines, use)).toBe(total)
})

test('a product that names no units takes the need in tons', () => {
  const line = { productUnitCode: 'U01', units: null, quantity: 0 }
  takeNeed([line as never], 4)
  expect(line.quantity).toBe(4)
})
