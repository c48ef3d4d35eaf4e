// Where customers take delivery, and where suppliers hand over.
import { areaList } from '@vant/area-data'
import type { DeliveryAddressRecord } from '../../src/records/address.ts'
import { kindOf, kinds } from '../../src/records/kinds.ts'
import { recordSeenBy, recordSharedBy } from '../access.ts'
import { body, find, ok, pageOf, refuseForm, remove, type Routes, type Sent } from '../http.ts'
import type { Address, PartnerKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/** Addresses name the kind of their partner by its letter. */
const partnerKind = (letter: unknown): PartnerKind =>
  kindOf(letter) === 'Supplier' ? 'Supplier' : 'Customer'

export const addressesOf = ({ addresses }: World, kind: PartnerKind, id: number) =>
  addresses.filter(
    ({ resourceType, resourceId }) => resourceType === kinds[kind].code && resourceId === id,
  )

export const addressFields = { addressCode: String, locations: String, def: String }

const nameOf = (names: Record<string, string>, code: string) =>
  Object.hasOwn(names, code) ? names[code] : ''

function withRegion(address: Address): DeliveryAddressRecord {
  const [province, city, county] = address.addressCode.split(',')
  return {
    ...address,
    provinceName: nameOf(areaList.province_list, province),
    cityName: nameOf(areaList.city_list, city),
    countyName: nameOf(areaList.county_list, county),
  }
}

export function defaultAddress(world: World, kind: PartnerKind, id: number) {
  const address = addressesOf(world, kind, id).find(({ def }) => def === '1')
  return address && withRegion(address)
}

/** Changes an address, or puts a new one in front. A partner has one default address at most. */
export function saveAddress(
  world: World,
  kind: PartnerKind,
  partner: { id: number; enpId: number },
  sent: Sent<typeof addressFields>,
  known?: Address,
) {
  const isDefault = sent.def === '1'
  if (isDefault) {
    for (const other of addressesOf(world, kind, partner.id)) other.def = '0'
  }
  const fields = {
    addressCode: sent.addressCode ?? '',
    locations: sent.locations ?? '',
    def: isDefault ? '1' : '0',
  }
  if (known) {
    Object.assign(known, fields)
    return
  }
  world.addresses.unshift({
    id: world.newId(),
    enpId: partner.enpId,
    resourceType: kinds[kind].code,
    resourceId: partner.id,
    ...fields,
  })
}

export const addressRoutes: Routes = (api, world) => {
  const gone = '该地址已被删除'
  const partnerToChange = (me: Staff, kind: PartnerKind, id: unknown) =>
    recordSharedBy(world, me, kind, id, '只有团队成员可以修改地址')

  api.post('/deliveryaddr/list/:type/:id/:page/:size', c => {
    const { type, id, page, size } = c.req.param()
    const kind = partnerKind(type)
    const partner = recordSeenBy(world, c.var.me, kind, id)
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
    const kind = partnerKind(address.resourceType)
    const partner = partnerToChange(c.var.me, kind, address.resourceId)
    saveAddress(world, kind, partner, sent, address)
    return ok(c)
  })

  api.delete('/deliveryaddr/:id', c => {
    const address = find(world.addresses, c.req.param('id'), gone)
    partnerToChange(c.var.me, partnerKind(address.resourceType), address.resourceId)
    remove(world.addresses, address)
    return ok(c)
  })
}
