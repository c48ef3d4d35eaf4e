/*
 * Turns a pre-order record into titled sections of label and value rows, without asking the server
 * or changing the record. The general data come first, then a section for each item, or a bare
 * heading if there are none. Amounts are worked out here from price and quantity.
 */
import { formatDateTime, formatMoney } from '@/core/format'
import type { DetailSection } from '@/parts/detail/recordDetail'
import { amountOf } from '@/records/money'
import type { PreOrderRecord } from '@/records/preOrder'

/** What is read of a pre-order. */
export function preOrderSheet(preOrder: PreOrderRecord): DetailSection[] {
  const { items, priceUnit } = preOrder
  // Only the first item carries the heading, so three items read as one list under a single title.
  // A missing unit leaves the brackets of the price label empty instead of printing "undefined".
  const lines = (items ?? []).map((item, i): DetailSection => ({
    title: i ? '' : '申请清单',
    rows: [
      ['商品牌号：', item.pMark],
      [`单价（${priceUnit ?? ''}）：`, item.price],
      ['数量：', item.num],
      ['基本计量单位：', item.unitName],
      ['总金额：', formatMoney(amountOf(item.price, item.num))],
      ['仓库：', item.wareHouse],
      ['出库方式：', item.outLibraryMode],
      ['备注：', item.memo],
    ],
  }))
  return [
    {
      title: '基本信息',
      rows: [
        ['订单编号：', preOrder.orderNo],
        ['订单类型：', preOrder.orderType],
        ['核销状态：', preOrder.writeOffStatusStr],
        ['申请部门：', preOrder.applyDeptName],
        ['申请人:', preOrder.applyName],
        ['项目名称/零件：', preOrder.itemName],
        ['交货方式：', preOrder.deliveryModeStr],
        String(preOrder.deliveryModeKey) === '1'
          ? ['自提地点：', preOrder.selfPlace]
          : ['送货地址：', preOrder.deliveryAddress],
        ['币种：', preOrder.currencyStr],
        ['是否试模料：', preOrder.isMoldStock],
        ['试模结束时间：', preOrder.trialMoldTimeStr],
        ['客户名称：', preOrder.customerName],
        ['材料费承担者：', preOrder.materialCostUnder],
        ['运费：', preOrder.freight],
        ['运费承担者：', preOrder.freightUnder],
        ['原材料供应商：', preOrder.supplierName],
        ['费用补偿方式：', preOrder.costCompensation],
        ['创建时间：', formatDateTime(preOrder.createTime)],
      ],
    },
    ...(lines.length ? lines : [{ title: '申请清单' }]),
  ]
}
