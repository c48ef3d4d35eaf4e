// A sales opportunity: what it says, and who may change it.
import { isForCars, lossReasons, serviceType, type ChanceRecord } from '../../src/records/chance.ts'
import { builtInLists } from '../../src/records/codes.ts'
import { sumOf } from '../../src/records/money.ts'
import { find, refuse } from '../http.ts'
import type { Opportunity, Staff } from '../kept.ts'
import { timeText } from '../time.ts'
import type { World } from '../world.ts'
import { hasRight, recordSeenBy, roleOf } from './access.ts'
import { dictName } from './codes.ts'
import { deptName, divisionOf } from './departments.ts'
import { stageOf } from './stages.ts'

export const reasonName = (reason: unknown) =>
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
    deptCenterId: divisionOf(isForCars(chance) ? 'pd' : 'proj'),
    creatorName: nameOf(chance.creator),
    updaterName: nameOf(chance.updater),
    createTime: timeText(chance.createTime),
    updateTime: timeText(chance.updateTime),
    stageUpdTime: timeText(chance.stageUpdTime),
    endOrderTime: chance.endOrderTime ? timeText(chance.endOrderTime) : null,
  }
}

/** Neither lost nor won. */
export const isOpen = (chance: Opportunity) => !chance.closeFlag && stageOf(chance).rate < 100

export function refuseDeleted({ delFlag }: Opportunity) {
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

export const touch = (chance: Opportunity, me: Staff) =>
  Object.assign(chance, { updater: me.id, updateTime: Date.now() })

/** What an opportunity is worth: the sum of its lines. */
export const purchaseAmount = ({ items }: Opportunity) =>
  sumOf(items.map(({ saleAmount }) => saleAmount))
