// The way to what hangs together with the record on screen. The server is asked first whether there is anything.
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import type { Address } from '@/platform/windows'
import type { KindName } from '@/records/kinds'
import type { ResourceLinks } from '@/records/team'

export function useLinked() {
  const { ask, noticeMsg, openWin } = usePage()

  return {
    /** Opens the opportunity of a record, or what belongs to it. */
    async openOpportunity(
      kind: KindName,
      { id, chanceId }: { id: number; chanceId?: number | null },
      none: string,
      page: Address = 'SalesOpportunity/SalesOpportunityDetail',
    ) {
      if (!chanceId) return noticeMsg.ShowPromptMsg(none)
      const reply = await ask<ResourceLinks | null>([
        'GET',
        path`member/res_link/targets/${kind}/${id}`,
      ])
      if (!reply) return
      if (!reply.data?.Chance) return noticeMsg.ShowPromptMsg(none)
      openWin(page, { opportunityId: chanceId })
    },
    /** Opens the first record of a list. */
    async openFirst(list: string, query: object, none: string, open: (id: number) => void) {
      const reply = await ask<{ id: number }[] | null>(['POST', `${list}/1/10`, query])
      if (!reply) return
      const first = reply.data?.[0]
      if (!first) return noticeMsg.ShowPromptMsg(none)
      open(first.id)
    },
  }
}
