// A customer or a supplier: what is known of it, and who may have it.
import type { Context } from 'hono'
import { partnerTypes } from '../../src/records/codes.ts'
import { partners } from '../../src/records/partner.ts'
import type { Right } from '../../src/records/rights.ts'
import { find, refuse } from '../http.ts'
import type { Partner, PartnerKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { need, roleOf, sees } from './access.ts'
import { defaultAddress } from './addresses.ts'
import { approvalView, enableOf, isApproved } from './approvals.ts'
import { codeName, dictName } from './codes.ts'
import { deptName, divisionOf } from './departments.ts'
import { filesOf } from './files.ts'

/** "0" trader, "1" factory. */
export const typeOf = (partner: Partner) =>
  'custType' in partner ? partner.custType : partner.supType

/** Whether a partner is somebody's: neither in the pool nor deleted. */
export const isHeld = ({ pooled, delFlag }: Partner) => !pooled && delFlag !== '1'

export const typeName = (partner: Partner) =>
  partnerTypes.find(({ code }) => code === typeOf(partner))?.desc ?? ''

/** The texts that stand for the codes and ids of a partner. */
export function lookedUp(world: World, c: Context, kind: PartnerKind, partner: Partner) {
  const pool = find(world.pools, partner.poolId)
  const { view, name } = approvalView(partner)
  return {
    regionName: dictName('region', partner.region),
    resClassName: codeName('DATA.PRoleClass', partner.resClass),
    natureName: codeName('DATA.PartnerNature', partner.nature),
    tradeName: codeName('DATA.Business', partner.trade),
    payModeName: codeName('DATA.PayMode', partner.payMode),
    countryName: codeName('DATA.CountryCode', partner.country),
    cityName: partner.city,
    approvalViewStatus: view,
    approvalViewStatusName: name,
    enable: enableOf(partner),
    enableName: isApproved(partner) ? '启用' : '未启用',
    deptName: deptName(world, partner.deptId),
    poolName: pool.poolName,
    custPool: { code: pool.code, deptId: divisionOf(pool.code) },
    defAddr: defaultAddress(world, kind, partner.id),
    credentialsList: filesOf(world, c, partner.credentials),
  }
}

export function partnerSeenBy<Kind extends PartnerKind>(
  world: World,
  me: Staff,
  kind: Kind,
  id: unknown,
) {
  const { word } = partners[kind]
  const partner = find(world.owned[kind], id, `该${word}不存在`, 600)
  if (partner.pooled) refuse(`该${word}已退回公海`, 600)
  if (!sees(world, me, kind, partner)) refuse(`您无权查看该${word}`, 600)
  return partner
}

/** A partner for a change that only its owner may make, and only with this right. */
export function partnerOwnedBy<Kind extends PartnerKind>(
  world: World,
  me: Staff,
  kind: Kind,
  id: unknown,
  right: Right,
) {
  need(me, right)
  const { word } = partners[kind]
  const partner = partnerSeenBy(world, me, kind, id)
  if (partner.delFlag === '1') refuse(`该${word}已被删除`)
  if (roleOf(world, me, kind, partner) !== 'ADMIN') refuse(`只有${word}所有人可以操作`)
  return partner
}
