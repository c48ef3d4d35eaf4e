// An order on screen, and how other windows are opened from it.
import type { HandOffs } from '@/core/handOff'
import { noNetwork, usePage } from '@/core/page'
import { path } from '@/core/request'
import { TeamRole } from '@/core/rights'
import { useRecordDetail } from '@/parts/detail/recordDetail'
import type { Address } from '@/platform/windows'
import type { OrderRecord } from '@/records/order'

/** The feeds of each business line lead to other kinds of records. */
const feedLinks = { Orders: '024JUV', CarOrder: '024JUVX' }

export type OrderDetailKind = keyof typeof feedLinks

/** Car orders are changed and cancelled elsewhere; their applications are only read. */
const pages = {
  Orders: { name: 'OrderDetail', applications: 'detail' },
  CarOrder: { name: 'OrderDetailByCar', applications: 'detailByCar' },
}

export const isDeleted = ({ delFlg, delFlgStr }: { delFlg?: string; delFlgStr?: string }) =>
  String(delFlg) === '1' && (delFlgStr || '暂时没有数据')

export function useOrderDetail(kind: OrderDetailKind) {
  const { offer, openWin } = usePage()
  const detail = useRecordDetail<OrderRecord>({
    kind,
    request: id => ['GET', path`order/${id}`],
    team: kind,
    feed: {
      kinds: feedLinks[kind],
      shaped: true,
      failed: '获取动态失败，请重试！',
      deleteFailed: noNetwork,
    },
    whyGone: isDeleted,
    leaves: false,
    waits: ({ statusKey }) => ['1', '5', '6'].includes(String(statusKey)),
  })
  const { id } = detail
  offer({ getRecord: () => detail.feed?.load() })

  /** Another order may have been open since this one came on screen: what is opened reads of this one. */
  function openWith(order: OrderRecord, address: Address, values: HandOffs = {}) {
    const { ownerName, ownerId, no, typeKey, deptCenterId } = order
    openWin(address, {
      orderListID: id,
      thisOrderID: id,
      thisOrderData: { ownerName, ownerId, id: order.id, no, orderType: typeKey },
      orderDeptId: deptCenterId,
      ...values,
    })
  }

  return {
    ...detail,
    kind,
    page: pages[kind],
    readers: [undefined, TeamRole.outside],
    openWith,
    openTeam: (order: OrderRecord) =>
      openWith(order, 'Team/TeamMembers', {
        TeamObj: { code: kind, id, pageName: pages[kind].name },
      }),
  }
}

export type OrderDetail = ReturnType<typeof useOrderDetail>
