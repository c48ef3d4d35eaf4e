import type { CustTypeCode, TypeCounts } from '@/records/customerFigures'
import { sumOf } from '@/records/money'

export interface WonTotal {
  name: string
  count: number
  custType?: CustTypeCode
}
/** The customers that were won: all of them, and those of each type. */
export const totalsOf = ({ fNum, mNum }: TypeCounts): WonTotal[] => [
  { name: '开发客户数', count: sumOf([fNum, mNum]) },
  { name: '开发客户数(贸易商)', count: mNum, custType: 0 },
  { name: '开发客户数(工厂)', count: fNum, custType: 1 },
]
