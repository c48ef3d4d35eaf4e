// The customers that belong to nobody, until somebody claims them.
import type { PoolCustomerRow } from '../src/records/customer.ts'
import { linkTo } from './activities.ts'
import { detailOf, matching, type Customer, type CustomerQuery } from './customers.ts'
import type { Staff } from './people.ts'
import { body, need, ok, pageOf, refuse, Refusal, type Family } from './server.ts'
import { reportsTo } from './team.ts'

/**
 * Cuts a customer down to the columns of the list. The remaining fields are sent only with the
 * detail.
 */
const row = ({
  id,
  fullName,
  createTime,
  rejReason,
  rejTotalCount,
  ownerId,
  ownerName,
}: Customer): PoolCustomerRow => ({
  id,
  fullName,
  createTime,
  rejReason,
  rejTotalCount,
  ownerId,
  ownerName,
})

export const customerPoolApi: Family = (api, world) => {
  // A member sees a customer here only while nobody owns it and it lies in one of the member's own
  // pools.
  const isOpen = (me: Staff, customer: Customer) =>
    customer.pooled && me.pools.includes(customer.poolId)
  // Every step that changes a customer goes through this check, which also turns away deleted
  // ones. The detail passes false, so a deleted customer can still be opened there.
  function pooled(me: Staff, id: unknown, toChange = true) {
    const customer = world.customers.find(one => one.id === Number(id))
    if (!customer || !isOpen(me, customer) || (toChange && customer.delFlag === '1'))
      throw new Refusal('该客户已不在公海', 600)
    return customer
  }

  api.post('/custocean/list/:page/:size', async c => {
    need(c, 1010)
    const matches = matching(await body<CustomerQuery>(c))
    // Deleting leaves pooled as it is, so deleted customers have to be left out here by their
    // flag.
    const found = world.customers.filter(
      customer => isOpen(c.var.me, customer) && customer.delFlag !== '1' && matches(customer),
    )
    return ok(c, pageOf(found.map(row), c.req.param('page'), c.req.param('size')))
  })
  api.get('/custocean/:id', c => {
    const customer = detailOf(world, c, pooled(c.var.me, c.req.param('id'), false))
    // In this answer nature and payMode carry names in place of codes. They stand after the spread
    // because they must replace the codes it brings.
    const { natureName: nature, payModeName: payMode, custPool } = customer
    return ok(c, {
      ...customer,
      nature,
      payMode,
      poolDeptId: custPool!.deptId,
      typeName: '客户',
      statusName: '公海客户',
    })
  })
  // Nothing is awaited between the check and the change, so of two claims the later one finds
  // pooled false and is refused. The message is told in the name of whoever acts, even if a
  // subordinate becomes the owner.
  function claim(me: Staff, id: string, { id: ownerId, name: ownerName }: Staff, what: string) {
    const customer = pooled(me, id)
    Object.assign(customer, { ownerId, ownerName, pooled: false, holdTime: Date.now() })
    world.tell(me, 'Customer', customer.id, what)
  }
  api.put('/custocean/receive/:id', c => {
    need(c, 1025)
    const { me } = c.var
    claim(me, c.req.param('id'), me, '从公海领取了客户')
    return ok(c, null, '领取成功')
  })
  api.put('/custocean/allocation/:heir/:id', c => {
    need(c, 1024)
    const { me } = c.var
    const heir = world.staff.find(({ id }) => id === Number(c.req.param('heir')))
    if (!heir || !reportsTo(heir, me)) return refuse(c, '只能分配给您的下属')
    claim(me, c.req.param('id'), heir, `从公海将客户分配给了 ${linkTo('U', heir.id, heir.name)}`)
    return ok(c, null, '客户分配成功')
  })
  api.delete('/custocean/:id', c => {
    need(c, 1013)
    // The record is only marked and stays in the list of customers, with the name of whoever
    // deleted it. A second deletion is refused by pooled.
    Object.assign(pooled(c.var.me, c.req.param('id')), {
      delFlag: '1',
      delFlagName: `该客户已被${c.var.me.name}删除`,
    })
    return ok(c, null, '删除成功')
  })
}
