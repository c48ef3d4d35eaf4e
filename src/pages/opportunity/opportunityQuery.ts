// What the list of opportunities is asked for, and what it can be narrowed by.
import { ref } from 'vue'
import { formatTimeStamp } from '@/core/format'
import type { StoredRecords } from '@/core/handOff'
import { callAjaxService, path, succeeded } from '@/core/request'
import type { Chip } from '@/parts/filter/filters'
import type { PageRequest } from '@/parts/list/pagedList'

export const scopes = [
  { id: 'charge', content: '我负责的销售机会' },
  { id: 'ParticipateChance', content: '我参与的销售机会' },
  { id: 'whole', content: '全部销售机会' },
  { id: 'SevenNoFollowedUp', content: '7天未跟进的销售机会' },
  { id: 'importBusiness', content: '近期重点商机' },
]

export interface OpportunityFilter {
  types: number[]
  owners: Chip[]
  stages: Chip[]
  search: OpportunitySearch
}
export interface OpportunitySearch {
  /** yyyy-MM-dd, or the empty text. */
  startDate: string
  endDate: string
  projectTypes: string[]
  custName: string
}
export const noSearch = (): OpportunitySearch => ({
  startDate: '',
  endDate: '',
  projectTypes: [],
  custName: '',
})

const idsOf = (chips: Chip[]) => chips.map(({ id }) => id)
const timeOf = (date: string, time: string) => date && formatTimeStamp(`${date} ${time}`)

/** The list asks for pages of ten, its total for a single row. */
type Query = (pageSize: number) => PageRequest

export function useOpportunityQuery() {
  const scope = ref('whole')
  const filter = ref<OpportunityFilter>({ types: [], owners: [], stages: [], search: noSearch() })

  const query: Query = pageSize => pageNum => {
    const { types, owners, stages, search } = filter.value
    const conditions = {
      ownerIds: idsOf(owners),
      servicetypeCodes: types,
      serviceStageCodes: idsOf(stages),
      projectTypes: search.projectTypes,
      startDate: timeOf(search.startDate, '00:00:00'),
      endDate: timeOf(search.endDate, '23:59:59'),
      custName: search.custName,
    }
    return ['POST', 'chance/query', { type: scope.value, pageNum, pageSize, ...conditions }]
  }
  return { scope, filter, query }
}

/** The opportunities of one record. Its links tell their ids, and are asked for with the first page. */
export function queryOf({ code, id }: StoredRecords['goToOpportunity']): Query {
  async function loadLinks() {
    const links = path`member/res_link/targets/${code}/${id}/Chance`
    const reply = await callAjaxService<{ tgtId: number }[] | null>('GET', links)
    if (!reply || !succeeded(reply)) throw reply
    return (reply.data ?? []).map(({ tgtId }) => tgtId)
  }
  return pageSize => {
    let links: Promise<number[]> | undefined
    return async pageNum => {
      if (pageNum === 1 || !links) links = loadLinks()
      const chanceId = await links.catch(reply => {
        links = undefined // the next page asks for them again
        throw reply
      })
      if (!chanceId.length) return
      return ['POST', 'chance/queryChanceIdList', { chanceId, pageNum, pageSize }]
    }
  }
}
