// Who approves the products of a sales order: the server names them for each supplier, by company and currency.
import { reactive, watch } from 'vue'
import { usePage } from '@/core/page'
import { blank } from '@/parts/form/forms'
import { isSale } from '@/records/order'
import type { LineApprover, OrderLine } from '@/records/orderForm'
import { withTexts } from './orderChoices'
import type { OrderForm } from './orderLines'

/** Some suppliers have one approver for all. */
export const isFixed = ([first]: LineApprover[]) => first?.isModify !== '1'
export const isRequired = ([first]: LineApprover[]) => first?.isRequired === '1'

export function useLineApprovers(order: OrderForm) {
  const { ask } = usePage()
  /** By supplier. */
  const known = reactive(new Map<string, LineApprover[]>())
  const approversOf = ({ supplierId }: OrderLine) => known.get(String(supplierId)) ?? []

  /** The suppliers that have been asked about since the company and the currency are what they are. */
  const asked = new Set<string>()
  const isAsked = ({ supplierId }: OrderLine) => blank(supplierId) || asked.has(String(supplierId))
  /** The company that was asked last. */
  let company = order.head.companyKey
  /** Whether others are offered by now than when the order was read. */
  let haveChanged = false

  function take(suppliers: Set<string>, offered: LineApprover[]) {
    const isSameCompany = order.head.companyKey === company
    company = order.head.companyKey
    for (const id of suppliers) {
      asked.add(id)
      const isLater = known.has(id)
      // A later currency that nobody is offered for leaves everybody where they were.
      if (isLater && isSameCompany && !offered.length) continue
      if (isLater) haveChanged = true
      const approvers = offered.filter(({ supplyId }) => supplyId === id)
      known.set(id, approvers)
    }
  }

  /** A choice stays as long as it is offered. Where there is none, the first one approves, but for orders as they were read. */
  function settle(line: OrderLine) {
    const approvers = approversOf(line)
    const isOffered = approvers.some(({ auditorCode }) => auditorCode === line.auditer)
    const isRead = Boolean(line.id) && !haveChanged
    if (isOffered && (isRead || !isFixed(approvers))) return
    if (!approvers.length) line.auditer = null
    else line.auditer = isFixed(approvers) ? approvers[0].auditorCode : ''
  }

  /** Asks about new suppliers. Answers whether the approvers of all lines are known now. */
  async function load() {
    if (!isSale(order.head)) return true
    const { companyKey: companyCode, currencyKey: currency } = order.head
    const suppIds = order.lines.filter(line => !isAsked(line)).map(({ supplierId }) => supplierId)
    if (suppIds.length) {
      const reply = await ask<LineApprover[] | null>(
        ['POST', 'supplyAuditor/getAuditor', { suppIds, currency, companyCode, type: '0' }],
        { loading: '正在加载中...' },
      )
      const { companyKey, currencyKey } = order.head
      if (!reply || companyKey !== companyCode || currencyKey !== currency) return false
      const codes = ['supplyId', 'auditorCode', 'isRequired', 'isModify'] as const
      take(new Set(suppIds.map(String)), withTexts(reply.data, codes))
    }
    order.lines.filter(isAsked).forEach(settle)
    return true
  }

  watch([() => order.head.companyKey, () => order.head.currencyKey], () => asked.clear())
  watch(
    () => [
      order.head.companyKey,
      order.head.currencyKey,
      ...order.lines.map(({ supplierId }) => supplierId),
    ],
    load,
    { immediate: true },
  )

  return { approversOf, load }
}

export type LineApprovers = ReturnType<typeof useLineApprovers>
