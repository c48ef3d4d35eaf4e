/*
 * Makes the delivery notes for sold orders, with their waybills. `addDeliveries` picks the orders
 * and splits each item into halves, `deliver` turns a half into a row for lists and a full note,
 * and `waybillsFor` decides how it travels. Orders must have been added before. The length of
 * `world.deliveries` numbers the notes and also varies their waybills.
 */
import type { DeliveryNote, Waybill, WaybillBuckets } from '../../src/records/delivery.ts'
import type { OrderItem } from '../../src/records/order.ts'
import type { Order } from '../kept.ts'
import type { World } from '../world.ts'

const day = 86_400_000
const drivers = ['王师傅', '李师傅', '赵师傅']

function waybill(note: string, n: number, vehicleStateName: string, quantity: number): Waybill {
  return {
    transportNo: `YS${note}${n + 1}`,
    vehicleName: '公路运输',
    vehiclePerName: drivers[n % drivers.length],
    vehicleNo: `沪D${31_680 + n * 7}`,
    vehiclePerTel: `1390000${1200 + n}`,
    dQuantity_1: quantity,
    unitName: '公吨',
    vehicleStateName,
    memo: n ? '' : '送货前请电话联系',
  }
}

/** Some goods go with a haulier who was called by hand, and the others with the online service. */
function waybillsFor(
  note: string,
  n: number,
  quantity: number,
  isSent: boolean,
): WaybillBuckets | null {
  // Until the goods leave, one waybill carries the whole quantity, and every fourth number has no
  // waybills at all.
  const waits = [waybill(note, 0, '待提货', quantity)]
  const none = { daitihuo: [], daisongda: [], yisongda: [], yituihui: [] }
  if (!isSent) return n % 4 === 1 ? null : { ...none, all: waits, daitihuo: waits }

  // Once sent, the goods travel in two halves: 10 tonnes become 5 and 5. The online service also
  // shows a third, cancelled waybill of 5, which adds nothing to what is delivered.
  const half = quantity / 2
  if (n % 4 === 2) return { xianxia: [waybill(note, 0, '', half), waybill(note, 1, '', half)] }
  const daisongda = [waybill(note, 0, '运输中', half)]
  const yisongda = [waybill(note, 1, '已送达', half)]
  const yituihui = [waybill(note, 2, '已作废', half)]
  // `all` repeats what the single buckets hold, so a waybill has to be put into both.
  return { ...none, all: [...daisongda, ...yisongda, ...yituihui], daisongda, yisongda, yituihui }
}

function deliver(world: World, order: Order, item: OrderItem, part: number, quantity: number) {
  // Read before the push below, so that the number, the id and the choice of waybills belong to
  // the same note.
  const n = world.deliveries.length
  const number = String(80_010_001 + n)
  const isPickedUp = order.deliveryModeKey === '1'
  const logiMode = isPickedUp ? 'TM01' : 'TM02'
  const time = order.deliveryTime ?? order.createTime
  // Just the first part can have left, and not before its day; the second still waits even for old
  // orders. An order without a delivery time goes by the time it was made.
  const isSent = part === 0 && time < Date.now()
  const lNStateName = isSent ? '已出库' : '待出库'
  const sent = isSent ? quantity : 0
  const note: DeliveryNote = {
    lNNoExt: number,
    lNStateName,
    warehouseInfoVo: {
      accountName: '华东材料贸易有限公司',
      warehouseName: '上海外高桥一号仓',
      warehouseAddress: '上海市外高桥保税区富特北路8号',
      perName: '钱仓管',
      perTelephone: '021-58000101',
      perFax: '021-58000102',
      bizDate: isSent ? time : null,
      logiMode,
      lNStateName,
    },
    logNoteMaterialInfoVoList: [
      {
        materialCode: item.pMark,
        quantity,
        dQuantity: sent,
        sUnitName: '公吨',
        dPackagePieces: Math.ceil(sent * 40),
        eRPMaterialLot: `PC${number.slice(-5)}`,
        orderID: `CG-${order.no}`,
      },
    ],
    logisticsInfoVo: {
      freightType: '由卖方承担',
      fT10ETime: time + 5 * day,
      expectedTime: time + 10 * day,
    },
    logNoteVehicleStatusVo: waybillsFor(number, n, quantity, isSent),
  }
  const id = 58_001 + n
  world.deliveries.push({
    id,
    orderId: order.id,
    itemId: item.id,
    row: {
      lNID: String(id),
      lNNoExt: number,
      lNStateName,
      sQuantity: quantity,
      sDQuantity: sent,
      sUnitName: '公吨',
      logiMode,
      price: String(item.salePrice),
      pNameAlias: item.pMark,
    },
    note,
  })
}

/** What has been sold and approved leaves the warehouse in two parts, the first on its day. The newest order still waits. */
export function addDeliveries(world: World) {
  for (const list of [world.carOrders, world.orders]) {
    const sold = list.filter(
      ({ typeKey, statusKey, approvingParty }) =>
        typeKey === '0' && '36'.includes(statusKey) && approvingParty !== '0',
    )
    // Skips the first sold order of each list, which is the newest as long as the lists run from
    // new to old.
    for (const order of sold.slice(1)) {
      for (const item of order.items) {
        // The two parts add up to the ordered quantity, and an odd one is split into fractions: 25
        // becomes 12.5 and 12.5.
        deliver(world, order, item, 0, item.num / 2)
        deliver(world, order, item, 1, item.num / 2)
      }
    }
  }
}
