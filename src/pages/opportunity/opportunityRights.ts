// What a member may do with an opportunity.
import { hasRight, TeamRole } from '@/core/rights'
import type { ChanceRecord } from '@/records/chance'

export const isWon = ({ stage }: ChanceRecord) => Number(stage?.rate) === 100
export const isLocked = ({ lockStatus }: ChanceRecord) => Number(lockStatus) === 1
export const isLost = ({ closeFlag }: ChanceRecord) => Number(closeFlag) === 1

const isEditor = (role?: TeamRole) => role === TeamRole.editor && hasRight('editOpportunity')

/** Moving it to another stage, and keeping its files. */
export const mayChange = (role?: TeamRole) => role === TeamRole.owner || isEditor(role)

export function mayEdit(chance: ChanceRecord, role?: TeamRole) {
  const isOpen = !isLost(chance) && !isLocked(chance) && !isWon(chance)
  return isOpen && hasRight('editOpportunity') && mayChange(role)
}
