// What only suppliers have.
import type { SupplierRow } from '../../src/records/supplier.ts'
import { isApproved } from '../approvals.ts'
import { body, okPage, type Routes } from '../http.ts'
import type { OwnedKinds } from '../kept.ts'
import { isNamed } from '../search.ts'
import { addPartnerForms } from './partnerForms.ts'
import { addPartnerLists } from './partnerLists.ts'
import { addPartnerRoutes, lookedUp, typeName } from './partners.ts'

export const supplierRoutes: Routes = (api, world) => {
  const rowOf = (supplier: OwnedKinds['Supplier']): SupplierRow => ({
    id: supplier.id,
    enpId: supplier.enpId,
    fullName: supplier.fullName,
    ownerName: supplier.ownerName,
    poolName: world.pools.find(({ id }) => id === supplier.poolId)!.poolName,
    createTime: supplier.createTime,
  })
  addPartnerLists(api, world, 'Supplier', rowOf)
  addPartnerRoutes(api, world, 'Supplier', {
    detailOf: (c, supplier) => ({
      ...supplier,
      ...lookedUp(world, c, 'Supplier', supplier),
      supTypeName: typeName(supplier),
      cityName: supplier.city,
    }),
  })
  // Products and order lines name any supplier.
  api.post('/supplier/list/all/fullname/:page/:size', async c => {
    /** "1" stands for active suppliers, "0" for those that aren't; without either, all are found. */
    const { fullName, enableArray = [] } = await body(c, {
      fullName: String,
      enableArray: [String],
    })
    const found = world.suppliers.filter(
      supplier =>
        supplier.delFlag !== '1' &&
        isNamed(supplier.fullName, fullName) &&
        (!enableArray.length || enableArray.includes(isApproved(supplier) ? '1' : '0')),
    )
    return okPage(c, found.map(rowOf))
  })
  addPartnerForms(api, world, 'Supplier', {
    own: { supType: String, city: String, licenseNo: String },
    begin: () => ({ supType: '0' }),
  })
}
