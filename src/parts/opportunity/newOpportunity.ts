import type { StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import type { Choice } from '@/parts/window/ChoicePanel.vue'
import type { ServiceType } from '@/records/chance'

/** Begins an opportunity of a business line for the record that it starts from; a customer's team alone may. */
export function useNewOpportunity(
  from: Pick<StoredRecords['OpportunityType'], 'srcId' | 'srcType'>,
) {
  const { ask, openWin } = usePage()
  /** The links of a customer are for the team. */
  async function mayBegin() {
    if (from.srcType !== 'Customer' || !from.srcId) return true
    return Boolean(await ask(['GET', path`member/res_link/targets/Customer/${from.srcId}/Chance`]))
  }
  return ({ code, name }: ServiceType): Choice => ({
    text: name,
    async run() {
      if (!(await mayBegin())) return
      openWin('SalesOpportunity/AddSalesOpportunity', {
        OpportunityType: { name, id: String(code), ...from },
      })
    },
  })
}
