// The colleague lists: whom they offer, how they are grouped, and who is ticked.
import { ref, watch, type Ref } from 'vue'
import { received, type StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import { me } from '@/core/rights'
import { usePagedList } from '@/parts/list/pagedList'
import type { WindowName } from '@/platform/windows'
import type { MemberRecord, NamedColleague } from '@/records/member'
import type { TeamAddItem } from '@/records/team'

export type WorkmatePickRequest = Partial<StoredRecords['ownerObj']>

export interface LetterGroup<Row> {
  letter: string
  data: Row[]
}

/** One group for each letter that has rows; a row without a letter of the list is left out. */
function byLetter<Row>(
  rows: Row[],
  letters: string,
  letterOf: (row: Row) => string,
): LetterGroup<Row>[] {
  const groups = new Map<string, Row[]>([...letters].map(letter => [letter, []]))
  for (const row of rows) groups.get(letterOf(row))?.push(row)
  return [...groups].filter(([, data]) => data.length).map(([letter, data]) => ({ letter, data }))
}

export const allLetters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ#'

/** Colleagues stand under the first letter of their e-mail address, in the order of the server. */
export const emailSort = <Row extends { email?: string | null }>(members: Row[]) =>
  byLetter(
    members,
    allLetters,
    ({ email }) => /^[a-z]/i.exec(email ?? '')?.[0].toUpperCase() ?? '#',
  )

const initials = 'ABCDEFGHJKLMNOPQRSTWXYZ'
/** The first character of each initial, in the order of the dictionary. */
const bounds = [...'阿八嚓哒妸发旮哈讥咔垃痳拏噢妑七呥扨它穵夕丫帀']

/** Departments stand under the initial of their name as it is spoken. */
export function pySort<Row extends { name: string }>(depts: Row[]) {
  const { compare } = new Intl.Collator('zh')
  return byLetter(depts, `*${initials}`, ({ name }) => {
    const first = name.charAt(0).toUpperCase()
    if (!/[\u4e00-\u9fa5]/.test(first)) return first
    return initials[bounds.filter(bound => compare(first, bound) >= 0).length - 1] ?? '*'
  })
}

const members = 'member/member/select/all'

/** What asks for the colleagues that match a typed text. */
export type ColleagueQuery = (text: string) => [path: string, body: object]

/** Those of a department who may take a record over. */
const heirsIn =
  (deptId: unknown): ColleagueQuery =>
  text => [members, { busiFlag: 'false', deptId, transFlag: 'true', name: text.trim() }]

/** Who may take a record over; any other request lists the whole company. */
export function colleaguesFor({ source, deptCenterId }: WorkmatePickRequest): ColleagueQuery {
  switch (source) {
    case 'order':
    case 'customer':
      return heirsIn(me().deptId)
    case 'opportunity':
      return heirsIn(deptCenterId)
    case 'consumerPoolList':
    case 'clientPoolDetail':
      return text => [
        'member/member/getSuborUser',
        { id: received('userId'), busiFlag: false, name: text.trim() },
      ]
    default:
      return text => ['member/member/select/fuzzyAll', { key: text }]
  }
}

const membersIn =
  (deptId: unknown): ColleagueQuery =>
  name => [members, { busiFlag: 'false', deptId, name }]

const visitForms = [
  'AddVisitReport',
  'SubVisitReport',
  'AddLeave',
  'EditLeave',
  'AddEvection',
  'EitdEvection',
]

/** Who may join a record's team, or be named in a form. */
export function colleaguesOf({ ResourceType, PageName = '' }: WorkmatePickRequest): ColleagueQuery {
  switch (ResourceType) {
    case 'Customer':
    case 'Supplier':
      return membersIn(received('TeamObj').poolId)
    case 'CarOrder':
    case 'Orders':
    case 'Chance':
      return membersIn(received('orderDeptId'))
  }
  const { secondarySector } = me()
  if (visitForms.includes(PageName)) {
    return name => ['member/member/selectMemberByVisit', { secondarySector, name }]
  }
  return name => [members, { busiFlag: 'true', name, deptId: '-1' }]
}

/**
 * The colleagues that a search lists. As long as nobody is searched for, those who are named already stand there in any
 * case: they may have gone to another department, and only who is in sight can be unticked.
 */
export function useColleagues(query: ColleagueQuery, named: NamedColleague[] = []) {
  const text = ref('')
  /** Whether all colleagues have been listed once, not only what a search has found. */
  const isKnown = ref(false)
  let asked = ''
  const list = usePagedList<MemberRecord>(
    () => {
      asked = text.value
      return ['POST', ...query(asked)]
    },
    {
      loading: '数据加载中',
      rows({ data }) {
        const listed = new Set(data?.map(({ id }) => String(id)))
        const isMissing = ({ id, name }: NamedColleague) => name && !listed.has(String(id))
        const others = asked.trim() ? [] : named.filter(isMissing)
        return [...(data ?? []), ...(others as MemberRecord[])]
      },
      arrived() {
        isKnown.value ||= !asked.trim()
      },
    },
  )
  list.reloadData()
  return { text, isKnown, ...list }
}

/** Ticks on a list of colleagues. A later search that hides somebody leaves the tick alone. */
export function useTicks(rows: Ref<MemberRecord[]>, before: string[] = []) {
  const ids = ref(new Set(before))
  const seen = new Map<string, MemberRecord>()
  watch(rows, listed => {
    for (const member of listed) seen.set(String(member.id), member)
  })
  const isTicked = ({ id }: MemberRecord) => ids.value.has(String(id))
  return {
    isTicked,
    toggle(member: MemberRecord) {
      const id = String(member.id)
      if (isTicked(member)) ids.value.delete(id)
      else ids.value.add(id)
    },
    /** In the order of ticking; who was never listed drops out. */
    ticked: () => [...ids.value].flatMap(id => seen.get(id) ?? []),
    /** The same people in the order of the list. */
    tickedInOrder: () => emailSort([...seen.values()].filter(isTicked)).flatMap(({ data }) => data),
  }
}

export const asTeamItem = (
  { id, name }: MemberRecord,
  resourceId: TeamAddItem['resourceId'],
  withOther: TeamAddItem['withOther'] = [],
): TeamAddItem => ({ name, id, resourceId, league: id, level: 1, withOther })

/** Sends colleagues into the team on screen below, which then shows them. */
export function useTeamAdd({ ResourceType }: WorkmatePickRequest) {
  const { send } = usePage()
  const { pageName } = received('TeamObj')
  return (colleagues: TeamAddItem[]) =>
    send({
      request: ['POST', path`member/league/batchAdd/${ResourceType}`, colleagues],
      loading: '提交中',
      done: '添加成功！',
      calls: [
        ['TeamMembers', 'getData()'],
        [pageName as WindowName, 'getRecord()'],
      ],
      leaves: true,
    })
}
