// What the list of all activity records is narrowed by.
import { anyTime, type Chip, type ChipSource, type TimeCondition } from '@/parts/filter/filters'
import type { ActivityParty } from '@/records/activity'

/** The partners are those that the chosen people have written about. */
export interface People {
  owners: Chip[]
  customers: Chip[]
  suppliers: Chip[]
}
export interface ActivityFilter {
  time: TimeCondition
  types: number[]
  people: People
}

export const noFilter = (): ActivityFilter => ({
  time: anyTime,
  types: [],
  people: { owners: [], customers: [], suppliers: [] },
})

export const days: Chip<string>[] = [
  { id: '1', text: '今天' },
  { id: '2', text: '昨天' },
  { id: '3', text: '本周' },
  { id: '4', text: '本月' },
]
export const types: Chip<number>[] = [
  { id: 4, text: '跟进记录' },
  { id: 1, text: '快速记录' },
  { id: 2, text: '电话记录' },
  { id: 3, text: '拜访签到' },
]

const idsOf = (chips: Chip[]) => chips.map(({ id }) => id)

/** The filter as the server takes it. */
export function asQuery({ time, types, people }: ActivityFilter) {
  const { timeType, beginDate, endDate } = time
  return {
    operResources: [
      { operClass: '0', operIds: idsOf(people.customers) },
      { operClass: 'J', operIds: idsOf(people.suppliers) },
    ],
    recordTypes: types,
    creators: idsOf(people.owners),
    // Days of the user's own choice travel as the text "0", no condition as the number.
    timeType: timeType === '5' ? '0' : Number(timeType),
    beginDate,
    endDate,
    sources: [],
  }
}

const lists = { U: 'member', '0': 'customer', J: 'supplier' } as const
type Parties = Partial<Record<(typeof lists)[keyof typeof lists], ActivityParty[] | null>> | null

/** Whom the filter offers, by the letter of their kind. */
export const parties = (
  kind: keyof typeof lists,
  owners: Chip[] = [],
): ChipSource<ActivityParty> => ({
  request: text => [
    'POST',
    'DynamicNote/list/custsup/param',
    { keys: text.trim(), creators: idsOf(owners), curSelType: kind },
  ],
  entries: (found: Parties) => found?.[lists[kind]],
  chip: ({ key, value }) => ({ id: key, text: value }),
  single: kind !== 'U',
})
