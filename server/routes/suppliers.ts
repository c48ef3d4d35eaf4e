import { need } from '../access.ts'
import { body, okPage, type Routes } from '../http.ts'
import { isNamed } from '../search.ts'

export const supplierRoutes: Routes = (api, world) => {
  const suppliersOf = (pools: number[], fullName?: string) =>
    world.suppliers.filter(
      supplier => pools.includes(supplier.poolId) && isNamed(supplier.fullName, fullName),
    )

  api.post('/supplier/list/:page/:size', async c => {
    need(c.var.me, 'seeSuppliers')
    const { fullName } = await body<{ fullName: string }>(c)
    return okPage(c, suppliersOf(c.var.me.pools, fullName))
  })

  // Products and order lines name any supplier.
  api.post('/supplier/list/all/fullname/:page/:size', async c => {
    const { fullName } = await body<{ fullName: string }>(c)
    return okPage(
      c,
      world.suppliers.filter(supplier => isNamed(supplier.fullName, fullName)),
    )
  })

  api.post('/supplier/fullname/poolId/:page/:size', async c => {
    need(c.var.me, 'seeSuppliers')
    const { fullName, poolId } = await body<{ fullName: string; poolId: string }>(c)
    const pools = c.var.me.pools.filter(id => id === Number(poolId))
    return okPage(c, suppliersOf(pools, fullName))
  })
}
