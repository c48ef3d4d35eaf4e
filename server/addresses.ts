// Where customers take delivery, and where suppliers hand over.
import { areaList } from '@vant/area-data'
import type { AddressDraft, DeliveryAddressRecord } from '../src/records/address.ts'
import { several } from './catalog.ts'
import type { Staff } from './people.ts'
import { body, invalid, nextId, ok, pageOf, Refusal, type Family } from './server.ts'
import { involves, sees, type Owned } from './team.ts'
import type { World } from './world.ts'

/** "0" customers, "J" suppliers. */
type Side = '0' | 'J'
/**
 * Customers and suppliers share one list, so an address needs both the side and the id to tell
 * whose it is.
 */
type Address = DeliveryAddressRecord & { resourceType: Side; resourceId: number }
type Partner = Owned & { enpId: number }

const roads = ['工业园区星湖街', '开发区创业路', '科技园振兴大道', '经济开发区长江路']

/**
 * Each value holds the codes of province, city and county in the order in which named splits them.
 * The undefined in the type makes regionOf provide for towns that aren't listed.
 */
const regions: Record<string, string | undefined> = {
  宁波: '330000,330200,330206',
  苏州: '320000,320500,320506',
  东莞: '440000,441900,441904',
  青岛: '370000,370200,370212',
  天津: '120000,120100,120116',
  成都: '510000,510100,510112',
}
/** The codes of the district that a partner sits in, by the town that his name begins with. */
export const regionOf = (name: string) => regions[name.slice(0, 2)] ?? '310000,310100,310115'

/**
 * Builds the addresses of both sides in one list. The place of a partner in its array decides road
 * and number, so reordering the partners changes their samples.
 */
export function createAddresses(partners: Record<Side, (Partner & { fullName: string })[]>) {
  const addresses: Address[] = []
  for (const resourceType of ['0', 'J'] as const) {
    partners[resourceType].forEach(({ id: resourceId, enpId, fullName }, i) => {
      for (let n = 0; n < several(i); n++) {
        // Ids run on across both sides, from 80,001. For i = 2 and n = 1 the road is number 3 of
        // the list, counted from 0, and the house (14 + 31) % 400 + 1 = 46. The first address of a
        // partner is the default one.
        addresses.push({
          id: 80_001 + addresses.length,
          enpId,
          resourceType,
          resourceId,
          addressCode: regionOf(fullName),
          locations: `${roads[(i + n) % roads.length]}${((i * 7 + n * 31) % 400) + 1}号${n ? '二号仓库' : ''}`,
          def: n ? '0' : '1',
        })
      }
    })
  }
  return { addresses }
}

/**
 * The list is new, but the addresses in it are the stored ones; saveAddress relies on that to
 * change their def. Ids from a path arrive as text, hence Number.
 */
const ofPartner = ({ addresses }: World, type: string, id: number | string) =>
  addresses.filter(address => address.resourceType === type && address.resourceId === Number(id))

const { province_list: provinces, city_list: cities, county_list: counties } = areaList
/**
 * Adds the names to a copy, so the stored address keeps only codes. A code that the tables lack,
 * or a part that is absent, gives an empty name.
 */
const named = (address: Address): DeliveryAddressRecord => {
  const [province, city, county] = address.addressCode.split(',')
  return {
    ...address,
    provinceName: provinces[province] ?? '',
    cityName: cities[city] ?? '',
    countyName: counties[county] ?? '',
  }
}

/**
 * Undefined if no address of the partner is marked as default.
 */
export const defaultAddress = (world: World, type: Side, id: number) => {
  const address = ofPartner(world, type, id).find(({ def }) => def === '1')
  return address && named(address)
}

/** Keeps an address, a new one in front; a partner has one default address at most. */
export function saveAddress(
  world: World,
  type: Side,
  partner: Partner,
  { addressCode, locations, def }: Partial<AddressDraft>,
  known?: Address,
) {
  // Must run before the new fields are set: known is among these addresses, and clearing
  // afterwards would take the mark from the one just saved. Saving without the mark leaves the
  // others as they are.
  if (String(def) === '1') for (const other of ofPartner(world, type, partner.id)) other.def = '0'
  // Takes just these three fields from the draft, so a request can't set id or owner. They replace
  // the old ones as a whole: a change without addressCode empties it.
  const fields = {
    addressCode: addressCode ?? '',
    locations: locations ?? '',
    def: String(def) === '1' ? '1' : '0',
  }
  if (known) Object.assign(known, fields)
  else
    world.addresses.unshift({
      id: nextId(world.addresses),
      enpId: partner.enpId,
      resourceType: type,
      resourceId: partner.id,
      ...fields,
    })
}

export const addressApi: Family = (api, world) => {
  // Looking at addresses takes the right to see the partner; changing them also takes being
  // involved with it. A partner that the member may not see is refused in the same words as one
  // that doesn't exist.
  function partnerOf(me: Staff, type: unknown, id: unknown, toChange = false) {
    const kind = type === 'J' ? 'Supplier' : 'Customer'
    const partner = world.owned[kind]?.find(row => row.id === Number(id))
    if (!partner || !sees(world, me, kind, partner)) throw new Refusal('该数据不存在')
    if (toChange && !involves(world, me, kind, partner))
      throw new Refusal('只有团队成员可以修改地址')
    return partner as Partner
  }
  const known = (id: unknown) => {
    const address = world.addresses.find(one => one.id === Number(id))
    if (!address) throw new Refusal('该地址已被删除')
    return address
  }

  api.post('/deliveryaddr/list/:type/:id/:page/:size', c => {
    const { type, id, page, size } = c.req.param()
    // Called for its refusal alone; the result isn't needed.
    partnerOf(c.var.me, type, id)
    // Cuts out the page first, so names are looked up only for what is sent.
    return ok(c, pageOf(ofPartner(world, type, id), page, size).map(named))
  })
  api.post('/deliveryaddr', async c => {
    const { resourceType, resourceId, ...address } = await body<DeliveryAddressRecord>(c)
    if (!address.locations?.trim()) return invalid(c, '请填写具体地址')
    // partnerOf runs while the arguments are worked out, so a refusal comes before saveAddress has
    // touched any default.
    saveAddress(
      world,
      resourceType as Side,
      partnerOf(c.var.me, resourceType, resourceId, true),
      address,
    )
    return ok(c)
  })
  api.put('/deliveryaddr', async c => {
    const change = await body<DeliveryAddressRecord>(c)
    const address = known(change.id)
    if (!change.locations?.trim()) return invalid(c, '请填写具体地址')
    // The partner is taken from the stored address and not from the request. So the right is
    // checked against the real holder, and a change can't move an address to another partner.
    saveAddress(
      world,
      address.resourceType,
      partnerOf(c.var.me, address.resourceType, address.resourceId, true),
      change,
      address,
    )
    return ok(c)
  })
  api.delete('/deliveryaddr/:id', c => {
    const address = known(c.req.param('id'))
    // Throws before anything is removed if the member may not change this partner's addresses.
    partnerOf(c.var.me, address.resourceType, address.resourceId, true)
    // known returns the stored object itself, so indexOf finds it. If it was the default, no other
    // address takes its place.
    world.addresses.splice(world.addresses.indexOf(address), 1)
    return ok(c)
  })
}
