// A customer or a supplier, and what becomes of it.
import type { Context } from 'hono'
import { partnerTypes } from '../../src/records/codes.ts'
import { partners } from '../../src/records/partner.ts'
import type { Right } from '../../src/records/rights.ts'
import { need, roleOf, sees } from '../access.ts'
import { approvalView, isApproved, isInApproval, withdraw } from '../approvals.ts'
import { codeName, dictName } from '../codes.ts'
import { find, ok, refuse, type Api } from '../http.ts'
import type { OwnedKinds, Partner, PartnerKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { tell } from './activities.ts'
import { defaultAddress } from './addresses.ts'
import { filesOf } from './files.ts'
import { deptName } from './members.ts'
import { typeOf } from './partnerLists.ts'

export const typeName = (partner: Partner) =>
  partnerTypes.find(({ code }) => code === typeOf(partner))?.desc ?? ''

/** The texts that stand for the codes and ids of a partner. */
export function lookedUp(world: World, c: Context, kind: PartnerKind, partner: Partner) {
  const pool = find(world.pools, partner.poolId)
  const { view, name } = approvalView(partner)
  const isActive = isApproved(partner)
  return {
    regionName: dictName('region', partner.region),
    resClassName: codeName('DATA.PRoleClass', partner.resClass),
    natureName: codeName('DATA.PartnerNature', partner.nature),
    tradeName: codeName('DATA.Business', partner.trade),
    payModeName: codeName('DATA.PayMode', partner.payMode),
    countryName: codeName('DATA.CountryCode', partner.country),
    approvalViewStatus: view,
    approvalViewStatusName: name,
    enable: isActive ? '1' : '0',
    enableName: isActive ? '启用' : '未启用',
    deptName: deptName(world, partner.deptId),
    poolName: pool.poolName,
    custPool: { code: pool.code, deptId: pool.code === 'pd' ? 10 : 20 },
    defAddr: defaultAddress(world, kind, partner.id),
    credentialsList: filesOf(world, c, partner.credentials),
  }
}

function partnerSeenBy<Kind extends PartnerKind>(world: World, me: Staff, kind: Kind, id: unknown) {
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

interface PartnerRules<Kind extends PartnerKind> {
  /** A partner as its detail shows it. */
  detailOf: (c: Context, partner: OwnedKinds[Kind]) => object
  /** What keeps a partner from being locked. */
  lockProblem?: (partner: OwnedKinds[Kind]) => string | false
}

export function addPartnerRoutes<Kind extends PartnerKind>(
  api: Api,
  world: World,
  kind: Kind,
  { detailOf, lockProblem = () => false }: PartnerRules<Kind>,
) {
  const { path, word } = partners[kind]

  api.get(`/${path}/:id`, c =>
    ok(c, detailOf(c, partnerSeenBy(world, c.var.me, kind, c.req.param('id')))),
  )

  api.put(`/${path}/lock/:id`, c => {
    const { me } = c.var
    const partner = partnerOwnedBy(world, me, kind, c.req.param('id'), `lock${kind}`)
    if (partner.locked === '1') refuse(`${word}已被锁定`, '601')
    const problem = lockProblem(partner)
    if (problem) refuse(problem)
    partner.locked = '1'
    tell(world, me, kind, partner.id, `锁定了${word}`)
    return ok(c, null, '锁定成功')
  })
  api.put(`/${path}/unLock/:id`, c => {
    const { me } = c.var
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
    if (partner.locked === '1' || isInApproval(partner)) refuse(`锁定或审批中的${word}不能删除`)
    partner.delFlag = '1'
    partner.delFlagName = `该${word}已被${me.name}删除`
    return ok(c, null, '删除成功')
  })
}
