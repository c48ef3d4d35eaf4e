// The goods of an order on their way. The names are those of the logistics system; times are time stamps.

/** A product of an order, and the delivery notes that it leaves the warehouse with. */
export interface OutgoingMaterial {
  materialCode: string
  price: number
  currency: string
  productCount: number
  quantity: number
  qUnitName: string
  logNoteStatusVo?: { all?: DeliveryNoteRow[] | null } | null
}

/** "TM01": the customer fetches the goods itself. */
export const transportMode = (code: unknown) => (code === 'TM01' ? '自提' : '配送')

export interface DeliveryNoteRow {
  lNID: string
  lNNoExt: string
  lNStateName: string
  sQuantity: number
  sDQuantity: number
  sUnitName: string
  logiMode: string
  price: number | string
  pNameAlias: string
}

/** What a delivery note is asked for by. */
export interface DeliveryNoteRequest {
  lnid: string
  price: number | string
  pNameAlias: string
}

export interface DeliveryNote {
  lNNoExt: string
  lNStateName: string
  warehouseInfoVo?: {
    accountName?: string
    warehouseName?: string
    warehouseAddress?: string
    perName?: string
    perTelephone?: string
    perFax?: string
    bizDate?: number | null
    logiMode?: string
    lNStateName?: string
  } | null
  logNoteMaterialInfoVoList?: DeliveredMaterial[] | null
  logisticsInfoVo?: {
    freightType?: string
    fT10ETime?: number | null
    expectedTime?: number | null
  } | null
  logNoteVehicleStatusVo?: WaybillBuckets | null
}

export interface DeliveredMaterial {
  materialCode: string
  quantity: number
  dQuantity: number
  sUnitName: string
  dPackagePieces: number
  eRPMaterialLot: string
  /** The number of the purchase contract. */
  orderID: string
}

/** The waybills of a delivery note: those of a haulier who was called by hand, or those of the online service by state. */
export interface WaybillBuckets {
  xianxia?: Waybill[] | null
  all?: Waybill[] | null
  daitihuo?: Waybill[] | null
  daisongda?: Waybill[] | null
  yisongda?: Waybill[] | null
  yituihui?: Waybill[] | null
}

export interface Waybill {
  vehicleName?: string
  vehiclePerName?: string
  vehicleNo?: string
  vehiclePerTel?: string
  transportNo?: string
  dQuantity_1?: number
  unitName?: string
  vehicleStateName?: string
  memo?: string
  /** The carrier's page for phones. */
  transportTrackUrlMobile?: string
}
