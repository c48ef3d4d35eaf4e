// The applications to change and to cancel an order, whose lists differ in these words and addresses alone.
import type { Key } from '@/core/handOff'
import type { Address } from '@/platform/windows'
import type { Right } from '@/records/rights'

interface ApplicationKind {
  title: string
  /** What the order must be ready for. */
  word: string
  applyType: string
  right: Right
  form: Address
  /** The key in which the detail finds the application. */
  start: Key & ('OrderModifyID' | 'OrderInvalidID')
  /** The service and the detail for engineering material, and those for car material. */
  detail: { service: string; page: Address }
  detailByCar: { service: string; page: Address }
}

export const applicationKinds: Record<string, ApplicationKind> = {
  'Order/OrderModify': {
    title: '订单修改申请',
    word: '修改',
    applyType: '0406',
    right: 'changeOrder',
    form: 'Order/AddOrderModify',
    start: 'OrderModifyID',
    detail: { service: 'orderApply', page: 'Order/OrderModifyDetail' },
    detailByCar: { service: 'carUpdate', page: 'Order/OrderModifyDetailByCar' },
  },
  'Order/OrderInvalid': {
    title: '订单作废申请',
    word: '作废',
    applyType: '0407',
    right: 'cancelOrder',
    form: 'Order/AddOrderInvalid',
    start: 'OrderInvalidID',
    detail: { service: 'orderApply', page: 'Order/OrderInvalidDetail' },
    detailByCar: { service: 'carInvalidApply', page: 'Order/OrderInvalidDetailByCar' },
  },
}
