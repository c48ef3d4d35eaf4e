// The windows that products and price lists are chosen in.
import { usePage } from '@/core/page'
import type { ChosenPriceList } from '@/records/catalog'
import type { ChanceItem } from '@/records/chance'
import { followNeed, neededTons } from '@/records/need'
import { useNewLines, type LineOwner, type NewLines } from './newLines'

type Start = Omit<NewLines, 'lines'>

export function useLinePickers() {
  const { offer, openWin, windowName } = usePage()
  const newLines = useNewLines()
  const ask = (FunName: string) => ({ pageName: windowName, FunName })

  function openProducts(lines: NewLines, start: Start, asker = {}) {
    // The form may be corrected later: what the quantities are based on stays as it is now.
    Object.assign(lines, start, { owner: { ...start.owner } })
    openWin('SalesOpportunity/ChooseProduct', { CopyChanceObj: asker })
  }

  let latest: NewLines | undefined
  /** Whoever has only corrected the new opportunity finds the products that were chosen for it. */
  function linesFor({ owner, record }: Start) {
    if (!record || latest?.owner.enpId !== owner.enpId) latest = newLines.begin()
    else followNeed(latest.lines, neededTons(latest.owner), neededTons(owner))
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
    /** Chooses one of the customer's price lists, and answers when it is another one than the present. */
    pickPriceList(
      { enpId }: Pick<LineOwner, 'enpId'>,
      present: ChosenPriceList | undefined,
      takeOther: (priceList: ChosenPriceList) => void,
    ) {
      function setPriceList(chosen: ChosenPriceList) {
        if (String(chosen.id) !== String(present?.id)) takeOther(chosen)
      }
      offer({ setPriceList })
      openWin('SalesOpportunity/ChoosePriceList', {
        goToPriceListObj: { ...ask('setPriceList'), enpId },
      })
    },
  }
}
