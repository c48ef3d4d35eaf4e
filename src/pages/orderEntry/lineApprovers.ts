// Who approves the products of a sales order: the server names them for each supplier, by company and currency.
import { reactive, watch } from 'vue'
import { usePage } from '@/core/page'
import { blank } from '@/parts/form/forms'
import { isSale } from '@/records/order'
import type { LineApprover, OrderLine } from '@/records/orderForm'
import type { OrderForm } from '@/parts/order/orderLines'

/** Some suppliers have one approver for all. */
export const isFixed = ([first]: LineApprover[]) => first?.isModify !== '1'
export const isRequired = ([first]: LineApprover[]) => first?.isRequired === '1'

export function useLineApprovers(order: OrderForm) {
  const { ask } = usePage()
  const known = reactive(new Map<string, LineApprover[]>())
  const isKnown = ({ supplierId }: OrderLine) => blank(supplierId) || known.has(String(supplierId))
  const approversOf = ({ supplierId }: OrderLine) => known.get(String(supplierId)) ?? []

  let termsChanged = false

  /** A choice stays as long as it is offered. Where there is none, the first one approves, but for orders as they were read. */
  function settle(line: OrderLine) {
    const approvers = approversOf(line)
    const isOffered = approvers.some(({ auditorCode }) => auditorCode === line.auditer)
    const isRead = Boolean(line.id) && !termsChanged
    if (isOffered && (isRead || !isFixed(approvers))) return
    if (!approvers.length) line.auditer = null
    else line.auditer = isFixed(approvers) ? approvers[0].auditorCode : ''
  }

  /** Asks about new suppliers. Answers whether the approvers of all lines are known now. */
  async function load() {
    if (!isSale(order.head)) return true
    const { companyKey: companyCode, currencyKey: currency } = order.head
    const suppIds = order.lines.filter(line => !isKnown(line)).map(({ supplierId }) => supplierId)
    if (suppIds.length) {
      const reply = await ask<LineApprover[] | null>(
        'POST',
        'supplyAuditor/getAuditor',
        { suppIds, currency, companyCode, type: '0' },
        { loading: '正在加载中...' },
      )
      const { companyKey, currencyKey } = order.head
      if (!reply || companyKey !== companyCode || currencyKey !== currency) return false
      for (const id of suppIds.map(String)) {
        const approvers = reply.data?.filter(({ supplyId }) => String(supplyId) === id)
        known.set(id, approvers ?? [])
      }
    }
    order.lines.filter(isKnown).forEach(settle)
    return true
  }

  watch([() => order.head.companyKey, () => order.head.currencyKey], () => {
    termsChanged = true
    known.clear()
  })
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
