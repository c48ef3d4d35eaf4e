// The products of a copied opportunity.
import { watch, type Ref } from 'vue'
import { usePage } from '@/core/page'
import type { ChosenPriceList } from '@/records/catalog'
import { isForCars, type ChanceItem, type ChanceRecord } from '@/records/chance'
import { followNeed, neededTons, takeNeed } from '@/records/need'
import { replacesProducts } from './newLines'

export type ChanceCopy = ChanceRecord & { chanceitems: ChanceItem[] }

/** Of car material no product has a quantity at first. The one that was sold leads: the copy sells its first product. */
export function unsold(chance: ChanceRecord, lines: ChanceItem[]) {
  if (!isForCars(chance)) return lines
  const isSold = ({ quantity }: ChanceItem) => Number(quantity) > 0
  const sold = lines.filter(isSold)
  const beside = lines.filter(line => !isSold(line))
  return [...sold, ...beside].map(line => ({ ...line, quantity: 0 }))
}

export function useCopiedLines(chance: Ref<ChanceCopy | undefined>) {
  const { ask, plainMsg, ShowConfirmationMsg, touch } = usePage()

  /** The first product is sold: it has what the cars need. */
  const needed = () => neededTons(chance.value ?? {})
  watch(needed, (tons, before) => followNeed(chance.value!.chanceitems.slice(0, 1), before, tons))
  watch(
    () => chance.value?.chanceitems[0],
    first => {
      if (first && isForCars(chance.value!)) takeNeed(chance.value!.chanceitems, needed())
    },
  )

  /** Without its price list car material can't be sold. */
  function dropPriceList() {
    if (!isForCars(chance.value!)) return
    Object.assign(chance.value!, { chanceitems: [], priceId: '', priceName: '' })
  }
  /** Whoever copies hears at once, not at the end, that the prices are no longer in use or not theirs. */
  function checkPriceList(copy: ChanceCopy) {
    const { priceId: priceListId } = copy
    if (!priceListId || !isForCars(copy)) return
    const query = { priceListId, pageSize: 1, pageNum: 1, keyWord: '' }
    void ask(['POST', 'product/selectProducts', query], {
      loading: '',
      failed: '',
      refused() {
        // The answer may be late: another list may have been chosen meanwhile.
        if (chance.value!.priceId === priceListId) dropPriceList()
      },
    })
  }
  watch(chance, copy => checkPriceList(copy!), { once: true })

  /** Another customer has another enterprise, and other prices. */
  watch(
    () => chance.value && String(chance.value.enpId ?? ''),
    (_, before) => {
      if (before === undefined) return
      const { length } = chance.value!.chanceitems
      Object.assign(chance.value!, { enterpId: '' })
      dropPriceList()
      // They stand further down, out of sight.
      const areGone = length > chance.value!.chanceitems.length
      if (areGone) plainMsg.ShowPromptMsg('客户已更换，请重新选择产品')
    },
  )

  /** Takes more products. Those of another price list take the place of all others. */
  return async function take(added: ChanceItem[], chosen: ChosenPriceList | null) {
    const copy = chance.value!
    const isOtherList = chosen && String(chosen.id) !== String(copy.priceId)
    const outdated = isOtherList ? copy.chanceitems.length : 0
    if (outdated && !(await ShowConfirmationMsg('提示', replacesProducts(outdated)))) return
    touch()
    const lines = unsold(copy, added)
    copy.chanceitems = isOtherList ? lines : [...copy.chanceitems, ...lines]
    if (chosen) Object.assign(copy, { priceId: chosen.id, priceName: chosen.name })
  }
}
