// Sales opportunities, as far as transfers need them.
import { need } from '../access.ts'
import { body, ok, type Routes } from '../http.ts'
import { handOver } from './teams.ts'

export const opportunityRoutes: Routes = (api, world) => {
  api.post('/chance/chanceTransform', async c => {
    const { me } = c.var
    need(me, 'transferOpportunity')
    const { chanceId, targetOwnerId, isPersist } = await body<{
      chanceId: number
      targetOwnerId: number
      isPersist: string
    }>(c)
    handOver(world, me, {
      kind: 'Chance',
      id: chanceId,
      heirId: targetOwnerId,
      keepOwner: isPersist === '1',
    })
    return ok(c)
  })
}
