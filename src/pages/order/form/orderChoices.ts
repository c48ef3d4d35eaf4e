// The lists that the head of an order is chosen from.
import { shallowRef } from 'vue'
import { usePage } from '@/core/page'
import { callAjaxService, succeeded, type Call } from '@/core/request'
import type { DictEntry } from '@/records/codes'
import type { CurrencyRate, OrderCompany } from '@/records/orderForm'

/** Codes may travel as numbers; the forms know them as texts. */
export const withTexts = <Row extends object>(rows: Row[] | null, codes: readonly (keyof Row)[]) =>
  (rows ?? []).map(row => {
    const texts = codes.map(code => [code, String(row[code] ?? '')])
    return { ...row, ...Object.fromEntries(texts) } as Row
  })

export const ratesCall: Call = ['POST', 'unit/getUnitByCode', { dictCode: 'currency' }]

export function useOrderChoices() {
  const { ask } = usePage()

  /** Nobody is told when a list is lost, until somebody wants to choose from it: then it is asked for again. */
  function list<Row extends object>(codes: (keyof Row)[], ...call: Call) {
    const rows = shallowRef<Row[]>([])
    void callAjaxService<Row[] | null>(...call).then(reply => {
      if (reply && succeeded(reply)) rows.value = withTexts(reply.data, codes)
    })
    async function wanted() {
      if (rows.value.length) return rows.value
      const reply = await ask<Row[] | null>(call)
      if (reply) rows.value = withTexts(reply.data, codes)
      return rows.value
    }
    return { rows, wanted }
  }

  return {
    companies: list<OrderCompany>(
      ['companyCode', 'tradeRequired', 'currency'],
      'POST',
      'order/getCompany',
      {},
    ),
    currencies: list<DictEntry>(['code'], 'GET', 'dict/getAll/currency'),
    tradeTerms: list<DictEntry>(['code'], 'GET', 'dict/getAll/tradeClause'),
    rates: list<CurrencyRate>(['code'], ...ratesCall),
  }
}

export type OrderChoices = ReturnType<typeof useOrderChoices>
