// What is read of an order for car material: as it is, and as somebody wants it.
import { formatMoney, formatPrice } from '@/core/format'
import type { DetailRow, DetailSection } from '@/parts/detail/recordDetail'
import { blank } from '@/parts/form/forms'
import { amountOf } from '@/records/money'
import {
  isSale,
  orderKind,
  type OrderItem,
  type OrderModification,
  type OrderRecord,
} from '@/records/order'
import { currencyName, isYuan } from '../currency'
import { dayOf, orderSheet, origin } from './orderRows'

/** What the two sheets have each in a way of its own. */
interface Own {
  /**
   * Either a finished row or the name of one that `section` from orderSheet fills in itself.
   */
  partner: DetailRow | 'partner'
  /**
   * Read for purchases alone; a sale shows the order's own sapSalesNo in that place.
   */
  sapOrderNo?: string
  /** The labels of what is paid in advance and of the whole amount. */
  advance: string
  total: string
  /**
   * Placed among the delivery rows of a purchase only; a sale shows its delivery cost and express
   * number there instead.
   */
  shipping: DetailRow[]
  reason: DetailRow | false
  cost: (item: OrderItem) => DetailRow | 'cost'
  approval?: DetailRow
}

/** What has been agreed: the conditions of a credit, or what is paid in advance. */
const creditRows = (order: OrderRecord, advance: string): (DetailRow | false)[] => [
  !blank(order.creditConditions) && ['授信条件：', order.creditConditions],
  !blank(order.advanceCharge) && [advance, order.advanceCharge],
]

/** What each company of the group pays; abroad only where the order is in a foreign currency. */
function purchaseRows(order: OrderRecord, item: OrderItem) {
  // Decides both which companies are listed and whether each price is followed by its currency.
  // Key '1' or 'RMB' means yuan, any other key is foreign.
  const isForeign = !isYuan(order.currencyKey)
  // The order of this list matters, because the slice drops the first entry for an order in yuan.
  // With key 'RMB' Beijing and Shanghai remain; in a foreign currency all three stay.
  const companies = [
    { name: '新加坡/香港', price: item.hkPurchasePrice, currency: item.hkCurrencyStr },
    { name: '北京', price: item.bjPurchasePrice, currency: item.bjCurrencyStr },
    { name: '上海', price: item.shPurchasePrice, currency: item.shCurrencyStr },
  ].slice(isForeign ? 0 : 1)
  // Prices and amounts are kept apart because the sheet puts number and unit between them. Three
  // companies in a foreign currency give six price rows and three amounts; in yuan the currency
  // rows become false and only two prices and two amounts remain.
  return {
    prices: companies.flatMap(({ name, price, currency }): (DetailRow | false)[] => [
      [`${name}采购单价：`, formatPrice(price)],
      isForeign && ['币种：', currency],
    ]),
    amounts: companies.map(({ name, price, currency }): DetailRow => [
      `${name}采购总金额（${currency ?? ''}）：`,
      formatMoney(amountOf(price, item.num)),
    ]),
  }
}

/**
 * The frame that an order and an application to change it share; `own` fills the places where they
 * differ. Whether it is a sale then picks the rows: a false entry stands for a row that is left
 * out, and the invoice section is spread in for sales only.
 */
function carSheet(order: OrderRecord, own: Own): DetailSection[] {
  const { section, products } = orderSheet(order)
  const sale = isSale(order)
  const bill = section('发票信息', [
    ['发票号：', order.invoiceNo],
    ['开票日期：', dayOf(order.billingDate)],
    ['寄票日期：', dayOf(order.sendTicketDate)],
  ])
  return [
    section('基本信息', [
      'owner',
      own.partner,
      sale ? ['SAP销售号：', order.sapSalesNo] : ['SAP订单号：', own.sapOrderNo],
      ['SAP合同号：', order.sapContactNO],
      !sale && ['供应商订单号：', order.supplierOrderNo],
      sale && ['订单类别：', order.orderCategoryValue],
      'tradeClause',
      sale && ['贸易类型：', order.tradeTypeStr],
      'company',
      'business',
      !sale && ['利润中心：', order.profitCenterStr],
    ]),
    section('财务信息', [
      ['付款方式：', order.paymentTermsValue],
      ['结算方式：', order.payModeValue],
      ['是否授信：', order.creditedValue],
      ...creditRows(order, own.advance),
      'currency',
      'rate',
      sale && ['货款到期日：', dayOf(order.paymentDueDate)],
      [own.total, formatMoney(order.priceAndCost ?? 0)],
    ]),
    ...(sale ? [bill] : []),
    section('交货信息', [
      'deliveryTime',
      'deliveryMode',
      'deliveryPlace',
      ...(sale ? [] : own.shipping),
      sale && ['费用（元）：', order.deliveryCost],
      sale && ['快递单号：', order.expressNo],
    ]),
    section('其他信息', [...origin, own.reason, 'memo']),
    section('订单明细', [
      ['价格表名称：', order.priceListName],
      sale && ['利润（元）：', order.profit],
    ]),
    ...products(item => {
      // Worked out for each product, since the amounts depend on its number. Only a purchase shows
      // these rows; a sale takes the single 'price' and 'amount' instead.
      const bought = purchaseRows(order, item)
      return [
        'category',
        'name',
        'mark',
        own.cost(item),
        ...(sale ? ['price' as const] : bought.prices),
        'num',
        'unit',
        ...(sale ? ['amount' as const] : bought.amounts),
        'supplier',
        'profitCenter',
        !sale && ['关税率（%）：', item.tariffRate],
        !sale && ['包装：', item.packingStr],
        'memo',
        ['收货地址：', item.locations],
      ]
    }),
    section('审批信息', [own.approval ?? false, 'opinion', 'applyTime']),
  ]
}

/**
 * The order as it stands. It gives no `approval`, so the last section starts with the opinion, and
 * its reason row is the number of the advance order, for sales only.
 */
export const carOrder = (order: OrderRecord) =>
  carSheet(order, {
    partner: [`${orderKind(order).partner}名称:`, order.fullName],
    sapOrderNo: order.sapOrderNo,
    advance: `预付款(${currencyName(order)})：`,
    total: '总金额(元)：',
    shipping: [
      ['目的港:', order.destinationPort],
      ['产地:', order.producingArea],
      ['起运地:', order.startPlace],
      ['ETD:', dayOf(order.etd)],
      ['ETA:', dayOf(order.eta)],
    ],
    reason: isSale(order) && ['预订单号：', order.preOrderNo],
    // A missing cost price is formatted as 0, whereas the change leaves this row to the shared
    // 'cost'.
    cost: item => ['成本价格（元）：', formatPrice(item.costPrice ?? 0)],
  })

/**
 * The order as somebody wants it: an untitled section with the application's number goes in front
 * of the shared frame. The shipping rows come in another order than in carOrder, and the reason is
 * shown for sales and purchases alike.
 */
export const carChange = (application: OrderModification): DetailSection[] => [
  { rows: [['订单修改申请编号：', application.applyNo]] },
  ...carSheet(application, {
    partner: 'partner',
    sapOrderNo: application.sapSalesNo,
    advance: `预付款（${currencyName(application)}）：`,
    total: '总金额（元）：',
    shipping: [
      ['产地：', application.producingArea],
      ['起运地：', application.startPlace],
      ['ETD：', dayOf(application.etd)],
      ['ETA：', dayOf(application.eta)],
      ['目的港：', application.destinationPort],
    ],
    reason: ['修改原因：', application.invalidReason],
    cost: () => 'cost',
    approval: ['审批状态：', application.applyResult],
  }),
]
