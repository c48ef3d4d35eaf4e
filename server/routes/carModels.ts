// The car models that opportunities are attached to.
import { foundBy } from '../../src/records/search.ts'
import { need } from '../business/access.ts'
import { body, find, ok, pageOf, pageQuery, refuse, remove, type Routes } from '../http.ts'

export const carModelRoutes: Routes = (api, world) => {
  // Both paths share one handler, so queryAll is paged as well: without a size it gives 20 models.
  for (const path of ['/carmodel/queryPage', '/carmodel/queryAll'] as const) {
    api.post(path, async c => {
      const query = await body(c, { ptype: Number, name: String, ...pageQuery })
      const { ptype, name, pageNum = 1, pageSize = 20 } = query
      // Only type 1 narrows the list to the user's own models; any other value, or none, searches
      // them all.
      const onlyOwn = ptype === 1
      const isFound = foundBy(name)
      const found = world.carModels.filter(
        car => isFound(car.name) && (!onlyOwn || car.creator === c.var.me.id),
      )
      return ok(c, pageOf(found, pageNum, pageSize))
    })
  }

  api.get('/carmodel/getDetail/:id', c =>
    ok(c, find(world.carModels, c.req.param('id'), '该车型不存在')),
  )

  api.delete('/carmodel/delete/:id', c => {
    need(c.var.me, 'deleteCarModel')
    const car = find(world.carModels, c.req.param('id'), '该车型不存在')
    // The carId of an opportunity is turned into a number before comparing, since the strict
    // comparison would miss an id kept as text. A missing one becomes NaN and matches no model.
    const isUsed = world.opportunities.some(({ carId }) => Number(carId) === car.id)
    if (isUsed) refuse('该车型已有销售机会，不能删除')
    remove(world.carModels, car)
    return ok(c, null, '删除成功')
  })
}
