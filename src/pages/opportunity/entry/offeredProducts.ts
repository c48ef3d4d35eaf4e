// The products that an opportunity can have: car material from a price list, engineering material from all in use.
import { computed, ref } from 'vue'
import { usePage } from '@/core/page'
import { callAjaxService, succeeded, type Call } from '@/core/request'
import { useWindowList } from '@/parts/list/pagedList'
import type { ChosenPriceList } from '@/records/catalog'
import { isForCars, type ChanceItem } from '@/records/chance'
import type { OfferedProduct } from '@/records/product'
import type { NewLines } from './newLines'

const size = 10

/** One product may be delivered to several places, at several prices. */
export const placeIn = (lines: ChanceItem[], { id, locations }: OfferedProduct) =>
  lines.findIndex(line => line.productId === id && line.locations === locations)

export function useOfferedProducts(steps: NewLines) {
  const { noticeMsg } = usePage()
  const isCar = isForCars(steps.owner)
  const keyword = ref('')
  /** Whoever has a price list already may change it; a customer has to have several. */
  const hasChoice = computed(() => !steps.isOnlyList)

  /** Takes the first price list of the customer. */
  async function findPriceList() {
    const query = { pageSize: 2, pageNum: 1, enpId: steps.owner.enpId, priceListName: '' }
    const reply = await callAjaxService<ChosenPriceList[] | null>(
      'POST',
      'pricelist/selectPrice',
      query,
    )
    if (!reply || !succeeded(reply)) throw reply
    const [first, ...others] = reply.data ?? []
    if (!first) return noticeMsg.ShowPromptMsg('缺失客户价格表，请联系系统管理员')
    steps.priceList = { id: first.id, name: first.name }
    steps.isOnlyList = !others.length
  }

  async function request(pageNum: number): Promise<Call | undefined> {
    const page = { pageSize: size, pageNum }
    if (!isCar) {
      const search = keyword.value && { keyWord: keyword.value }
      return ['POST', 'product/selectUsedProducts', { ...page, productName: '', ...search }]
    }
    if (!steps.priceList) await findPriceList()
    if (!steps.priceList) return
    const query = { priceListId: steps.priceList.id, ...page, keyWord: keyword.value }
    return ['POST', 'product/selectProducts', query]
  }

  return {
    keyword,
    hasChoice,
    products: useWindowList<OfferedProduct>(request, { size, key: JSON.stringify }),
    look: {
      title: ({ mark }: OfferedProduct) => mark,
      lines({ name, costPrice }: OfferedProduct) {
        const lines = [`产品名称：${name ?? ''}`]
        if (isCar) lines.push(`成本价格：${costPrice ?? ''}元`)
        return lines
      },
    },
  }
}
