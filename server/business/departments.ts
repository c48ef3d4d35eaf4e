// The departments of the company.
import type { World } from '../world.ts'

export const deptName = ({ departments }: World, dept: number | string) =>
  departments.find(({ id }) => id === Number(dept))?.name ?? ''

/** The division whose people look after a business line. */
export const divisionOf = (isForCars: boolean) => (isForCars ? 10 : 20)

/** Whether a path of department ids leads through a department; -1 stands for the whole company. */
export const isWithin = (idPath: string, dept: number | string) =>
  Number(dept) === -1 || idPath.split('/').includes(String(dept))
