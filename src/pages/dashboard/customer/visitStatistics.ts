// The two ways to count the visits to customers.
import { path } from '@/core/request'
import type { VisitCounts, VisitedCounts, VisitedCustomerQuery } from '@/records/customerFigures'
import { sumOf } from '@/records/money'

type Calldata = VisitedCustomerQuery['calldata']
export type VisitStatType = Calldata['searchType']

/** Which customers stand behind a bar; the empty text stands for both sorts. */
type Behind = Required<Pick<Calldata, 'custType' | 'developStatus'>>
interface Bar {
  name: string
  count: number
  /** No list shows the customers that are still to be visited. */
  behind?: Behind
}
const bar = (
  name: string,
  counts: number[],
  custType: Behind['custType'] = '',
  developStatus: Behind['developStatus'] = '',
): Bar => ({ name, count: sumOf(counts), behind: { custType, developStatus } })

interface Statistic {
  unit: string
  title: string
  rankingTitle: string
  path: string
  rankingPath: (page: number) => string
  /** An answer holds the counts of its own statistic. */
  bars: (counts: VisitedCounts & VisitCounts) => Bar[]
}

export const visitStatistics: Record<VisitStatType, Statistic> = {
  2: {
    unit: '家',
    title: '拜访客户数',
    rankingTitle: '拜访待开发客户排行',
    path: 'customer/statistics/visitToBeDevelops',
    rankingPath: page => path`/customer/statistics/countRank/10/${page}`,
    bars: ({ planneNums, fNum, mNum }) => [
      { name: '计划拜访待开发客户数', count: sumOf([planneNums]) },
      bar('实际拜访待开发客户数', [fNum, mNum]),
      bar('实际拜访待开发客户数（工厂）', [fNum], 1),
      bar('实际拜访待开发客户数（贸易商）', [mNum], 0),
    ],
  },
  3: {
    unit: '次',
    title: '拜访客户次数',
    rankingTitle: '拜访客户次数排行',
    path: '/customer/statistics/visitAllNums',
    rankingPath: page => path`/customer/statistics/timesRank/10/${page}`,
    bars: ({ developedfNum, developedmNum, fNum, mNum }) => [
      bar('拜访客户次数', [developedfNum, developedmNum, fNum, mNum]),
      bar('拜访已开发客户次数', [developedfNum, developedmNum], '', 1),
      bar('拜访已开发客户次数(工厂)', [developedfNum], 1, 1),
      bar('拜访已开发客户次数(贸易商)', [developedmNum], 0, 1),
      bar('拜访待开发客户次数', [fNum, mNum], '', 0),
      bar('拜访待开发客户次数(工厂)', [fNum], 1, 0),
      bar('拜访待开发客户次数(贸易商)', [mNum], 0, 0),
    ],
  },
}
