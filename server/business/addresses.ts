// The delivery addresses of customers and suppliers.
import { areaList } from '@vant/area-data'
import type { DeliveryAddressRecord } from '../../src/records/address.ts'
import { kinds } from '../../src/records/kinds.ts'
import { remove, type Sent } from '../http.ts'
import type { Address, PartnerKind } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * The filter keeps the order of world.addresses, where saveAddress puts new entries in front, so
 * the first match is the newest. The array is new but holds the stored objects: setting def on one
 * changes the world.
 */
export const addressesOf = ({ addresses }: World, kind: PartnerKind, id: number) =>
  addresses.filter(
    ({ resourceType, resourceId }) => resourceType === kinds[kind].code && resourceId === id,
  )

export const addressFields = { addressCode: String, locations: String, def: String }

/**
 * The own-property check keeps a code such as "constructor" from finding something inherited. An
 * unknown or undefined code gives ''.
 */
const nameOf = (names: Record<string, string>, code: string) =>
  Object.hasOwn(names, code) ? names[code] : ''

export function withRegion(address: Address): DeliveryAddressRecord {
  // The codes stand in the order province, city, county. An empty addressCode leaves city and
  // county undefined, which nameOf turns into ''.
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

/** The newest of the others takes the place of a default address. */
export function removeAddress(world: World, kind: PartnerKind, address: Address) {
  remove(world.addresses, address)
  const left = addressesOf(world, kind, address.resourceId)
  // A single remaining address becomes the default even if the removed one wasn't.
  if (left.length && (left.length === 1 || address.def === '1')) left[0].def = '1'
}

/** Changes an address, or puts a new one in front. A partner has one default address at most, and an only one is it. */
export function saveAddress(
  world: World,
  kind: PartnerKind,
  partner: { id: number; enpId: number },
  sent: Sent<typeof addressFields>,
  known?: Address,
) {
  // The edited address is left out by identity, so editing a partner's only address finds no
  // others and keeps it the default, whatever def was sent.
  const others = addressesOf(world, kind, partner.id).filter(address => address !== known)
  const isDefault = sent.def === '1' || !others.length
  if (isDefault) {
    for (const other of others) other.def = '0'
  }
  const fields = {
    addressCode: sent.addressCode ?? '',
    locations: sent.locations ?? '',
    def: isDefault ? '1' : '0',
  }
  if (known) {
    // Assigning in place keeps the id and the position in the list.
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
