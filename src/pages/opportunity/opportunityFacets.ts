// The lists that belong to an opportunity.
import {
  ClipboardList,
  FileClock,
  FileText,
  FlaskConical,
  Package,
  UserRound,
} from 'lucide-vue-next'
import type { ContactContext, StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'
import { hasRight, me, TeamRole } from '@/core/rights'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import { isForCars, type ChanceRecord } from '@/records/chance'
import { mayChange } from './opportunityRights'

/** The opportunity as its contacts name it: they work for its customer. */
export function contactContext({ id, carName, enpId, fullName }: ChanceRecord): ContactContext {
  // The department is that of the signed-in user, not the one stored in the opportunity.
  const { deptName, deptId } = me()
  // The id goes out as a number here, whereas orderContext sends it as a string.
  const chance = { code: 'Chance', id: Number(id), name: carName }
  const customer = { resourceType: 'Customer', enpId, fullName }
  // The two spread parts share no key, so neither overwrites the other; a key added to one must
  // stay absent from the other.
  return { ...chance, ...customer, pageName: 'SalesOpportunityDetail', deptName, deptId }
}

/** The opportunity as its orders name it. */
export const orderContext = (chance: ChanceRecord): StoredRecords['goToOrderList'] => ({
  id: String(chance.id),
  code: 'chanceId',
  name: chance.carName,
  CustomerName: chance.fullName,
  CustomerId: chance.enpId,
  enpId: chance.enterpId,
})

/**
 * Calls usePage once and returns a function that can be run again whenever the record or the role
 * changes. The id is fixed for all those runs, so the record passed in has to be the one with this
 * id.
 */
export function useOpportunityFacets(id: string) {
  const { openWin } = usePage()

  // Without a role the entry for pre-orders is hidden, since undefined is not the owner.
  return (chance: ChanceRecord, role?: TeamRole): Choice[] => [
    {
      text: '联系人',
      icon: UserRound,
      run: () => openWin('Contact/Contact', { ContactObj: contactContext(chance) }),
    },
    {
      text: '商机明细',
      icon: Package,
      run: () => openWin('SalesOpportunity/BusinessList', { opportunityId: id }),
    },
    {
      text: '文件',
      icon: FileText,
      // The right to change is passed as 1 or 0, worked out when the entry is run but from the
      // role this list was built with.
      run: () =>
        openWin('Document/ProductFileList', {
          documentObj: { srcType: 2, id, hasRight: mayChange(role) ? 1 : 0 },
        }),
    },
    {
      text: '订单',
      icon: ClipboardList,
      shown: hasRight('seeOrders'),
      // The order type is a string: '1' for car material, '2' for everything else.
      run: () =>
        openWin('Order/OrderList', {
          goToOrderList: orderContext(chance),
          openOrderType: isForCars(chance) ? '1' : '2',
        }),
    },
    {
      text: '试模申请',
      icon: FlaskConical,
      shown: isForCars(chance),
      run: () => openWin('SalesOpportunity/TrialMoldList', { opportunityId: id }),
    },
    {
      text: '预订单',
      icon: FileClock,
      shown: role === TeamRole.owner && hasRight('seePreOrders'),
      // Shown only to an owner who also has the right to see pre-orders; neither is enough alone.
      run: () =>
        openWin('Order/BudgetSheetList', {
          openBudgetSheetList: { id, code: 'chanceId', name: chance.carName },
        }),
    },
  ]
}
