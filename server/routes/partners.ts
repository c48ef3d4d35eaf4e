// A customer or a supplier, and what becomes of it.
import type { Context } from 'hono'
import { partners } from '../../src/records/partner.ts'
import { tell } from '../business/activities.ts'
import { isApproved, isInApproval, withdraw } from '../business/approvals.ts'
import { customerDetail } from '../business/customers.ts'
import { refuseInBusiness } from '../business/partnerRemoval.ts'
import { partnerOwnedBy, partnerSeenBy } from '../business/partners.ts'
import { supplierDetail } from '../business/suppliers.ts'
import { ok, refuse, type Api, type Routes } from '../http.ts'
import type { OwnedKinds, PartnerKind } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Serves the detail of a customer or supplier and the actions that lock, unlock, withdraw or
 * delete it. One generic function registers the same routes for both kinds, and the rules declared
 * here carry what differs between them. The actions fetch the partner through partnerOwnedBy,
 * naming the right they need, and then change the stored record in place. Locking matters to
 * deletion, which refuses a locked partner.
 */
interface Rules<Kind extends PartnerKind> {
  /** A partner as its detail shows it. */
  detailOf: (c: Context, partner: OwnedKinds[Kind]) => object
  /** What keeps a partner from being locked. */
  lockProblem?: (partner: OwnedKinds[Kind]) => string | false
}

/**
 * A kind without a lockProblem gets one that answers false, so suppliers can be locked whatever
 * the state of their approval.
 */
function addRoutes<Kind extends PartnerKind>(
  api: Api,
  world: World,
  kind: Kind,
  { detailOf, lockProblem = () => false }: Rules<Kind>,
) {
  const { path, word } = partners[kind]

  api.get(`/${path}/:id`, c =>
    ok(c, detailOf(c, partnerSeenBy(world, c.var.me, kind, c.req.param('id')))),
  )

  api.put(`/${path}/lock/:id`, c => {
    const { me } = c.var
    const partner = partnerOwnedBy(world, me, kind, c.req.param('id'), `lock${kind}`)
    // The repeated lock gets a code of its own, '601', and the repeated unlock '602', which sets
    // them apart from the refusals without a code.
    if (partner.locked === '1') refuse(`${word}已被锁定`, '601')
    const problem = lockProblem(partner)
    if (problem) refuse(problem)
    partner.locked = '1'
    tell(world, me, kind, partner.id, `锁定了${word}`)
    return ok(c, null, '锁定成功')
  })
  api.put(`/${path}/unLock/:id`, c => {
    const { me } = c.var
    // Unlocking asks for the same right as locking; there is no separate one.
    const partner = partnerOwnedBy(world, me, kind, c.req.param('id'), `lock${kind}`)
    if (partner.locked === '0') refuse(`${word}已被解锁`, '602')
    partner.locked = '0'
    tell(world, me, kind, partner.id, `解锁了${word}`)
    return ok(c, null, '解锁成功')
  })

  api.post(`/${path}/withdraw/:id`, c => {
    const { me } = c.var
    const partner = partnerOwnedBy(world, me, kind, c.req.param('id'), `withdraw${kind}`)
    withdraw(world, kind, partner)
    tell(world, me, kind, partner.id, `撤回了${word}的审批`)
    return ok(c, null, '撤回成功')
  })

  api.delete(`/${path}/:id`, c => {
    const { me } = c.var
    const partner = partnerOwnedBy(world, me, kind, c.req.param('id'), `delete${kind}`)
    // The partner's own state is checked first, then its business, and only then is it marked. The
    // record itself stays in the world with delFlag '1'.
    if (partner.locked === '1' || isInApproval(partner)) refuse(`锁定或审批中的${word}不能删除`)
    refuseInBusiness(world, kind, partner)
    partner.delFlag = '1'
    partner.delFlagName = `该${word}已被${me.name}删除`
    return ok(c, null, '删除成功')
  })
}

export const partnerRoutes: Routes = (api, world) => {
  addRoutes(api, world, 'Customer', {
    detailOf: (c, customer) => customerDetail(world, c, customer),
    // The app offers only active customers to be unlocked again.
    lockProblem: customer => !isApproved(customer) && '未启用的客户不能锁定',
  })
  addRoutes(api, world, 'Supplier', {
    detailOf: (c, supplier) => supplierDetail(world, c, supplier),
  })
}
