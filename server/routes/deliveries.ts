// The goods of an order on their way.
import type { Context } from 'hono'
import { html } from 'hono/html'
import type { DeliveryNoteRequest, OutgoingMaterial, Waybill } from '../../src/records/delivery.ts'
import { amountOf, sumOf } from '../../src/records/money.ts'
import { orderKind } from '../../src/records/order.ts'
import { ratio } from '../../src/records/units.ts'
import { currencyOf } from '../business/codes.ts'
import { fileHost } from '../business/files.ts'
import { orderSeenBy } from '../business/orders.ts'
import { framedPage } from '../framedPage.ts'
import { body, find, ok, type Routes } from '../http.ts'

/** A waybill with the address under which its carrier tells where the goods are. */
const withTrack = (c: Context, waybill: Waybill): Waybill => ({
  ...waybill,
  transportTrackUrlMobile: `${fileHost(c)}/waybill/${waybill.transportNo}`,
})

export const deliveryRoutes: Routes = (api, world) => {
  api.get('/orderLogistics/:id', c => {
    // The order is fetched through the member's access, so nothing is read from the deliveries of
    // an order that the member may not see.
    const order = orderSeenBy(world, c.var.me, c.req.param('id'))
    const deliveries = world.deliveries.filter(({ orderId }) => orderId === order.id)
    // Only items with at least one delivery are listed. The filter below also ensures that `notes`
    // has a first entry for each of them, which the unit is read from.
    const isSent = new Set(deliveries.map(({ itemId }) => itemId))
    const materials = order.items
      .filter(({ id }) => isSent.has(id))
      .map((item): OutgoingMaterial => {
        // One item may have gone out in several deliveries, so all its notes are gathered, in the
        // order in which they are stored.
        const notes = deliveries.filter(({ itemId }) => itemId === item.id).map(({ row }) => row)
        // The order may have changed to another unit since.
        const qUnitName = notes[0].sUnitName
        // An item without a unit is taken to be in the unit of its first note, so both ratios then
        // compare that unit with itself.
        const unitName = item.unitName ?? qUnitName
        // Price and count are converted with opposite ratios, so that their product keeps its
        // worth: 2 tonnes at 8000 each are 2000 kilograms at 8 each. `productCount` is what was
        // ordered, while `quantity` adds up what the notes say was sent.
        return {
          materialCode: item.pMark,
          price: amountOf(item[orderKind(order).price], ratio(unitName, qUnitName), 7),
          currency: currencyOf(order.currencyKey).unit,
          productCount: amountOf(item.num, ratio(qUnitName, unitName), 7),
          quantity: sumOf(notes.map(({ sDQuantity }) => sDQuantity)),
          qUnitName,
          logNoteStatusVo: { all: notes },
        }
      })
    return ok(c, materials)
  })

  api.post('/orderLogistics/getDetail', async c => {
    const { lnid }: Partial<DeliveryNoteRequest> = await body(c, { lnid: String })
    // The delivery must be found first, because it alone tells which order it belongs to.
    const { orderId, note } = find(world.deliveries, lnid, '该出库单不存在')
    // This is called for its check only, and its result is not used. It has to come before
    // anything of the note is sent.
    orderSeenBy(world, c.var.me, orderId)
    const { logNoteVehicleStatusVo: buckets } = note
    // The waybills are grouped by state, and each group is rebuilt with copies that carry the
    // track address, so the stored note stays unchanged. A group without a list keeps its state
    // and stays without one.
    const tracked = Object.entries(buckets ?? {}).map(([state, waybills]) => [
      state,
      waybills?.map((waybill: Waybill) => withTrack(c, waybill)),
    ])
    // A note without waybills keeps its missing value here; without the `buckets &&` it would get
    // an empty object instead.
    return ok(c, {
      ...note,
      logNoteVehicleStatusVo: buckets && Object.fromEntries(tracked),
    })
  })

  // The page of a carrier.
  api.get('/waybill/:number', c =>
    framedPage(
      c,
      `运单 ${c.req.param('number')}`,
      html`<h1>运单 ${c.req.param('number')}</h1>
        <ol>
          <li>已提货<small>上海外高桥一号仓</small></li>
          <li>运输中<small>沪宁高速，无锡服务区</small></li>
          <li>派送中<small>预计今天下午送达</small></li>
        </ol>`,
    ),
  )
}
