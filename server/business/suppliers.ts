// A supplier as its detail and the lists show it.
import type { Context } from 'hono'
import type { SupplierRow } from '../../src/records/supplier.ts'
import type { Supplier } from '../kept.ts'
import type { World } from '../world.ts'
import { enableOf } from './approvals.ts'
import { lookedUp, typeName } from './partners.ts'

/**
 * Stored fields come first, so a looked-up text replaces any field of the same name.
 */
export const supplierDetail = (world: World, c: Context, supplier: Supplier) => ({
  ...supplier,
  ...lookedUp(world, c, 'Supplier', supplier),
  supTypeName: typeName(supplier),
})

/**
 * Picks its fields one by one, so a new field of the record stays out of lists until added here.
 * The supplier's poolId must match a pool, or reading poolName throws.
 */
export const supplierRow = ({ pools }: World, supplier: Supplier): SupplierRow => ({
  id: supplier.id,
  enpId: supplier.enpId,
  fullName: supplier.fullName,
  ownerName: supplier.ownerName,
  poolName: pools.find(({ id }) => id === supplier.poolId)!.poolName,
  createTime: supplier.createTime,
  enable: enableOf(supplier),
})
