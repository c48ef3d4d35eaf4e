// How a customer passes to the pool or to another owner.
import { kindOf } from '../../src/records/kinds.ts'
import { tell, typed } from '../business/activities.ts'
import { isApproved } from '../business/approvals.ts'
import { inform, noticeCategory } from '../business/inbox.ts'
import { partnerOwnedBy } from '../business/partners.ts'
import { handOver, handOverParts } from '../business/teams.ts'
import { copyVisitReports } from '../business/visits.ts'
import { body, ok, refuse, type Routes } from '../http.ts'

export const customerRoutes: Routes = (api, world) => {
  api.put('/customer/returnocean', async c => {
    const { id, rejReason = '' } = await body(c, { id: Number, rejReason: String })
    // This checks ownership and the named right together and returns the stored customer, which is
    // then changed in place.
    const customer = partnerOwnedBy(world, c.var.me, 'Customer', id, 'returnCustomer')
    if (!isApproved(customer)) refuse('未启用的客户不能退回公海')
    // The owner's id is kept on purpose of later steps: it is read below for the messages, and
    // again as the former owner when somebody claims the customer.
    customer.pooled = true
    customer.rejReason = rejReason
    // A customer that was never returned has no count and starts from 0, so the first return gives
    // 1 and the next 2.
    customer.rejTotalCount = (customer.rejTotalCount ?? 0) + 1
    // `splice(0)` takes all entries out of the array and hands them back, so the members can still
    // be told after they have been removed.
    const team = world.matesOf('Customer', customer.id).splice(0)
    // The set keeps an owner who is also in the team from being told twice. With owner 3, a team
    // of 3 and 5, and member 3 returning the customer, only 5 gets a message.
    for (const member of new Set([customer.ownerId, ...team.map(({ league }) => league)])) {
      if (member === c.var.me.id) continue
      inform(world, c.var.me, member, 'notices', {
        category: noticeCategory.Customer,
        kind: 'PoolCustomer',
        id: customer.id,
        eventDesc: `将客户“${customer.fullName}”退回了公海`,
      })
    }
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
    // The former owner's id has to be taken before `handOver` changes the customer. The same call
    // checks that the member may transfer it.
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
    // A letter that stands for no kind becomes an empty string, so the list holds only text; no
    // letters at all means that no parts move.
    const moving = (transfer.resTypeLimts ?? []).map(letter => kindOf(letter) ?? '')
    handOverParts(world, moving, customer, formerOwner)
    // Visit reports are copied only when visits move too, and after the handover, so
    // `customer.ownerId` is already the new owner.
    if (moving.includes('CustomVisit')) {
      copyVisitReports(world, me, customer.id, customer.ownerId)
    }
    return ok(c)
  })
}
