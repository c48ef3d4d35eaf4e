// The windows that products and price lists are chosen in.
import { usePage } from '@/core/page'
import type { ChanceItem } from '@/records/chance'
import { useNewLines, type ChosenPriceList, type NewLines } from './newLines'

type Start = Omit<NewLines, 'lines'>

export function useLinePickers() {
  const { offer, openWin, windowName } = usePage()
  const newLines = useNewLines()
  const ask = (FunName: string) => ({ pageName: windowName, FunName })

  function openProducts(lines: NewLines, start: Start, asker = {}) {
    Object.assign(lines, start)
    openWin('SalesOpportunity/ChooseProduct', { CopyChanceObj: asker })
  }

  let latest: NewLines | undefined
  let latestCustomer: unknown
  /** Whoever has only corrected the new opportunity finds the products that he has chosen for it. */
  function linesFor({ owner, record }: Start) {
    if (!record || !latest || owner.enpId !== latestCustomer) latest = newLines.begin()
    latestCustomer = owner.enpId
    return latest
  }

  return {
    /** Chooses products and goes on to their prices. */
    addProducts: (start: Start) => openProducts(linesFor(start), start),
    /** Chooses products for the form that asks. */
    pickProducts(
      start: Start,
      SetProduct: (lines: ChanceItem[], priceList: ChosenPriceList | null) => void,
    ) {
      offer({ SetProduct })
      openProducts(newLines.begin(), start, ask('SetProduct'))
    },
    pickPriceList(setPriceList: (priceList: ChosenPriceList) => void) {
      offer({ setPriceList })
      openWin('SalesOpportunity/ChoosePriceList', { goToPriceListObj: ask('setPriceList') })
    },
  }
}
