import { noNetwork, usePage } from './page'
import { callAjaxService, path, refusal, succeeded } from './request'
import { getLocVal } from '@/platform/store'

/** Whether the signed-in user holds a right. */
export function hasRight(code: number) {
  const rights: unknown = JSON.parse(getLocVal('UserRole') || '[]')
  return Array.isArray(rights) && rights.some(right => Number(right) === code)
}

export const isAdmin = () => getLocVal('isAdmin') === 'true'

export const TeamRole = { none: 0, owner: 1, editor: 2, member: 3, outside: 4 } as const
export type TeamRole = (typeof TeamRole)[keyof typeof TeamRole]

const roles: Record<string, TeamRole | undefined> = { ADMIN: 1, EDITOR: 2, MEMBER: 3, NONE: 4 }

export function useTeamRole() {
  const { noticeMsg, loadingMsg } = usePage()
  /** Answers the user's role in a record's team; a lost connection leaves the screen as it is. */
  return async function isTeamUserRight(
    kind: string,
    id: string | number,
    answer: (role: TeamRole) => void,
  ) {
    if (hasRight(9999)) return answer(TeamRole.owner)
    const reply = await callAjaxService<string>('GET', path`member/league/right/${kind}/${id}`)
    if (!reply) {
      loadingMsg.HideMsg()
      return noticeMsg.ShowPromptMsg(noNetwork)
    }
    if (!succeeded(reply)) noticeMsg.ShowPromptMsg(refusal(reply))
    answer((succeeded(reply) && roles[reply.data]) || TeamRole.none)
  }
}
