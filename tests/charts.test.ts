/*
 * Checks the functions behind the dashboard charts and the period chooser: how amounts become
 * labels, where an axis ends, which currencies get a line and which periods are refused. Nearly
 * all of it is tables of input and expected result. The period check depends on today, so its test
 * sets the clock, and the hook gives real time back afterwards.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { homeLines, linesOf } from '@/pages/dashboard/chart/currencies'
import {
  AxisMaximumRule,
  barLabel,
  formatMoneya,
  ShortCategoryLabel,
  WanAxisFormatter,
} from '@/pages/dashboard/chart/labels'
import { periodName, periodProblem, type PeriodRules } from '@/pages/dashboard/period'

afterEach(() => vi.useRealTimers())

// Decimals are cut, not rounded: 999.999 reads 999.99. Whole amounts show none, and zero, empty
// and negative ones all read 0.
test.each([
  [0, '0'],
  ['', '0'],
  [-5, '0'],
  [0.5, '0.50'],
  [1.3, '1.30'],
  [2600, '2,600'],
  [999.999, '999.99'],
  [1234567.891, '1,234,567.89'],
])('the amount %s reads %s', (amount, text) => expect(formatMoneya(amount)).toBe(text))

// From 10,000 on the value is divided by 10,000 and cut to two decimals: 1,234,567,890 becomes
// 123,456.78万. The larger ones put the unit on a second line. Below that limit only the axis gets
// thousands commas.
test.each([
  [2600, '2,600', '2600'],
  [9999.5, '9,999.50', '9999.5'],
  [10_000, '1万', '1万'],
  [26_000, '2.60万', '2.60万'],
  [12_345_600, '1,234.56\n万', '1,234.56\n万'],
  [1_234_567_890, '123,456.78\n万', '123,456.78\n万'],
])('the value %s reads %j on an axis and %j on a bar', (value, axis, bar) => {
  expect([WanAxisFormatter(value), barLabel(value)]).toEqual([axis, bar])
})

test('a class name of more than six characters is cut', () => {
  expect(['改性聚丙烯料', '改性聚丙烯料粒'].map(ShortCategoryLabel)).toEqual([
    '改性聚丙烯料',
    '改性聚丙烯料...',
  ])
})

// The end lies above the amount even when that is a round number: 100 gives 110 and 0 gives 1. The
// step grows with the amount, from 1 at 95 to 1000 at 12345.
test.each([
  [12345, 13000],
  [99999, 100000],
  [1000.4, 1100],
  [100, 110],
  [95, 96],
  [9.2, 11],
  [5, 6],
  [0, 1],
])('above %s an axis ends at %s', (amount, top) => expect(AxisMaximumRule([0, amount])).toBe(top))

test('only currencies with orders have a line, and yuan stand in for none', () => {
  const row = (rmbAmount: number, dollarAmount: number, euroAmount: number) => ({
    dateFormat: '12-01',
    rmbAmount,
    dollarAmount,
    euroAmount,
  })
  const legends = (...rows: ReturnType<typeof row>[]) => linesOf(rows).map(({ legend }) => legend)
  expect(legends(row(0, 0, 0), row(0, 0, 0))).toEqual(['元  0'])
  // In floating point 0.1 + 0.2 is slightly more than 0.3, so the total has to be shortened before
  // it is shown.
  expect(legends(row(0, 0, 0.1), row(0, 0, 0.2))).toEqual(['欧元  0.3'])
  expect(legends(row(1, 12345.6784, 0))).toEqual(['美元  12345.678', '元  1'])
  // Here a currency without orders keeps its line, and yuan go by another name than in linesOf.
  expect(homeLines([row(1, 0, 2)]).map(({ legend }) => legend)).toEqual([
    '美元  0',
    '人民币  1',
    '欧元  2',
  ])
})

test.each([
  ['1', '本周'],
  ['', '全部'],
  ['5', '2026-12-01至2026-12-23'],
])('the period %j is called %s', (timeType, name) => {
  const dates = { beginDate: '2026-12-01', endDate: '2026-12-23' }
  expect(periodName({ timeType, ...dates })).toBe(name)
})

const strict: PeriodRules = { short: false, late: '开始时间必须小于今天' }
test.each<[string, string, string | undefined, PeriodRules?]>([
  ['', '', '请选择开始时间'],
  ['2026-12-23', '', '请选择结束时间'],
  ['2026-12-23', '2026-12-23', undefined],
  ['2026-12-24', '2026-12-24', '开始时间不能大于今天'],
  ['2022-12-31', '2026-12-01', '开始时间最小为 2023-01-01'],
  ['2023-01-01', '2026-12-23', undefined],
  ['2026-12-01', '2026-12-24', '结束时间不能大于今天'],
  ['2026-12-02', '2026-12-01', '结束时间不能小于开始时间'],
  ['2026-12-23', '2026-12-23', '开始时间必须小于今天', strict],
  ['2026-12-01', '2026-12-01', '开始时间不能等于结束时间', strict],
  ['2026-12-24', '2026-12-24', undefined, { ahead: true }],
])('on 2026-12-23 the period from %j to %j: %s', (beginDate, endDate, problem, rules) => {
  // Months count from 0, so 11 is December.
  vi.setSystemTime(new Date(2026, 11, 23, 12))
  expect(periodProblem({ timeType: '5', beginDate, endDate }, rules)).toBe(problem)
})
