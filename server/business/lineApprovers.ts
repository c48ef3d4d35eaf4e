// Who approves what is ordered from a supplier.
import type { LineApprover } from '../../src/records/orderForm.ts'
import type { World } from '../world.ts'
import { currencyOf } from './codes.ts'

/** Suppliers whose products need somebody's word, have one approver for all, may name one, or have none. */
const ways = [
  { isRequired: '1', isModify: '1' },
  { isRequired: '1', isModify: '2' },
  { isRequired: '0', isModify: '1' },
  undefined,
]
const wayOf = (supplierId: unknown) => ways[Number(supplierId) % ways.length]

export const needsApprover = (supplierId: unknown) => wayOf(supplierId)?.isRequired === '1'

/** An administrator approves everything, who leads the sellers what is paid at home. */
export function approversFor(
  { staff }: World,
  supplierId: unknown,
  currency: string,
): LineApprover[] {
  const way = wayOf(supplierId)
  if (!way) return []
  const isAtHome = currencyOf(currency).rate === 1
  const leaders = new Set(staff.map(({ leaderId }) => leaderId))
  return staff
    .filter(({ id, isAdmin }) => isAdmin || (isAtHome && leaders.has(id)))
    .map(({ id, name }) => {
      return { supplyId: Number(supplierId), auditorCode: String(id), auditorName: name, ...way }
    })
}
