// A sales opportunity, how far it has come, and what becomes of it.
import { serviceTypes } from '../../src/records/chance.ts'
import { need, recordOwnedBy, recordSeenBy } from '../business/access.ts'
import { tell, typed } from '../business/activities.ts'
import {
  chanceDetail,
  chanceToChange,
  mayChange,
  reasonName,
  refuseDeleted,
  touch,
} from '../business/opportunities.ts'
import { stageOf, stagesOf } from '../business/stages.ts'
import { handOver } from '../business/teams.ts'
import { body, find, ok, refuse, type Routes } from '../http.ts'

export const opportunityRoutes: Routes = (api, world) => {
  api.post('/chance/getChanceDetail/:id', c =>
    ok(c, chanceDetail(world, recordSeenBy(world, c.var.me, 'Chance', c.req.param('id')))),
  )

  api.get('/chance/appChanceStages/:id/:type', c => {
    const { id, type } = c.req.param()
    // Called only for its check: the stages come from the type in the path, not from the
    // opportunity.
    recordSeenBy(world, c.var.me, 'Chance', id)
    const { code } = serviceTypes.find(({ path }) => path === type) ?? refuse('该业务类型不存在')
    const stages = stagesOf(code)
    // What ends the list is no step on the way.
    const loss = { code: stages.length + 1, name: '输单', rate: 0, subChanceStages: [] }
    // The loss is added to a new list, so what stagesOf returned is not lengthened. With five
    // stages it gets the code 6. As stagesOf does not know it, it cannot be chosen in
    // getCalculationRate; an opportunity is lost through chanceClose.
    return ok(c, [...stages, loss])
  })

  api.post('/chance/getCalculationRate', async c => {
    const { me } = c.var
    const { chanceId, code, subChanceStages } = await body(c, {
      chanceId: Number,
      code: Number,
      subChanceStages: [{ code: Number, stageStatus: String }],
    })
    const chance = chanceToChange(world, me, chanceId)
    // find looks rows up by their id, which stages do not have, so the code is copied into one.
    // The stages are those of the opportunity's own service type.
    const stage = find(
      stagesOf(chance.serviceTypeCode).map(one => ({ ...one, id: one.code })),
      code,
      '该销售阶段不存在',
    )
    // Has to be worked out before stageCode is overwritten below; afterwards the two would always
    // be equal.
    const isOther = stage.code !== chance.stageCode
    // The steps sent replace the earlier ones entirely. Steps 1 and 3 sent with '1' and step 2
    // with '0' are kept as [1, 3], and a request without steps clears them.
    const done = (subChanceStages ?? []).filter(({ stageStatus }) => stageStatus === '1')
    chance.stageCode = stage.code
    chance.doneSteps = done.map(step => Number(step.code))
    // Comes before the next two lines, which copy updateTime as the moment of this change.
    touch(chance, me)
    chance.stageUpdTime = chance.updateTime
    // Reads the stage that was set just above. A rate of 100 marks the opportunity as completed,
    // which also keeps deleteChance from deleting it.
    if (stageOf(chance).rate === 100) chance.endOrderTime = chance.updateTime
    // Saving steps within the same stage is stored but not reported among the activities.
    if (isOther) tell(world, me, 'Chance', chance.id, `将销售阶段改为“${stage.name}”`)
    return ok(c)
  })

  api.post('/chance/chanceClose', async c => {
    const { me } = c.var
    const {
      id,
      closeReson,
      closeDesc = '',
    } = await body(c, {
      id: Number,
      closeReson: String,
      closeDesc: String,
    })
    const chance = chanceToChange(world, me, id)
    // The reason is checked before anything is written, so a refused request leaves the
    // opportunity open.
    const reason = reasonName(closeReson) ?? refuse('请选择输单原因')
    // The name of the stage is kept as text, recording how far the opportunity had come when it
    // was lost.
    const closeStage = stageOf(chance).name
    Object.assign(chance, { closeFlag: 1, closeStage, closeReson: String(closeReson), closeDesc })
    touch(chance, me)
    // An empty description yields an empty text through &&, so the message ends after the reason
    // without a stray comma.
    tell(world, me, 'Chance', chance.id, `输单：${reason}${closeDesc && `，${typed(closeDesc)}`}`)
    return ok(c)
  })

  // Locking and unlocking follow the same steps and differ only in the status and the words
  // reported.
  for (const { path, lockStatus, deed } of [
    { path: '/chance/locked/:id', lockStatus: 1, deed: '锁定了销售机会' },
    { path: '/chance/unLock/:id', lockStatus: 0, deed: '解锁了销售机会' },
  ]) {
    api.get(path, c => {
      const { me } = c.var
      const chance = recordSeenBy(world, me, 'Chance', c.req.param('id'))
      // Seeing an opportunity is not enough to lock it; the right to change it is asked for
      // separately.
      if (!mayChange(world, me, chance)) refuse('您没有该操作的权限')
      refuseDeleted(chance)
      chance.lockStatus = lockStatus
      tell(world, me, 'Chance', chance.id, deed)
      return ok(c)
    })
  }

  api.post('/chance/deleteChance', async c => {
    const { me } = c.var
    need(me, 'deleteOpportunity')
    const { id } = await body(c, { id: Number })
    // Stricter than the other changes: besides the general right, the record is fetched through
    // recordOwnedBy and not merely as one that the member may see.
    const chance = recordOwnedBy(world, me, 'Chance', id)
    if (chance.lockStatus) refuse('锁定的销售机会不能删除')
    if (stageOf(chance).rate === 100) refuse('已完成的销售机会不能删除')
    // The record stays in world.opportunities and is only marked; the lists leave out those whose
    // delFlag is '1'. The name text says who did it.
    chance.delFlag = '1'
    chance.delFlagName = `该销售机会已被${me.name}删除`
    return ok(c)
  })

  api.post('/chance/chanceTransform', async c => {
    const { me } = c.var
    need(me, 'transferOpportunity')
    const { chanceId, targetOwnerId, isPersist } = await body(c, {
      chanceId: Number,
      targetOwnerId: Number,
      isPersist: String,
    })
    // Only '1' keeps the former owner; any other value, or none, does not.
    handOver(world, me, {
      kind: 'Chance',
      id: chanceId,
      heirId: targetOwnerId,
      keepOwner: isPersist === '1',
    })
    return ok(c)
  })
}
