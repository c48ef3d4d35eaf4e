// The car models that opportunities are attached to.
import { body, ok, pageOf, type Routes } from '../http.ts'
import { isNamed } from '../search.ts'

export const carModelRoutes: Routes = (api, world) => {
  for (const path of ['/carmodel/queryPage', '/carmodel/queryAll'] as const) {
    api.post(path, async c => {
      const {
        ptype,
        name,
        pageNum = 1,
        pageSize = 20,
      } = await body<{
        /** 1 asks for the member's own. */
        ptype: number
        name: string
        pageNum: number
        pageSize: number
      }>(c)
      const onlyOwn = Number(ptype) === 1
      const found = world.carModels.filter(
        car => isNamed(car.name, name) && (!onlyOwn || car.creator === c.var.me.id),
      )
      return ok(c, pageOf(found, pageNum, pageSize))
    })
  }
}
