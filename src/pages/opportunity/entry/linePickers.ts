// The windows that products and price lists are chosen in.
import { usePage } from '@/core/page'
import type { ChanceItem } from '@/records/chance'
import { useNewLines, type ChosenPriceList, type NewLines } from './newLines'

type Start = Omit<NewLines, 'lines'>

export function useLinePickers() {
  const { offer, openWin, windowName } = usePage()
  const newLines = useNewLines()
  const ask = (FunName: string) => ({ pageName: windowName, FunName })

  function openProducts(start: Start, asker = {}) {
    Object.assign(newLines.begin(), start)
    openWin('SalesOpportunity/ChooseProduct', { CopyChanceObj: asker })
  }

  return {
    /** Chooses products and goes on to their prices. */
    addProducts: (start: Start) => openProducts(start),
    /** Chooses products for the form that asks. */
    pickProducts(
      start: Start,
      SetProduct: (lines: ChanceItem[], priceList: ChosenPriceList | null) => void,
    ) {
      offer({ SetProduct })
      openProducts(start, ask('SetProduct'))
    },
    pickPriceList(setPriceList: (priceList: ChosenPriceList) => void) {
      offer({ setPriceList })
      openWin('SalesOpportunity/ChoosePriceList', { goToPriceListObj: ask('setPriceList') })
    },
  }
}
