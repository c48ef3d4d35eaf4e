// The approval of customers and suppliers. It is given outside of the app, by whom the owner has chosen for it.
import { partners } from '../../src/records/partner.ts'
import { find, refuse, refuseForm } from '../http.ts'
import type { Partner, PartnerKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { tell } from './activities.ts'
import { isInApproval, mayDecide } from './approvals.ts'
import { inform, noticeCategory, settle } from './inbox.ts'
import { priceCustomer } from './priceLists.ts'

/** What waits for a member's decision, the newest first. */
export const partnersToApprove = (world: World, me: Staff, kind: PartnerKind) =>
  (world.owned[kind] as Partner[])
    .filter(partner => isInApproval(partner) && partner.delFlag !== '1' && mayDecide(me, partner))
    .sort((one, other) => other.updateTime - one.updateTime)

/**
 * All refusals come before the first change, so a rejected call leaves the partner as it was. The
 * decision is then written to the partner and its audit entry, and told to others last.
 */
export function decidePartner(
  world: World,
  me: Staff,
  kind: PartnerKind,
  id: unknown,
  approves: boolean,
  opinion: string,
) {
  const { word } = partners[kind]
  const partner = find<Partner>(world.owned[kind], id, `该${word}不存在`)
  if (!mayDecide(me, partner)) refuse(`该${word}由其他人审批`)
  if (!isInApproval(partner)) refuse(`${word}${partner.fullName}已不在审批中`)
  // Only a rejection needs a reason; an approval may be stored with an empty opinion.
  if (!approves && !opinion) refuseForm('请输入审批意见！')

  const now = Date.now()
  partner.approvalStatus = approves ? '4' : '3'
  partner.updateTime = now
  // The entry at the front of audits is filled in, not added, so a partner in approval must
  // already have one. It has its own codes: approval is '4' on the partner but '1' here, rejection
  // '3' and '2'.
  Object.assign(partner.audits![0], {
    status: approves ? '1' : '2',
    statusStr: approves ? '审批通过' : '审批不通过',
    opinion,
    auditerName: me.name,
    updateTime: now,
  })
  // Suppliers have no custType, so this holds for customers alone, and only once they are
  // approved.
  if (approves && 'custType' in partner) priceCustomer(world, partner)
  const outcome = `${approves ? '审批通过' : '驳回'}了${word}`
  tell(world, me, kind, partner.id, outcome)
  settle(world, kind, partner.id)
  inform(world, me, partner.ownerId, 'notices', {
    category: noticeCategory[kind],
    kind,
    id: partner.id,
    eventDesc: `${outcome}“${partner.fullName}”`,
  })
}
