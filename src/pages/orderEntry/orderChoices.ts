// The lists that the head of an order is chosen from.
import { shallowRef } from 'vue'
import { usePage } from '@/core/page'
import { callAjaxService, succeeded, type Call } from '@/core/request'
import type { DictEntry } from '@/records/codes'
import type { CurrencyRate, OrderCompany } from '@/records/orderForm'

export function useOrderChoices() {
  const { ask } = usePage()

  /** Nobody is told when a list is lost, until he wants to choose from it: then it is asked for again. */
  function list<Row>(...call: Call) {
    const rows = shallowRef<Row[]>([])
    void callAjaxService<Row[] | null>(...call).then(reply => {
      if (reply && succeeded(reply)) rows.value = reply.data ?? []
    })
    async function wanted() {
      if (!rows.value.length) rows.value = (await ask<Row[] | null>(...call))?.data ?? []
      return rows.value
    }
    return { rows, wanted }
  }

  return {
    companies: list<OrderCompany>('POST', 'order/getCompany', {}),
    currencies: list<DictEntry>('GET', 'dict/getAll/currency'),
    tradeTerms: list<DictEntry>('GET', 'dict/getAll/tradeClause'),
    rates: list<CurrencyRate>('POST', 'unit/getUnitByCode', { dictCode: 'currency' }),
  }
}

export type OrderChoices = ReturnType<typeof useOrderChoices>
