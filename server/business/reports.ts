// What visit reports and work reports have in common: whom they are for, and who is told what becomes of them.
import { refuse } from '../http.ts'
import type { Staff, Submitted } from '../kept.ts'
import type { World } from '../world.ts'
import { seesSubmitted } from './access.ts'
import { inform, settle } from './inbox.ts'

const words = { CustomVisit: '客户拜访报告', WorkReport: '工作报告' }
type ReportKind = keyof typeof words

/** Whoever leads the author reviews; where nobody does, an administrator or another leader. Nobody reviews their own. */
export function reviewerFor({ staff }: World, author: Staff) {
  const others = staff.filter(member => member !== author)
  return (
    others.find(({ id }) => id === author.leaderId) ??
    others.find(({ isAdmin }) => isAdmin) ??
    others.find(({ id }) => staff.some(({ leaderId }) => leaderId === id))
  )
}

/** The names of members whose ids are joined with ",". */
export const namesOf = ({ staff }: World, ids: string) =>
  ids
    .split(',')
    .flatMap(id => staff.find(member => member.id === Number(id))?.name ?? [])
    .join('、')

export type ReportScope = 'own' | 'toReview' | 'copied' | 'all'

/** The reports of a scope that a member may see. */
export function reportsIn<Row extends Submitted>(
  world: World,
  me: Staff,
  rows: Row[],
  scope: ReportScope,
  isDraft: (row: Row) => boolean,
) {
  const isIn = (row: Row) => {
    if (scope === 'own') return row.creator === me.id
    if (scope === 'toReview') return row.reviewId === me.id && !isDraft(row)
    if (scope === 'copied') return row.cc.split(',').includes(String(me.id)) && !isDraft(row)
    return seesSubmitted(world, me, row, isDraft(row))
  }
  return rows.filter(isIn)
}

/** Lays a report before its reviewer, and tells those who get a copy. The subject tells it from others. */
export function submitReport(
  world: World,
  me: Staff,
  kind: ReportKind,
  report: Submitted,
  subject = '',
) {
  const reviewer = reviewerFor(world, me) ?? refuse('没有批阅人，无法提交')
  report.reviewId = reviewer.id
  const about = { kind, id: report.id }
  const eventDesc = `提交了${words[kind]}${subject}，请您批阅`
  inform(world, me, reviewer.id, 'pending', { ...about, category: '104', eventDesc })
  const copies = report.cc.split(',').filter(Boolean).map(Number)
  for (const id of copies) {
    inform(world, me, id, 'notices', {
      ...about,
      category: '207',
      eventDesc: `抄送给您一份${words[kind]}${subject}`,
    })
  }
}

/** The report waits for its reviewer no longer; the author reads of it. */
export function endReview(
  world: World,
  me: Staff,
  kind: ReportKind,
  report: Submitted,
  subject = '',
) {
  settle(world, kind, report.id)
  inform(world, me, report.creator, 'notices', {
    kind,
    id: report.id,
    category: '207',
    eventDesc: `批阅了您的${words[kind]}${subject}`,
  })
}
