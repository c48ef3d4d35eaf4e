// The departments of the company.
import type { World } from '../world.ts'

/** The division that sells a business line. */
export const divisionOf = (line: string) => (line === 'pd' ? 10 : 20)

export const deptName = ({ departments }: World, dept: number | string) =>
  departments.find(({ id }) => id === Number(dept))?.name ?? ''

/** Whether a path of department ids leads through a department; -1 stands for the whole company. */
export const isWithin = (idPath: string, dept: number | string) =>
  Number(dept) === -1 || idPath.split('/').includes(String(dept))
