// Applications for material that a customer tries in its mould.
import type { TrialMoldRow } from '../../src/records/chance.ts'
import { involves, recordSeenBy } from '../business/access.ts'
import { linkTo, tell, typed } from '../business/activities.ts'
import { inform, noticeCategory, settle } from '../business/inbox.ts'
import { body, find, ok, pageOf, refuse, type Routes } from '../http.ts'
import type { Staff, TrialMold } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Lists the trial applications of an opportunity, shows one in full and lets its approver decide
 * on it. The list asks for access to the opportunity, whereas the detail is also open to the
 * approver and the proposer. Both decisions go through decide, which moves an application out of
 * '待审阅' once and then passes the outcome on to the inbox, the opportunity and the proposer.
 */
function sees(world: World, me: Staff, { approver, proposer, chanceId }: TrialMold) {
  const chance = find(world.opportunities, chanceId)
  return approver === me.id || proposer === me.id || involves(world, me, 'Chance', chance)
}

const rowOf = (application: TrialMold): TrialMoldRow => ({
  id: application.id,
  moldName: application.moldName,
  status: application.status,
  proposerName: application.proposerName,
  projectName: application.projectName,
  totalAmount: application.totalAmount,
})

export const trialMoldRoutes: Routes = (api, world) => {
  api.get('/tryModelAppl/queryTma/:id/:size/:page', c => {
    const { id, page, size } = c.req.param()
    const chance = recordSeenBy(world, c.var.me, 'Chance', id)
    const found = world.trialMolds.filter(({ chanceId }) => chanceId === chance.id)
    return ok(c, pageOf(found.map(rowOf), page, size))
  })

  api.get('/tryModelAppl/getDetail/:id', c => {
    const application = find(world.trialMolds, c.req.param('id'), '该试模申请不存在')
    if (!sees(world, c.var.me, application)) refuse('您无权查看该试模申请')
    return ok(c, application)
  })

  // Takes one decision for both routes. All checks come before the first change, so a refused
  // decision leaves the application as it was.
  function decide(me: Staff, id: unknown, status: string, refuseReson: string | null) {
    const application = find(world.trialMolds, id, '该试模申请不存在')
    if (application.approver !== me.id) refuse('只有审批人可以审批')
    if (application.status !== '待审阅') refuse('该试模申请已审批')
    // With the status no longer '待审阅', a second decision is refused by the check above.
    Object.assign(application, { status, refuseReson, approverTime: Date.now() })
    settle(world, 'TrialMold', application.id)
    const link = linkTo('TrialMold', application.id, application.moldName)
    // Any status but '已审阅' reads as a rejection here, so a third outcome would need its own
    // wording.
    const outcome = `${status === '已审阅' ? '同意' : '驳回'}了试模申请`
    tell(world, me, 'Chance', application.chanceId, `${outcome} ${link}`)
    inform(world, me, application.proposer, 'notices', {
      category: noticeCategory.Chance,
      kind: 'TrialMold',
      id: application.id,
      eventDesc: `${outcome}“${application.moldName}”`,
    })
  }
  api.post('/tryModelAppl/approve', async c => {
    const { id } = await body(c, { id: Number })
    decide(c.var.me, id, '已审阅', null)
    return ok(c)
  })
  api.post('/tryModelAppl/refuse', async c => {
    const { id, refuseReson = '' } = await body(c, { id: Number, refuseReson: String })
    // Exactly 500 characters still pass. The length is that of the text as sent, before typed
    // handles it.
    if (refuseReson.length > 500) refuse('驳回原因不能超过500字')
    decide(c.var.me, id, '已驳回', typed(refuseReson))
    return ok(c)
  })
}
