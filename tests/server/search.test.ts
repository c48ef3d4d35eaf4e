// @vitest-environment node
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { inSpan } from '../../server/business/spans'
import { ask, startServer } from './ask'

// Checks that a search finds rows by what they display, and that a time span takes in both of its
// ends. The searches go through ask to one server, started once for them all, while the spans are
// checked on inSpan directly with a clock set by the test.
beforeAll(startServer)
afterEach(() => vi.useRealTimers())

// The words of a query may stand in another order than in the name, come from different fields of
// the row, or differ in case and width: ｐａ66t20 has to find PA66 T20.
test.each([
  ['customer/list/1/20', { fullName: '汽车 上海恒泰' }, /上海恒泰汽车零部件有限公司/],
  ['customer/fullname/poolId/1/20', { fullName: '上海 恒泰', poolId: 501 }, /上海恒泰/],
  ['supplier/list/all/fullname/1/20', { fullName: '新材料 恒泰' }, /恒泰新材料/],
  ['custocean/list/1/20', { fullName: '苏州 没有购买' }, /苏州.*没有购买需求/],
  ['contact/selectContactByName', { name: '周涛 上海恒泰' }, /周涛.*上海恒泰/],
  ['product/query', { productName: 'ｐａ66t20' }, /PA66 T20/],
  ['product/selectUsedProducts', { keyWord: '聚丙烯' }, /聚丙烯 PP/],
  ['product/selectProducts', { priceListId: 5003, keyWord: '聚丙烯pp' }, /聚丙烯 PP/],
  ['pricelist/commonSearch', { priceListName: '恒泰聚丙烯 上海' }, /恒泰聚丙烯.*上海恒泰/],
  [
    'pricelist/queryAllPriceDetail',
    { priceListId: 5003, productMark: '苏州 PP' },
    /PP.*苏州|苏州.*PP/,
  ],
  ['codeDetail/query', { ctCode: 'DATA.CIQCode', keyWord: '3902100090：初级' }, /3902100090/],
  ['member/member/select/fuzzyAll', { key: '李芳 华南' }, /李芳.*华南组/],
  ['member/member/select/busiDept/byUser/1/20', { key: 'HAN.BING@' }, /韩冰/],
])('%s finds by %o what its rows show', async (path, query, wanted) => {
  const { data } = await ask<object[]>('car', `POST ${path}`, query)
  const rows = data.map(row => JSON.stringify(row))
  // An empty answer would pass the next check, which looks only for rows that do not match.
  expect(rows).not.toEqual([])
  expect(rows.filter(row => !wanted.test(row))).toEqual([])
})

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
  // This is a Wednesday, so its week runs from Monday the 28th across the new year to Sunday, 3
  // January.
  vi.setSystemTime(new Date('2026-12-30T12:00'))
  const isIn = inSpan(query)
  const [start, end] = [`${first}T00:00`, `${last}T23:59:59.999`].map(time => Date.parse(time))
  // One millisecond outside either end must fail, while the ends themselves belong to the span.
  expect([start - 1, start, end, end + 1].map(isIn)).toEqual([false, true, true, false])
})
