// What can be done with an opportunity, and by whom.
import {
  ArrowRightLeft,
  ClipboardList,
  Copy,
  Lock,
  LockOpen,
  Trash2,
  UserRoundCheck,
  UserRoundPlus,
} from 'lucide-vue-next'
import type { Ref } from 'vue'
import { received } from '@/core/handOff'
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import { hasRight, TeamRole } from '@/core/rights'
import type { RecordDetail } from '@/parts/detail/recordDetail'
import { useActiveCustomer } from '@/parts/partner/activeCustomer'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import { isForCars, type ChanceRecord } from '@/records/chance'
import { contactContext, orderContext } from './opportunityFacets'
import { isLocked, isWon, mayChange } from './opportunityRights'

/**
 * The setup runs once and hands back a function that builds the choices anew for the opportunity
 * and role it is given. Rights, customerRole and the lock are therefore read at each build, while
 * `id` stays that of the opened record.
 */
export function useOpportunityMenu(
  { id, reload, reloadSoon }: RecordDetail<ChanceRecord>,
  customerRole: Ref<TeamRole | undefined>,
) {
  const { openWin, send } = usePage()
  const isActiveCustomer = useActiveCustomer()
  const listed = received('goToOpportunity')

  // Serves both directions: `locked` picks the question, the address and the wording.
  // setLocked(true) asks for chance/locked/ with the id and reports 锁定成功！, setLocked(false) goes
  // to chance/unLock/. The record is read again only after `send` reports success; a refusal is
  // given reloadSoon instead.
  async function setLocked(locked: boolean) {
    const word = locked ? '锁定' : '解锁'
    const done = await send({
      question: locked ? '锁定后，将无法删除和编辑销售机会。' : '您确定解锁此销售机会吗？',
      request: ['GET', path`chance/${locked ? 'locked' : 'unLock'}/${id}`],
      loading: '',
      done: `${word}成功！`,
      failed: `销售机会${word}失败，请重试！`,
      refused: reloadSoon,
      changes: ['Chance'],
    })
    if (done) reload('')
  }

  /** The server hears which list the opportunity was opened from. That of another customer, opened before, doesn't count. */
  function origin({ enpId }: ChanceRecord) {
    // `srcId` falls back to the empty text when nothing was handed over. The comparison is made on
    // texts, so 12 and '12' count as the same customer.
    const { pageName, srcId = '' } = listed
    if (pageName === 'CRMIndex') return { srcId, srcType: 'Chance' }
    if (pageName === 'customer' && String(srcId) === String(enpId)) {
      return { srcId, srcType: 'Customer' }
    }
    return { srcId: '', srcType: '' }
  }
  // Sends the origin along with the id, as both pairs of `origin` fit into the body. Nothing is
  // read again on success, unlike in setLocked, since the record is gone by then.
  const remove = (chance: ChanceRecord) =>
    send({
      question: '您确定删除此销售机会吗？',
      request: [
        'POST',
        'chance/deleteChance',
        { id, ownerId: received('userId'), ...origin(chance) },
      ],
      done: '删除成功！',
      failed: '删除销售机会失败，请重试！',
      refused: reloadSoon,
      changes: ['Chance'],
      leaves: true,
    })

  async function order(chance: ChanceRecord) {
    // The check has to be awaited before the window opens; a negative answer ends here and no
    // order is begun.
    if (!(await isActiveCustomer(chance.enpId))) return
    openWin('Order/AddOrder', { goToOrderList: orderContext(chance) })
  }

  // The opportunity's own id travels as `custId`, and as a text in `fullName`: id 42 gives custId
  // 42 and fullName '42'.
  function transfer({ id: custId, ownerId, ownerName, deptCenterId }: ChanceRecord) {
    const chance = { custId, fullName: String(custId), deptCenterId }
    openWin('ChooseWorkmate', {
      ownerObj: { ...chance, ownerId, ownerName, source: 'opportunity' },
    })
  }

  return (chance: ChanceRecord, role?: TeamRole): Choice[] => {
    // Stricter than `changes`, which also admits an editor who has the right editOpportunity.
    // Without a role both are false, so ordering, locking, unlocking, transferring and deleting
    // are all hidden.
    const isOwner = role === TeamRole.owner
    const changes = mayChange(role)
    const locked = isLocked(chance)
    return [
      {
        text: '复制销售机会',
        icon: Copy,
        // The copy is a new opportunity of the customer, who may be none of the user's.
        shown: hasRight('addOpportunity') && customerRole.value !== TeamRole.outside,
        run: () => openWin('SalesOpportunity/CopyChance', { opportunityId: id }),
      },
      {
        text: '添加已有联系人',
        icon: UserRoundCheck,
        run: () =>
          openWin('CommonSearch', {
            CommonSearchObj: { pageName: 'SalesOpportunityDetail', title: 'chance', id },
          }),
      },
      {
        text: '新建订单',
        icon: ClipboardList,
        shown: isOwner && hasRight('addOrder') && !isForCars(chance), // car material isn't ordered here
        run: () => order(chance),
      },
      { text: '锁定', icon: Lock, shown: changes && !locked, run: () => setLocked(true) },
      { text: '解锁', icon: LockOpen, shown: changes && locked, run: () => setLocked(false) },
      {
        text: '新建联系人',
        icon: UserRoundPlus,
        run: () => openWin('Contact/AddContact', { addContactObj: contactContext(chance) }),
      },
      {
        text: '转移给其他人',
        icon: ArrowRightLeft,
        shown: isOwner && hasRight('transferOpportunity'),
        run: () => transfer(chance),
      },
      {
        text: '删除该销售机会',
        icon: Trash2,
        shown: isOwner && hasRight('deleteOpportunity') && !isWon(chance) && !locked,
        // Deleting needs an owner with the right, and an opportunity that is neither won nor
        // locked; a locked one has to be unlocked first.
        run: () => remove(chance),
      },
    ]
  }
}
