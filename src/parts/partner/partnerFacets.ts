// The lists that belong to a partner, and that the details of several kinds lead to.
import { BadgeCheck, ClipboardList, Package, UserRound } from 'lucide-vue-next'
import type { Ref } from 'vue'
import type { ContactContext, StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'
import { hasRight, me, TeamRole } from '@/core/rights'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import type { PartnerKind, PartnerRecord } from '@/records/partner'

/** Business may be done with the partner. */
export const isActive = ({ enable }: PartnerRecord) => enable === '1'

/**
 * Describes the partner for the contact windows. The partner's id goes out as both `id` and
 * `enpId`, and its kind as both `code` and `resourceType`. The department is that of the signed-in
 * user, not the partner's own.
 */
export function contactContext(
  kind: PartnerKind,
  { id, fullName, ownerId }: PartnerRecord,
  pageName = `${kind}Detail`,
): ContactContext {
  const { deptName, deptId } = me()
  const partner = { code: kind, id, resourceType: kind, enpId: id, fullName, ownerId }
  return { ...partner, pageName, deptName, deptId }
}

/** `pageName` tells the lists where they were opened from. */
export function usePartnerFacets(
  kind: PartnerKind,
  role: Ref<TeamRole | undefined>,
  pageName = `${kind}Detail`,
) {
  const { openWin } = usePage()
  // A function rather than a value, because the role is a ref that may still be undefined when the
  // entries are built; it is read when an entry is tapped. An undefined role doesn't count as
  // outside.
  const isOutside = () => role.value === TeamRole.outside
  return {
    contacts: (partner: PartnerRecord): Choice => ({
      text: '联系人',
      icon: UserRound,
      run: () =>
        openWin('Contact/Contact', {
          ContactObj: { ...contactContext(kind, partner, pageName), isOutside: isOutside() },
        }),
    }),
    demands: (partner: PartnerRecord): Choice => ({
      text: '商品需求',
      icon: Package,
      run: () =>
        openWin('Demands/Demands', {
          gotoDemands: { id: partner.id, code: 'Customer', pageName, isOutside: isOutside() },
          cusData: partner, // another customer may have been looked at meanwhile
        }),
    }),
    // The caller describes the partner for the order list, and `isEnable` is added last from the
    // record, so it wins over one that the caller has set. `openOrderType` follows the pool: the
    // code 'pd' gives '1', while any other code, or a partner without a pool, gives '2'.
    orders: (
      { custPool, enable }: PartnerRecord,
      partner: StoredRecords['goToOrderList'],
    ): Choice => ({
      text: '订单',
      icon: ClipboardList,
      shown: hasRight('seeOrders'),
      run: () =>
        openWin('Order/OrderList', {
          goToOrderList: { ...partner, isEnable: enable },
          openOrderType: custPool?.code === 'pd' ? '1' : '2',
        }),
    }),
    // Hidden unless `enable` is '1'. The numeric id is handed over as a text.
    qualification: (partner: PartnerRecord): Choice => ({
      text: '公司资质',
      icon: BadgeCheck,
      shown: isActive(partner),
      run: () =>
        openWin(
          'Customer/Qualification',
          { getAptitude: { id: String(partner.id), PageName: `${kind}Detail` } },
          'aptitude',
        ),
    }),
  }
}
