import type { StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import type { ServiceType } from '@/records/chance'

/** Begins an opportunity of a business line for the record that it starts from. */
export function useNewOpportunity(
  from: Pick<StoredRecords['OpportunityType'], 'srcId' | 'srcType'>,
) {
  const { openWin } = usePage()
  return ({ code, name }: ServiceType): Choice => ({
    text: name,
    run: () =>
      openWin('SalesOpportunity/AddSalesOpportunity', {
        OpportunityType: { name, id: String(code), ...from },
      }),
  })
}
