// What only customers have: a claim that ends, demands, and the ways to another owner.
import type { Context } from 'hono'
import { factoryFields, type CustomerRecord, type CustomerRow } from '../../src/records/customer.ts'
import { kindOf } from '../../src/records/kinds.ts'
import { isApproved } from '../approvals.ts'
import { dictName } from '../codes.ts'
import { body, ok, refuse, type Routes } from '../http.ts'
import type { Customer } from '../kept.ts'
import { copyVisitReports } from '../visits.ts'
import type { World } from '../world.ts'
import { tell, typed } from './activities.ts'
import { addDemand } from './demands.ts'
import { addPartnerForms } from './partnerForms.ts'
import { addPartnerLists } from './partnerLists.ts'
import { addPartnerRoutes, lookedUp, partnerOwnedBy, typeName } from './partners.ts'
import { handOver, handOverParts } from './teams.ts'

/** How long a member may hold a customer. */
const claimTime = 180 * 86_400_000

/** A customer as its detail shows it. */
export const detailOf = (world: World, c: Context, customer: Customer): CustomerRecord => ({
  ...customer,
  ...lookedUp(world, c, 'Customer', customer),
  custTypeName: typeName(customer),
  kindName: dictName('kind', customer.kind),
  hold: !customer.pooled,
  deadLine: customer.holdTime && customer.holdTime + claimTime,
})

export const rowOf = (customer: Customer): CustomerRow => ({
  id: customer.id,
  fullName: customer.fullName,
  deptId: customer.deptId,
  ownerName: customer.ownerName,
  createTime: customer.createTime,
  approvalStatus: customer.approvalStatus,
  developState: customer.developState,
  custType: customer.custType,
})

const own = {
  custType: String,
  inventoryOfDay: String,
  kind: String,
  coverArea: String,
  ...Object.fromEntries(factoryFields.map(field => [field, String])),
  contactDept: String,
}

export const customerRoutes: Routes = (api, world) => {
  addPartnerLists(api, world, 'Customer', rowOf)
  addPartnerRoutes(api, world, 'Customer', {
    detailOf: (c, customer) => detailOf(world, c, customer),
    // The app offers only active customers to be unlocked again.
    lockProblem: customer => !isApproved(customer) && '未启用的客户不能锁定',
  })
  addPartnerForms(api, world, 'Customer', {
    own,
    begin: () => ({
      custType: '0',
      kind: '',
      country: 'CN',
      developState: 0,
      pooled: false,
      holdTime: Date.now(),
    }),
    added(me, id, { demands = [] }) {
      // Each is put in front of the others.
      for (const demand of demands.toReversed()) addDemand(world, me, id, demand)
    },
  })

  api.put('/customer/returnocean', async c => {
    const { id, rejReason = '' } = await body(c, { id: Number, rejReason: String })
    const customer = partnerOwnedBy(world, c.var.me, 'Customer', id, 'returnCustomer')
    if (!isApproved(customer)) refuse('未启用的客户不能退回公海')
    customer.pooled = true
    customer.rejReason = rejReason
    customer.rejTotalCount = (customer.rejTotalCount ?? 0) + 1
    world.matesOf('Customer', customer.id).length = 0
    tell(world, c.var.me, 'Customer', customer.id, `将客户退回了公海：${typed(rejReason)}`)
    return ok(c, null, '退回成功')
  })

  api.post('/customer/changeowner', async c => {
    const { me } = c.var
    const transfer = await body(c, {
      custId: Number,
      destOwnerId: Number,
      /** The letters of the kinds that move with the customer. */
      resTypeLimts: [String],
      isMber: Number,
    })
    const { ownerId: formerOwner } = partnerOwnedBy(
      world,
      me,
      'Customer',
      transfer.custId,
      'transferCustomer',
    )
    const customer = handOver(world, me, {
      kind: 'Customer',
      id: transfer.custId,
      heirId: transfer.destOwnerId,
      keepOwner: transfer.isMber === 1,
    })
    const moving = (transfer.resTypeLimts ?? []).map(letter => kindOf(letter) ?? '')
    handOverParts(world, moving, customer, formerOwner)
    if (moving.includes('CustomVisit')) {
      copyVisitReports(world, me, customer.id, customer.ownerId)
    }
    return ok(c)
  })
}
