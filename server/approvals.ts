// Records that the commercial staff approves before business is done with them. Where a kind has other words for
// these states, its routes translate them as they answer.
import type { AuditEntry } from '../src/records/partner.ts'
import { refuse } from './http.ts'
import type { World } from './world.ts'

interface Approvable {
  approvalStatus: string
  approver?: number | string
  approverName?: string
  audits?: AuditEntry[]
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
export const isInApproval = ({ approvalStatus }: Approvable) => approvalStatus === '2'

/** Lays a record before one of the commercial staff. */
export function submit(world: World, record: Approvable, approver: unknown, what: string) {
  const auditer = world.staff.find(({ id, busiFlag }) => id === Number(approver) && busiFlag)
  if (!auditer) refuse('请选择审批人')
  record.approvalStatus = '2'
  record.approver = auditer.id
  record.approverName = auditer.name
  const waiting: AuditEntry = {
    status: '0',
    statusStr: '待审批',
    auditerName: auditer.name,
    updateTime: null,
    bizTypeStr: what,
  }
  record.audits = [waiting, ...(record.audits ?? [])]
}

export function withdraw(record: Approvable) {
  if (!isInApproval(record)) refuse('该数据不在审批中')
  record.approvalStatus = '1'
  record.audits = record.audits?.filter(({ status }) => status !== '0')
}
