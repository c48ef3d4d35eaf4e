// What an order is agreed by: the company of the group, its currency and its trade terms, chosen from their lists.
import type { Ref } from 'vue'
import { usePage } from '@/core/page'
import { useFormPickers } from '@/parts/form/formPickers'
import { blank } from '@/parts/form/forms'
import type { DictEntry } from '@/records/codes'
import { isSale, orderKind } from '@/records/order'
import type { OrderLine } from '@/records/orderForm'
import { currencyName, isYuan } from '../currency'
import type { OrderChoices } from './orderChoices'
import { companyOf, takeCurrency, takeRate, type OrderHead } from './orderHead'

/** A code that its list doesn't tell the name of, or not yet, stands for itself. */
const nameIn = (entries: DictEntry[], key: string, known = '') =>
  entries.find(({ code }) => code === key)?.desc ?? (known || key)

export function useOrderTerms(
  head: Ref<OrderHead>,
  linesOf: () => OrderLine[],
  { companies, currencies, tradeTerms, rates }: OrderChoices,
  keepsCurrency: boolean,
) {
  const { ShowConfirmationMsg } = usePage()
  const { openChoose } = useFormPickers()
  function choose(title: string, entries: DictEntry[], take: (code: string) => void) {
    if (entries.length) openChoose(title, '', ({ code }) => take(code), entries)
  }
  /** The same currency keeps its rate: the order may have another one than is usual today. */
  async function findRate() {
    if (!Number(head.value.exchangeRate)) takeRate(head.value, await rates.wanted())
  }

  /** The names of the currencies are also known since the sign-in. */
  const currencyText = ({ currencyKey }: Pick<OrderHead, 'currencyKey'>) =>
    nameIn(currencies.rows.value, currencyKey, currencyName({ currencyKey }))
  /** No price stands in another currency: it is asked for anew. Answers whether the order is in this one now. */
  async function changeCurrency(currencyKey: string) {
    // Until there is a currency, prices are typed in yuan.
    const { currencyKey: known } = head.value
    const isInYuan = blank(known) && isYuan(currencyKey)
    const [former, next] = [head.value, { currencyKey }].map(currencyText)
    if (next !== former) {
      const priced = linesOf().filter(({ salePrice }) => !isInYuan && !blank(salePrice))
      const question = `改用${next}后，${priced.length}个产品的单价需要重新填写，是否继续？`
      if (priced.length && !(await ShowConfirmationMsg('提示', question))) return false
      for (const line of priced) line.salePrice = ''
      takeCurrency(head.value, currencyKey)
    }
    void findRate()
    return true
  }

  return {
    companyName: (form: OrderHead) =>
      companyOf(form, companies.rows.value)?.companyName ?? form.companyKey,
    async pickCompany() {
      const all = await companies.wanted()
      const entries = all.map(({ companyCode, companyName }) => {
        return { code: companyCode, desc: companyName }
      })
      choose(orderKind(head.value).company, entries, async companyKey => {
        if (companyKey === head.value.companyKey) return // the order may have another currency than usual
        const usual = all.find(({ companyCode }) => companyCode === companyKey)?.currency
        const goesOn = keepsCurrency || !usual || (await changeCurrency(usual))
        if (goesOn) head.value.companyKey = companyKey
      })
    },

    currencyText,
    async pickCurrency() {
      choose('币种', await currencies.wanted(), changeCurrency)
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
