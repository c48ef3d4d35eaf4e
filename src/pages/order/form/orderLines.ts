// The products of an order while a form holds them.
import { amountOf, sumOf } from '@/records/money'
import { isSale, orderKind, type OrderRecord } from '@/records/order'
import type { OrderLine } from '@/records/orderForm'
import { priceIn, quantityIn, type Unit } from '@/records/units'
import type { OrderHead } from './orderHead'

/** What a form holds of an order. */
export interface OrderForm {
  head: OrderHead
  lines: OrderLine[]
  /** "1" car material, whose products come from a price list; otherwise it is engineering material. */
  orderBizType: string
}

/** Who sells engineering material names the supplier of each product. */
export const needsSuppliers = ({ head, orderBizType }: OrderForm) =>
  isSale(head) && orderBizType !== '1'

/** The lines of an order that is there already. Codes may travel as numbers; the forms know them as texts. */
export const linesOf = (order: OrderRecord): OrderLine[] =>
  (order.items ?? []).map(item => ({
    ...item,
    salePrice: item[orderKind(order).price] ?? '',
    auditer: item.auditer && String(item.auditer),
  }))

/** The same goods in another unit. */
export const changeUnit = (line: OrderLine, { code, name }: Unit, former: string) =>
  Object.assign(line, {
    unitCode: code,
    unitName: name,
    num: quantityIn(name, line.num, former),
    salePrice: priceIn(name, line.salePrice, former),
    costPrice: priceIn(name, line.costPrice, former),
    cashAdvance: priceIn(name, line.cashAdvance, former),
  })

/** What stands in the fields amounts to. */
export const typedAmount = ({ salePrice, num }: OrderLine) => amountOf(salePrice, num)
export const linesAmount = (lines: OrderLine[]) => sumOf(lines.map(typedAmount))
