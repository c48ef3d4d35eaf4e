// The rows of an order, which its detail, its former states and the applications to change it choose from.
import { formatDateTime, formatMoney, formatPrice } from '@/core/format'
import type { DetailRow, DetailSection } from '@/parts/detail/recordDetail'
import { blank } from '@/parts/form/forms'
import {
  businessLine,
  isSale,
  lineAmount,
  orderAmount,
  orderKind,
  type OrderItem,
  type OrderRecord,
} from '@/records/order'
import { inCurrency } from '../currency'

export const dayOf = (time?: number | null) => formatDateTime(time, true)

/** The place where the customer fetches the goods, or the one that they are brought to. */
function placeRow(order: OrderRecord, address: string): DetailRow {
  if (String(order.deliveryModeKey) === '1') return ['自提地点：', order.selfPlace]
  return [address, isSale(order) ? order.deliveryAddressStr : order.takeDeliveryAddress]
}

function orderRows(order: OrderRecord) {
  const sale = isSale(order)
  const { owner, partner, company } = orderKind(order)
  const isDecided = ['2', '3'].includes(String(order.statusKey))
  return {
    owner: [`${owner}：`, order.ownerName],
    partner: [`${partner}名称：`, order.fullName],
    company: [`${company}：`, sale ? order.sellCompanyValue : order.buyerCompanyValue],
    paymentTerms: ['付款条款：', order.paymentTermsStr],
    business: ['商务人员：', order.businessName],
    tradeClause: ['贸易条件：', order.tradeClauseValue],
    currency: ['币种：', order.currencyValue],
    rate: ['汇率：', order.exchangeRate],
    deliveryTime: ['交货时间：', dayOf(order.deliveryTime)],
    deliveryMode: ['交货方式：', order.deliveryModeValue],
    deliveryPlace: placeRow(order, '送货地址：'),
    handOverPlace: placeRow(order, sale ? '送货地址：' : '交提货地址：'),
    memo: ['备注：', order.memo],

    no: ['订单编号：', order.no],
    status: ['订单状态：', order.statusValue],
    line: ['订单属性：', order.orderBizTypeStr || businessLine(order.orderBizType)],
    type: ['订单类型：', order.typeValue],
    creator: ['创建人：', order.createName],
    dept: ['所属部门：', order.deptName],
    createTime: ['创建日期：', formatDateTime(order.createTime)],
    updateTime: ['最后修改日期：', formatDateTime(order.updateTime)],
    chance: sale && ['销售机会：', order.chanceId],

    total: [`${inCurrency('总金额', order)}：`, formatMoney(orderAmount(order))],
    opinion: ['审批意见：', order.opinion],
    applyTime: ['审批时间：', formatDateTime(order.applyTime)],
    // These two stand only where somebody has decided.
    decision: isDecided && ['审批意见：', order.opinion],
    decisionTime: isDecided && ['审批时间：', formatDateTime(order.applyTime)],
  } satisfies Record<string, DetailRow | false>
}

/** The rows of one product. */
function lineRows(order: OrderRecord, item: OrderItem) {
  const sale = isSale(order)
  const { deal, price } = orderKind(order)
  const amountLabel = `${inCurrency(`${deal}金额`, order)}：`
  const amount = formatMoney(lineAmount(order, item))
  const reckoned = sale ? item.saleCountPrice : item.purchaseCountPrice
  return {
    category: ['产品分类：', item.productCategory],
    name: ['产品名称：', item.pName],
    mark: ['商品牌号：', item.pMark],
    cost: ['成本价格（元）：', item.costPrice],
    price: [`${inCurrency(`${deal}单价`, order)}：`, formatPrice(item[price] ?? 0)],
    num: ['产品数量：', item.num],
    unit: ['基本计量单位：', item.unitName],
    amount: [amountLabel, amount],
    /** The amount as the server has it, if it has one. */
    knownAmount: [amountLabel, blank(reckoned) ? amount : reckoned],
    supplier: sale && ['供应商：', item.supplierName],
    profitCenter: sale && ['利润中心：', item.itemProfitCenterStr],
    memo: ['备注：', item.memo],
  } satisfies Record<string, DetailRow | false>
}

export type RowName = keyof ReturnType<typeof orderRows>
type LineRowName = keyof ReturnType<typeof lineRows>

/** Where an order comes from, and how it stands. */
export const origin: RowName[] = [
  'no',
  'status',
  'line',
  'type',
  'creator',
  'dept',
  'createTime',
  'updateTime',
  'chance',
]

/** Chooses the named rows in their order; a row of the sheet's own stands among them as it is. */
const choose = <Name extends string>(
  rows: Record<Name, DetailRow | false>,
  entries: (Name | DetailRow | false)[],
) => entries.map(entry => (typeof entry === 'string' ? rows[entry] : entry))

export function orderSheet(order: OrderRecord) {
  const rows = orderRows(order)
  return {
    section: (title: string, entries: (RowName | DetailRow | false)[]): DetailSection => ({
      title,
      rows: choose(rows, entries),
    }),
    /** A card for each product, under one heading. */
    products(rowsOf: (item: OrderItem) => (LineRowName | DetailRow | false)[]): DetailSection[] {
      const items = order.items ?? []
      const title = `产品（${items.length}）`
      if (!items.length) return [{ title }]
      return items.map((item, i) => ({
        title: i ? '' : title,
        rows: choose(lineRows(order, item), rowsOf(item)),
      }))
    },
  }
}
