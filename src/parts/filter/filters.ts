// What the filters of the lists are made of.
import type { Call } from '@/core/request'
import type { MemberRecord } from '@/records/member'

export interface Chip<Id = number | string> {
  id: Id
  text: string
}

/** A preset travels as its code alone, "5" with the two dates (yyyy-MM-dd); the empty text stands for any time. */
export interface TimeCondition {
  beginDate: string
  timeType: string
  endDate: string
}
export const anyTime: TimeCondition = { beginDate: '', timeType: '', endDate: '' }
/** What is wrong with dates of the user's own choice; other conditions have none. */
export const datesProblem = ({ beginDate = '', endDate = '' }: Partial<TimeCondition>) =>
  endDate && endDate < beginDate ? '结束时间需大于开始时间' : undefined

export const periods: Chip<string>[] = [
  { id: '1', text: '本周' },
  { id: '2', text: '本月' },
  { id: '3', text: '本季' },
  { id: '4', text: '本年' },
]

/** Where the chips of a section are looked up. */
export interface ChipSource<Entry> {
  request: (text: string) => Call
  /** Where in the answer the entries stand; they are the answer unless given. */
  entries?: (data: never) => unknown[] | null | undefined
  chip: (entry: Entry) => Chip
  /** A short list that is shown whole has no search field. */
  whole?: boolean
  /** At most one is picked. */
  single?: boolean
  failed?: string
}

export const colleagues: ChipSource<MemberRecord> = {
  request: name => [
    'POST',
    'member/member/select/all',
    { deptId: '-1', busiFlag: false, transFlag: false, name },
  ],
  chip: ({ id, name }) => ({ id, text: name }),
}
