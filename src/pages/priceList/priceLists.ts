// The price lists as they are queried and searched.
import { formatDateTime } from '@/core/format'
import { usePage } from '@/core/page'
import { useWindowList } from '@/parts/list/pagedList'
import type { RecordLook } from '@/parts/list/RecordList.vue'
import type { PriceListRow } from '@/records/catalog'

/**
 * Any scope but "2" counts as all, just as in the request below.
 */
export const scopeTitle = (scope: string) => (scope === '2' ? '我负责的价格表' : '全部价格表')

/** "1" all price lists, "2" the user's own. */
export function usePriceLists(scope: () => string, query: () => object = () => ({})) {
  const { openWin } = usePage()
  // Scope and query are read inside the callback, so each request takes them as they stand then,
  // not as they were at setup.
  const priceLists = useWindowList<PriceListRow>(
    pageNum => {
      const priceQueryEnum = scope() === '2' ? 'charge' : 'all'
      // Spread last, so a query can't replace the page; it could replace priceQueryEnum. The
      // pageSize has to equal the `size` given to the list.
      const paging = { pageNum, pageSize: 10 }
      return ['POST', 'pricelist/commonSearch', { priceQueryEnum, ...query(), ...paging }]
    },
    { size: 10 },
  )
  const look: RecordLook<PriceListRow> = {
    title: ({ name }) => name,
    lines: ({ customerName, useFlagStr, createTime }) => [
      `客户名称：${customerName ?? ''}`,
      `启用状态：${useFlagStr ?? ''}`,
      `创建日期：${formatDateTime(createTime)}`,
    ],
    tap: ({ id }) =>
      openWin('PriceList/PriceListDetail', { PriceListDetailID: id, selectDropDownID: scope() }),
  }
  return { priceLists, look }
}
