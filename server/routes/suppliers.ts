// What only suppliers have.
import type { SupplierRow } from '../../src/records/supplier.ts'
import type { Routes } from '../http.ts'
import { addPartnerForms } from './partnerForms.ts'
import { addPartnerLists } from './partnerLists.ts'
import { addPartnerRoutes, lookedUp, typeName } from './partners.ts'

export const supplierRoutes: Routes = (api, world) => {
  addPartnerLists(api, world, 'Supplier', (supplier): SupplierRow => ({
    id: supplier.id,
    enpId: supplier.enpId,
    fullName: supplier.fullName,
    ownerName: supplier.ownerName,
    poolName: world.pools.find(({ id }) => id === supplier.poolId)!.poolName,
    createTime: supplier.createTime,
  }))
  addPartnerRoutes(api, world, 'Supplier', {
    detailOf: (c, supplier) => ({
      ...supplier,
      ...lookedUp(world, c, 'Supplier', supplier),
      supTypeName: typeName(supplier),
      cityName: supplier.city,
    }),
  })
  addPartnerForms(api, world, 'Supplier', {
    own: ['supType', 'city', 'licenseNo'],
    begin: () => ({ supType: '0' }),
  })
}
