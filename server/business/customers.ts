// A customer as its detail and the lists show it.
import type { Context } from 'hono'
import type { CustomerRecord, CustomerRow } from '../../src/records/customer.ts'
import type { Customer } from '../kept.ts'
import type { World } from '../world.ts'
import { enableOf } from './approvals.ts'
import { dictName } from './codes.ts'
import { lookedUp, typeName } from './partners.ts'

/** How long a member may hold a customer. */
const claimTime = 180 * 86_400_000

/** A customer as its detail shows it. */
export const customerDetail = (world: World, c: Context, customer: Customer): CustomerRecord => ({
  ...customer,
  ...lookedUp(world, c, 'Customer', customer),
  custTypeName: typeName(customer),
  kindName: dictName('kind', customer.kind),
  hold: !customer.pooled,
  deadLine: customer.holdTime && customer.holdTime + claimTime,
})

export const customerRow = (customer: Customer): CustomerRow => ({
  id: customer.id,
  fullName: customer.fullName,
  deptId: customer.deptId,
  ownerName: customer.ownerName,
  createTime: customer.createTime,
  approvalStatus: customer.approvalStatus,
  enable: enableOf(customer),
  developState: customer.developState,
  custType: customer.custType,
})
