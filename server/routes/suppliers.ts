// The suppliers that products and order lines name: any of them.
import { foundBy } from '../../src/records/search.ts'
import { enableOf } from '../business/approvals.ts'
import { supplierRow } from '../business/suppliers.ts'
import { body, okPage, type Routes } from '../http.ts'

export const supplierRoutes: Routes = (api, world) => {
  api.post('/supplier/list/all/fullname/:page/:size', async c => {
    /** "1" stands for active suppliers, "0" for those that aren't; without either, all are found. */
    const { fullName, enableArray = [] } = await body(c, {
      fullName: String,
      enableArray: [String],
    })
    const isFound = foundBy(fullName)
    const found = world.suppliers.filter(
      supplier =>
        supplier.delFlag !== '1' &&
        isFound(supplier.fullName) &&
        (!enableArray.length || enableArray.includes(enableOf(supplier))),
    )
    return okPage(
      c,
      found.map(supplier => supplierRow(world, supplier)),
    )
  })
}
