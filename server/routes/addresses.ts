// Where customers take delivery, and where suppliers hand over.
import { kindOf } from '../../src/records/kinds.ts'
import { recordSeenBy, recordSharedBy, refuseGone } from '../business/access.ts'
import {
  addressesOf,
  addressFields,
  removeAddress,
  saveAddress,
  withRegion,
} from '../business/addresses.ts'
import { body, find, ok, pageOf, refuseForm, type Routes } from '../http.ts'
import type { Customer, PartnerKind, Staff, Supplier } from '../kept.ts'

/** Addresses name the kind of their partner by its letter. */
const partnerKind = (letter: unknown): PartnerKind =>
  kindOf(letter) === 'Supplier' ? 'Supplier' : 'Customer'

export const addressRoutes: Routes = (api, world) => {
  const gone = '该地址已被删除'
  // Finds the partner whose addresses are to change, or refuses. For administrators, refuseGone
  // gets a copy with pooled set to false, so that the pool cannot be the reason to refuse; the
  // stored partner keeps its flag. Everybody else has to pass recordSharedBy. The stored partner
  // is returned, not the copy.
  function partnerToChange(me: Staff, kind: PartnerKind, id: unknown) {
    const partner = find<Customer | Supplier>(world.owned[kind], id)
    // Administrators see to the addresses in the pool, too.
    if (me.isAdmin && partner.pooled) refuseGone(kind, { ...partner, pooled: false })
    else recordSharedBy(world, me, kind, id, '只有团队成员可以修改地址')
    return partner
  }

  api.post('/deliveryaddr/list/:type/:id/:page/:size', c => {
    const { type, id, page, size } = c.req.param()
    const kind = partnerKind(type)
    const partner = recordSeenBy(world, c.var.me, kind, id)
    // Only the addresses of the requested page are given their region.
    const found = pageOf(addressesOf(world, kind, partner.id), page, size)
    return ok(c, found.map(withRegion))
  })

  api.post('/deliveryaddr', async c => {
    const sent = await body(c, { ...addressFields, resourceType: String, resourceId: Number })
    if (!sent.locations?.trim()) refuseForm('请填写具体地址')
    const kind = partnerKind(sent.resourceType)
    const partner = partnerToChange(c.var.me, kind, sent.resourceId)
    saveAddress(world, kind, partner, sent)
    return ok(c)
  })

  api.put('/deliveryaddr', async c => {
    const sent = await body(c, { ...addressFields, id: Number })
    const address = find(world.addresses, sent.id, gone)
    if (!sent.locations?.trim()) refuseForm('请填写具体地址')
    // Kind and partner come from the stored address, not from the request, so an update cannot
    // move an address to another partner or be checked against the wrong one.
    const kind = partnerKind(address.resourceType)
    const partner = partnerToChange(c.var.me, kind, address.resourceId)
    // The last argument is the address to overwrite; the route for new addresses leaves it out.
    saveAddress(world, kind, partner, sent, address)
    return ok(c)
  })

  api.delete('/deliveryaddr/:id', c => {
    const address = find(world.addresses, c.req.param('id'), gone)
    const kind = partnerKind(address.resourceType)
    // Called for its refusal alone, so it must stay ahead of the removal.
    partnerToChange(c.var.me, kind, address.resourceId)
    removeAddress(world, kind, address)
    return ok(c)
  })
}
