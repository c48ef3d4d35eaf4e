// What an order is agreed by: the company of the group, its currency and its trade terms, chosen from their lists.
import type { Ref } from 'vue'
import { useFormPickers } from '@/parts/form/formPickers'
import type { DictEntry } from '@/records/codes'
import { isSale, orderKind } from '@/records/order'
import { currencyName } from '../currency'
import type { OrderChoices } from './orderChoices'
import { companyOf, takeCompany, takeCurrency, takeRate, type OrderHead } from './orderHead'

/** A code that its list doesn't tell the name of, or not yet, stands for itself. */
const nameIn = (entries: DictEntry[], key: string, known = '') =>
  entries.find(({ code }) => code === key)?.desc ?? (known || key)

export function useOrderTerms(
  head: Ref<OrderHead>,
  { companies, currencies, tradeTerms, rates }: OrderChoices,
  keepsCurrency: boolean,
) {
  const { openChoose } = useFormPickers()
  function choose(title: string, entries: DictEntry[], take: (code: string) => void) {
    if (entries.length) openChoose(title, '', ({ code }) => take(code), entries)
  }
  /** The same currency keeps its rate: the order may have another one than is usual today. */
  async function findRate() {
    if (!Number(head.value.exchangeRate)) takeRate(head.value, await rates.wanted())
  }

  return {
    companyName: (form: OrderHead) =>
      companyOf(form, companies.rows.value)?.companyName ?? form.companyKey,
    async pickCompany() {
      const all = await companies.wanted()
      const entries = all.map(({ companyCode, companyName }) => {
        return { code: companyCode, desc: companyName }
      })
      choose(orderKind(head.value).company, entries, code => {
        if (code === head.value.companyKey) return // the order may have another currency than usual
        head.value.companyKey = code
        const company = companyOf(head.value, all)
        if (keepsCurrency || !company) return
        takeCompany(head.value, company)
        void findRate()
      })
    },

    /** The names of the currencies are also known since the sign-in. */
    currencyText: (form: OrderHead) =>
      nameIn(currencies.rows.value, form.currencyKey, currencyName(form)),
    async pickCurrency() {
      choose('币种', await currencies.wanted(), code => {
        takeCurrency(head.value, code)
        void findRate()
      })
    },

    tradeTermsText: ({ tradeClauseKey }: OrderHead) =>
      nameIn(tradeTerms.rows.value, tradeClauseKey),
    /** A purchase may do without. */
    async pickTradeTerms() {
      const terms = await tradeTerms.wanted()
      const isOptional = !isSale(head.value) && terms.length > 0
      const entries = isOptional ? [{ code: '', desc: '不选择' }, ...terms] : terms
      choose('贸易条件', entries, code => {
        head.value.tradeClauseKey = code
      })
    },
  }
}
