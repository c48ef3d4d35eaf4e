// Customers and suppliers are approved before business is done with them: their states, and how they are submitted.
// partnerApprovals.ts decides.
import { partners, type AuditEntry } from '../../src/records/partner.ts'
import { refuse } from '../http.ts'
import type { Partner, PartnerKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { inform, settle } from './inbox.ts'

interface Approvable {
  approvalStatus: string
  approver?: number | string
}

/** What a status means for the forms: "1" open, "2" in approval, "4" the registered data is fixed. */
const views: Record<string, { view: string; name: string }> = {
  1: { view: '1', name: '未提交' },
  2: { view: '2', name: '审批中' },
  3: { view: '1', name: '审批未通过' },
  4: { view: '4', name: '审批通过' },
}

export const approvalView = ({ approvalStatus }: Approvable) => views[approvalStatus]
export const isApproved = ({ approvalStatus }: Approvable) => approvalStatus === '4'
/** "1": business may be done with the partner. */
export const enableOf = (partner: Approvable) => (isApproved(partner) ? '1' : '0')
export const isInApproval = ({ approvalStatus }: Approvable) => approvalStatus === '2'

/** An administrator decides in place of every approver. Nobody does about their own. */
export const mayDecide = (me: Staff, { approver, ownerId }: Partner) =>
  ownerId !== me.id && (me.isAdmin || Number(approver) === me.id)

/** The one of the commercial staff who has been chosen: neither the submitter nor the owner. */
export function approverFrom({ staff }: World, me: Staff, chosen: unknown, ownerId = me.id) {
  const approver = staff.find(({ id, busiFlag }) => id === Number(chosen) && busiFlag)
  if (!approver || approver === me) refuse('请选择审批人')
  if (approver.id === ownerId) refuse('不能由所有人自己审批')
  return approver
}

/** Lays a customer or a supplier before its approver. */
export function submit(
  world: World,
  me: Staff,
  kind: PartnerKind,
  partner: Partner,
  approver: Staff,
) {
  const { word } = partners[kind]
  partner.approvalStatus = '2'
  partner.approver = approver.id
  partner.approverName = approver.name
  const waiting: AuditEntry = {
    status: '0',
    statusStr: '待审批',
    auditerName: approver.name,
    updateTime: null,
    bizTypeStr: `${word}审批`,
  }
  partner.audits = [waiting, ...(partner.audits ?? [])]
  for (const { id } of world.staff.filter(member => mayDecide(member, partner))) {
    inform(world, me, id, 'pending', {
      category: '101',
      kind,
      id: partner.id,
      eventDesc: `提交了${word}“${partner.fullName}”，请您审批`,
    })
  }
}

export function withdraw(world: World, kind: PartnerKind, partner: Partner) {
  if (!isInApproval(partner)) refuse('该数据不在审批中')
  partner.approvalStatus = '1'
  partner.audits = partner.audits?.filter(({ status }) => status !== '0')
  settle(world, kind, partner.id)
}
