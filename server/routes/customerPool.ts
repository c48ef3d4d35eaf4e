// The customers that belong to nobody, until somebody claims them.
import type { PoolCustomerRecord, PoolCustomerRow } from '../../src/records/customer.ts'
import { need, reportsTo } from '../business/access.ts'
import { linkTo, tell } from '../business/activities.ts'
import { customerDetail } from '../business/customers.ts'
import { refuseInBusiness } from '../business/partnerRemoval.ts'
import { matching, partnerQuery } from '../business/partnerSearch.ts'
import { giveTo, handOverParts, informOf } from '../business/teams.ts'
import { body, find, ok, okPage, refuse, type Routes } from '../http.ts'
import type { Customer, Staff } from '../kept.ts'

/**
 * The owner shown is the last one: returning a customer to the pool sets `pooled` but leaves
 * `ownerId` and `ownerName` in place.
 */
const rowOf = (customer: Customer): PoolCustomerRow => ({
  id: customer.id,
  fullName: customer.fullName,
  createTime: customer.createTime,
  rejReason: customer.rejReason,
  rejTotalCount: customer.rejTotalCount,
  ownerId: customer.ownerId,
  ownerName: customer.ownerName,
})

export const customerPoolRoutes: Routes = (api, world) => {
  // Both must hold: the customer is in the pool state and its pool is one of the member's.
  // Deletion is not asked about here, so callers that care check `delFlag` themselves.
  const isOpenTo = (me: Staff, customer: Customer) =>
    customer.pooled && me.pools.includes(customer.poolId)

  const gone = '该客户已不在公海'
  function customerOpenTo(me: Staff, id: unknown) {
    // An unknown id and a customer the member may not see give the same text and code, so the
    // answer does not tell them apart.
    const customer = find(world.customers, id, gone, 600)
    if (!isOpenTo(me, customer)) refuse(gone, 600)
    return customer
  }
  /** A pool customer for a change. */
  function customerToTake(me: Staff, id: unknown) {
    const customer = customerOpenTo(me, id)
    // A deleted customer can still be opened for reading through `customerOpenTo`, but it cannot
    // be claimed, allocated or deleted again.
    if (customer.delFlag === '1') refuse(gone, 600)
    return customer
  }

  api.post('/custocean/list/:page/:size', async c => {
    need(c.var.me, 'seeCustomers')
    const reasonOf = ({ rejReason }: Customer) => rejReason
    const matches = matching(await body(c, partnerQuery), reasonOf)
    const found = world.customers.filter(
      customer => isOpenTo(c.var.me, customer) && customer.delFlag !== '1' && matches(customer),
    )
    return okPage(c, found.map(rowOf))
  })

  api.get('/custocean/:id', c => {
    // Access is checked while the argument is worked out, before the detail is put together.
    const customer = customerDetail(world, c, customerOpenTo(c.var.me, c.req.param('id')))
    // The detail is spread first, so that `nature` and `payMode` then replace their codes with the
    // names to show.
    const record: PoolCustomerRecord = {
      ...customer,
      nature: customer.natureName,
      payMode: customer.payModeName,
      poolDeptId: customer.custPool?.deptId,
      typeName: customer.resClassName ?? '',
      statusName: '公海客户',
    }
    return ok(c, record)
  })

  function claim(customer: Customer, owner: Staff) {
    // This has to be read before `giveTo` passes the customer on, because the parts below are
    // handed over from the former owner.
    const lastOwner = customer.ownerId
    giveTo(owner, customer)
    // This one flag moves the customer from the pool's list to the ordinary one, as the two lists
    // filter by it in opposite ways.
    customer.pooled = false
    // The time of holding starts anew with the new owner, just as it starts at the creation of a
    // customer.
    customer.holdTime = Date.now()
    handOverParts(world, ['Contact', 'Requirement'], customer, lastOwner)
  }

  api.put('/custocean/receive/:id', c => {
    const { me } = c.var
    need(me, 'claimCustomer')
    const customer = customerToTake(me, c.req.param('id'))
    claim(customer, me)
    tell(world, me, 'Customer', customer.id, '从公海领取了客户')
    return ok(c, null, '领取成功')
  })

  api.put('/custocean/allocation/:heir/:id', c => {
    const { me } = c.var
    need(me, 'allocateCustomer')
    const heir = find(world.staff, c.req.param('heir'), '该同事不存在')
    // The heir is checked before the customer is fetched or changed. It must be somebody who
    // reports to the member, which the right to allocate alone does not ensure.
    if (!reportsTo(heir, me)) refuse('只能分配给您的下属')
    const customer = customerToTake(me, c.req.param('id'))
    claim(customer, heir)
    const link = linkTo('Member', heir.id, heir.name)
    // The customer's own history gets one entry, and the heir gets a separate message, since the
    // heir did not take part in the change.
    tell(world, me, 'Customer', customer.id, `从公海将客户分配给了 ${link}`)
    informOf(world, me, heir, 'Customer', customer, '从公海将$分配给了您')
    return ok(c, null, '客户分配成功')
  })

  api.delete('/custocean/:id', c => {
    const { me } = c.var
    // Deleting from the pool takes both rights; having one of them is not enough.
    need(me, 'deleteCustomer')
    need(me, 'allocateCustomer')
    const customer = customerToTake(me, c.req.param('id'))
    // This must come before the flag is set, so that a refusal leaves the customer as it was.
    refuseInBusiness(world, 'Customer', customer)
    // The customer is only marked and stays in `world.customers`, so its id can still be found.
    // Code that lists customers has to leave out those with this flag, as the lists and `isTaken`
    // do.
    customer.delFlag = '1'
    customer.delFlagName = `该客户已被${me.name}删除`
    return ok(c, null, '删除成功')
  })
}
