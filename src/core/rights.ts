// Who is signed in, and what they may do.
import { computed } from 'vue'
import { followLocVal } from '@/platform/store'
import type { MemberRecord, PoolCode } from '@/records/member'
import { rights, type Right } from '@/records/rights'
import { received } from './handOff'
import { noNetwork, usePage } from './page'
import { path } from './request'

export const me = (): Partial<MemberRecord> => received('userInfo')
export const isMe = (id: unknown) => String(id) === received('userId')
export const isAdmin = () => received('isAdmin') === 'true'

export const hasRight = (right: Right) =>
  received('UserRole').some(code => Number(code) === rights[right])

/** The business lines of all the user's pools. After a sign-in they arrive when a tab may stand already. */
export function useOwnLines() {
  const first = followLocVal('CRMindexcode')
  const further = followLocVal('furtherPoolCodes')
  return computed(() => [first.value, ...further.value.split(',')] as PoolCode[])
}

/** Whoever may change a record: its owner, or the owner of everything. */
export const owns = ({ ownerId }: { ownerId: unknown }) => hasRight('everything') || isMe(ownerId)

export const TeamRole = { none: 0, owner: 1, editor: 2, member: 3, outside: 4 } as const
export type TeamRole = (typeof TeamRole)[keyof typeof TeamRole]

const roles: Record<string, TeamRole | undefined> = { ADMIN: 1, EDITOR: 2, MEMBER: 3, NONE: 4 }

export function useTeamRole() {
  const { ask, noticeMsg } = usePage()
  /**
   * Answers the user's role in a record's team; nothing when the connection was lost. Whoever shows the record itself
   * passes it on its way: if it is lost too, the user is told of that alone.
   */
  return async function isTeamUserRight(
    kind: string,
    id: string | number,
    record: Promise<unknown> = Promise.resolve(true),
  ) {
    if (hasRight('everything')) return TeamRole.owner
    let unknown: TeamRole | undefined
    const reply = await ask<string>(['GET', path`member/league/right/${kind}/${id}`], {
      loading: '',
      failed: '',
      refused() {
        unknown = TeamRole.none
      },
    })
    if (reply) return roles[reply.data] ?? TeamRole.none
    if (unknown === undefined && (await record)) noticeMsg.ShowPromptMsg(noNetwork)
    return unknown
  }
}
