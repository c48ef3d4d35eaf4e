// The department that figures are summed up for.
import { computed, ref } from 'vue'
import { path } from '@/core/request'
import { me } from '@/core/rights'
import { useLoaded } from '@/parts/window/loaded'
import type { DeptNode } from '@/records/member'

export interface DeptChoice<Sent> {
  /** The marked departments, from the top of the tree down; none where the whole own department counts. */
  marked: DeptNode[]
  /** What the server is sent for the lowest of them. */
  sent: Sent
}

/** What a page sends for departments. */
export interface DeptRules<Sent> {
  sentOf: (dept: DeptNode) => Sent
  /** What counts when the page opens; the first department inside the member's own unless given. */
  start?: Sent
  /** What that is called. */
  startName?: string
  /** The whole own department, which counts after 清除条件. */
  cleared: Sent
}

/** Orders name the department itself; 0 stands for all of them. */
export const byId = (): DeptRules<number> => ({
  sentOf: ({ id }) => id,
  start: 0,
  startName: '全部',
  cleared: me().deptId!,
})

/** Customers name its path. In the tree a department has the path of the one that it belongs to. */
export const byPath = (): DeptRules<string> => ({
  sentOf: ({ idPath, id }) => `${idPath}${id}/`,
  cleared: me().idPath ?? '',
})

/** The server may list a department that it has lost as null. */
export const inside = (dept?: DeptNode | null) => (dept?.children ?? []).filter(Boolean)

/**
 * Loads the departments inside the member's own. Where the server refuses them there is nothing to choose from, but there
 * are figures all the same.
 */
export function useDepartments(arrived: (departments: DeptNode[]) => void) {
  const { record, problem, lost, load } = useLoaded<DeptNode | null, DeptNode[]>(
    () => ['GET', path`member/dept/select/all/order/app/json/${me().deptId}`],
    { begin: inside },
  )
  const departments = computed(() => record.value ?? [])
  const isReady = ref(false)
  async function begin() {
    await load()
    if (lost.value) return
    isReady.value = true
    arrived(departments.value)
  }
  return { departments, whyNone: problem, isReady, isLost: lost, begin }
}
