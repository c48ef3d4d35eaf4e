// A sales opportunity, how far it has come, and what becomes of it.
import {
  lossReasons,
  serviceType,
  serviceTypes,
  type ChanceRecord,
} from '../../src/records/chance.ts'
import { builtInLists } from '../../src/records/codes.ts'
import { hasRight, need, recordOwnedBy, recordSeenBy, recordSharedBy, roleOf } from '../access.ts'
import { dictName } from '../codes.ts'
import { body, find, ok, refuse, type Routes } from '../http.ts'
import type { Opportunity, Staff } from '../kept.ts'
import { stageOf, stagesOf } from '../stages.ts'
import { timeText } from '../time.ts'
import type { World } from '../world.ts'
import { tell, typed } from './activities.ts'
import { deptName } from './members.ts'
import { purchaseAmount } from './opportunityLists.ts'
import { handOver } from './teams.ts'

const reasonName = (reason: unknown) =>
  lossReasons.find(({ code }) => code === Number(reason))?.desc

/** What only opportunities for car material have. */
function carFields({ carModels, priceLists }: World, chance: Opportunity) {
  const car = carModels.find(({ id }) => id === Number(chance.carId))
  const projectType = builtInLists.projectType!.find(({ code }) => code === chance.projectType)
  return {
    carName: car?.name,
    massProdTime: car?.massProdTime,
    monthlyOutput: car?.monthlyOutput,
    projectCycle: car?.projectCycle,
    placeOrigin: car?.placeOrigin,
    machineFactoryName: dictName('machineFactory', chance.machineFactory ?? ''),
    projectTypeName: projectType?.desc,
    priceName: priceLists.find(({ id }) => id === Number(chance.priceId))?.name,
  }
}

/** An opportunity as its detail and its forms read it. */
export function chanceDetail(world: World, chance: Opportunity): ChanceRecord {
  const customer = find(world.customers, chance.customerId)
  const nameOf = (id: number) => find(world.staff, id).name
  return {
    ...chance,
    ...carFields(world, chance),
    serviceTypeName: serviceType(chance.serviceTypeCode).name,
    enpId: customer.id,
    enterpId: customer.enpId,
    fullName: customer.fullName,
    purchaseAmount: purchaseAmount(chance),
    stage: stageOf(chance),
    closeReson: reasonName(chance.closeReson),
    deptName: deptName(world, chance.deptId),
    deptCenterId: find(world.staff, chance.ownerId).deptCenterId,
    creatorName: nameOf(chance.creator),
    updaterName: nameOf(chance.updater),
    createTime: timeText(chance.createTime),
    updateTime: timeText(chance.updateTime),
    stageUpdTime: timeText(chance.stageUpdTime),
    endOrderTime: chance.endOrderTime ? timeText(chance.endOrderTime) : null,
  }
}

function refuseDeleted({ delFlag }: Opportunity) {
  if (delFlag === '1') refuse('该销售机会已被删除')
}

/** Whether a member may change the whole opportunity. */
export function mayChange(world: World, me: Staff, chance: Opportunity) {
  const role = roleOf(world, me, 'Chance', chance)
  return role === 'ADMIN' || (role === 'EDITOR' && hasRight(me, 'editOpportunity'))
}

/** Nothing changes any more once it is deleted, lost, locked or won. */
export function refuseClosed(chance: Opportunity) {
  refuseDeleted(chance)
  if (chance.closeFlag) refuse('该销售机会已输单')
  if (chance.lockStatus) refuse('该销售机会已锁定')
  if (stageOf(chance).rate === 100) refuse('该销售机会已完成')
}

/** An opportunity for a change by its owner or an editor, as long as it is open. */
export function chanceToChange(world: World, me: Staff, id: unknown) {
  const chance = recordSeenBy(world, me, 'Chance', id)
  if (!mayChange(world, me, chance)) refuse('您没有该操作的权限')
  refuseClosed(chance)
  return chance
}

export const opportunityRoutes: Routes = (api, world) => {
  api.post('/chance/getChanceDetail/:id', c =>
    ok(c, chanceDetail(world, recordSeenBy(world, c.var.me, 'Chance', c.req.param('id')))),
  )

  api.get('/chance/appChanceStages/:id/:type', c => {
    const { id, type } = c.req.param()
    recordSeenBy(world, c.var.me, 'Chance', id)
    const { code } = serviceTypes.find(({ path }) => path === type) ?? refuse('该业务类型不存在')
    const stages = stagesOf(code)
    // What ends the list is no step on the way.
    const loss = { code: stages.length + 1, name: '输单', rate: 0, subChanceStages: [] }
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
    const stage = find(
      stagesOf(chance.serviceTypeCode).map(one => ({ ...one, id: one.code })),
      code,
      '该销售阶段不存在',
    )
    const done = (subChanceStages ?? []).filter(({ stageStatus }) => stageStatus === '1')
    chance.stageCode = stage.code
    chance.doneSteps = done.map(step => Number(step.code))
    chance.stageUpdTime = Date.now()
    if (stageOf(chance).rate === 100) chance.endOrderTime = Date.now()
    tell(world, me, 'Chance', chance.id, `将销售阶段改为“${stage.name}”`)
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
    const reason = reasonName(closeReson) ?? refuse('请选择输单原因')
    const closeStage = stageOf(chance).name
    Object.assign(chance, { closeFlag: 1, closeStage, closeReson: String(closeReson), closeDesc })
    tell(world, me, 'Chance', chance.id, `输单：${reason}${closeDesc && `，${typed(closeDesc)}`}`)
    return ok(c)
  })

  for (const { path, lockStatus, deed } of [
    { path: '/chance/locked/:id', lockStatus: 1, deed: '锁定了销售机会' },
    { path: '/chance/unLock/:id', lockStatus: 0, deed: '解锁了销售机会' },
  ]) {
    api.get(path, c => {
      const { me } = c.var
      const chance = recordSharedBy(world, me, 'Chance', c.req.param('id'))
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
    const chance = recordOwnedBy(world, me, 'Chance', id)
    if (chance.lockStatus) refuse('锁定的销售机会不能删除')
    if (stageOf(chance).rate === 100) refuse('已完成的销售机会不能删除')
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
    refuseDeleted(find(world.opportunities, chanceId))
    handOver(world, me, {
      kind: 'Chance',
      id: chanceId,
      heirId: targetOwnerId,
      keepOwner: isPersist === '1',
    })
    return ok(c)
  })
}
