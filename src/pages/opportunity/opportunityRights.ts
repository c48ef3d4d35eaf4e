// What a member may do with an opportunity.
import { hasRight, TeamRole } from '@/core/rights'
import type { ChanceRecord } from '@/records/chance'

export const isWon = ({ stage }: ChanceRecord) => Number(stage?.rate) === 100
export const isLocked = ({ lockStatus }: ChanceRecord) => Number(lockStatus) === 1
export const isLost = ({ closeFlag }: ChanceRecord) => Number(closeFlag) === 1

/** Why nothing of an opportunity changes any more, if so. */
export function whyClosed(chance: ChanceRecord) {
  if (isLost(chance)) return '该销售机会已输单'
  if (isLocked(chance)) return '该销售机会已锁定'
  if (isWon(chance)) return '该销售机会已完成'
}

const isEditor = (role?: TeamRole) => role === TeamRole.editor && hasRight('editOpportunity')

/** Moving it to another stage, and keeping its files. */
export const mayChange = (role?: TeamRole) => role === TeamRole.owner || isEditor(role)

export const mayEdit = (chance: ChanceRecord, role?: TeamRole) =>
  !whyClosed(chance) && hasRight('editOpportunity') && mayChange(role)
