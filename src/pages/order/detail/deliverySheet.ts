/*
 * Turns a delivery note and its waybills into sections of labelled rows. Nothing is fetched or
 * kept here: each function reads the record it is given and returns plain data. The note's sheet
 * leaves the waybills out, so a caller adds them with the function that suits how the haulier was
 * called.
 */
import type { DetailSection } from '@/parts/detail/recordDetail'
import { transportMode, type DeliveryNote, type Waybill } from '@/records/delivery'
import { dayOf } from './orderRows'

/** What is read of a delivery note, but for its waybills. */
export function deliverySheet(note: DeliveryNote): DetailSection[] {
  // An absent part becomes an empty object, so its section keeps all labels and merely lacks the
  // values.
  const warehouse = note.warehouseInfoVo ?? {}
  const logistics = note.logisticsInfoVo ?? {}
  // One section for each material, of which only the first has the heading. A missing list gives
  // no goods section at all.
  const goods = (note.logNoteMaterialInfoVoList ?? []).map((material, i): DetailSection => ({
    title: i ? '' : '商品信息',
    rows: [
      ['商品牌号：', material.materialCode],
      ['出库数量：', material.quantity],
      ['已出库数量：', material.dQuantity],
      ['单位：', material.sUnitName],
      ['出库件数：', material.dPackagePieces],
      ['ERP批次号：', material.eRPMaterialLot],
      ['采购合同号：', material.orderID],
    ],
  }))
  return [
    {
      rows: [
        ['ERP交货号:', note.lNNoExt],
        ['状态:', note.lNStateName],
      ],
    },
    {
      title: '仓库信息',
      rows: [
        ['公司名称：', warehouse.accountName],
        ['仓库名称：', warehouse.warehouseName],
        ['仓库地址：', warehouse.warehouseAddress],
        ['联系人：', warehouse.perName],
        ['联系电话：', warehouse.perTelephone],
        ['传真号：', warehouse.perFax],
        ['出库日：', dayOf(warehouse.bizDate)],
        ['配送方式：', transportMode(warehouse.logiMode)],
        ['出库状态：', warehouse.lNStateName],
      ],
    },
    ...goods,
    {
      title: '物流信息',
      rows: [
        ['出库费用：', logistics.freightType],
        ['仓储费结算至：', dayOf(logistics.fT10ETime)],
        ['通知单有效期至：', dayOf(logistics.expectedTime)],
      ],
    },
  ]
}

/** A haulier who was called by hand tells no more than who comes. */
export const offlineWaybill = (waybill: Waybill): DetailSection => ({
  rows: [
    ['运输方式：', waybill.vehicleName],
    ['联系人：', waybill.vehiclePerName],
    ['车牌号：', waybill.vehicleNo],
    ['联系电话：', waybill.vehiclePerTel],
  ],
})

/**
 * The last row has an empty value and a link in third place. It is offered only if the waybill has
 * a tracking address; pressing it calls `track`, which gets no argument, so the caller must
 * already know which waybill is meant.
 */
export const onlineWaybill = (waybill: Waybill, track: () => void): DetailSection => ({
  rows: [
    ['运输单号：', waybill.transportNo],
    ['司机姓名：', waybill.vehiclePerName],
    ['车牌号：', waybill.vehicleNo],
    ['数量：', waybill.dQuantity_1],
    ['单位：', waybill.unitName],
    ['运输状态：', waybill.vehicleStateName],
    ['备注：', waybill.memo],
    ['出货轨迹：', '', Boolean(waybill.transportTrackUrlMobile) && { text: '查看', run: track }],
  ],
})
