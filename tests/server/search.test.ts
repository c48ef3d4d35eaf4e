// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest'
import { inSpan } from '../../server/business/search'

afterEach(() => vi.useRealTimers())

test.each([
  ['this week', { timeType: '1' }, '2026-12-28', '2027-01-03'],
  ['this month', { timeType: '2' }, '2026-12-01', '2026-12-31'],
  ['this quarter', { timeType: '3' }, '2026-10-01', '2026-12-31'],
  ['this year', { timeType: '4' }, '2026-01-01', '2026-12-31'],
  [
    'the days of a query',
    { timeType: '5', beginDate: '2026-12-05', endDate: '2026-12-07' },
    '2026-12-05',
    '2026-12-07',
  ],
])('%s ends, too', (_, query, first, last) => {
  vi.setSystemTime(new Date('2026-12-30T12:00'))
  const isIn = inSpan(query)
  const [start, end] = [`${first}T00:00`, `${last}T23:59:59.999`].map(time => Date.parse(time))
  expect([start - 1, start, end, end + 1].map(isIn)).toEqual([false, true, true, false])
})
