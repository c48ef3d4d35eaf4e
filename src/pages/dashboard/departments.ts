// The department that figures are summed up for.
import { me } from '@/core/rights'
import type { DeptNode } from '@/records/member'

type Sent = number | string

export interface DeptChoice {
  /** The marked departments, from the top of the tree down. */
  marked: DeptNode[]
  /** What the server is sent for the lowest of them. */
  sent: Sent
}

/** How a page names departments to the server. */
export interface DeptRules {
  field: 'deptId' | 'deptPath'
  sentOf: (dept: DeptNode) => Sent
  /** What counts when the page opens; the first department inside the member's own unless given. */
  start?: Sent
  /** What 确定 takes as long as no department has been tapped, although the first one is marked. */
  untapped: Sent
  /** What it takes after 清除条件. */
  cleared: Sent
}

/** Orders name the department itself; 0 stands for all of them. */
export const byId = (): DeptRules => ({
  field: 'deptId',
  sentOf: ({ id }) => id,
  start: 0,
  untapped: 0,
  cleared: me().deptId!,
})

/** Customers name its path. In the tree a department has the path of the one that it belongs to. */
export function byPath(): DeptRules {
  const { idPath = '' } = me()
  return {
    field: 'deptPath',
    sentOf: dept => `${dept.idPath}${dept.id}/`,
    untapped: idPath,
    cleared: idPath,
  }
}

/** The server may list a department that it has lost as null. */
export const inside = (dept?: DeptNode | null) => (dept?.children ?? []).filter(Boolean)
