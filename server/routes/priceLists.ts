// What each customer pays. The prices of a department centre are its own people's.
import type { PriceListRecord, PriceListRow } from '../../src/records/catalog.ts'
import { foundBy } from '../../src/records/search.ts'
import { need } from '../business/access.ts'
import { linesOf, priceListFor, seesPrices } from '../business/priceLists.ts'
import { body, ok, pageOf, pageQuery, type Routes } from '../http.ts'
import type { Staff } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Finds price lists and shows the lines of a single one. The search filters the stored lists by
 * text and by what the caller may see, and answers with short rows. The detail and the search
 * among lines both load their list through the check here, which asks for the right before the id
 * is looked at, and then take the lines from linesOf.
 */
function priceListSeenBy(world: World, me: Staff, id: unknown) {
  need(me, 'seePriceLists')
  return priceListFor(world, me, id)
}

export const priceListRoutes: Routes = (api, world) => {
  api.post('/pricelist/commonSearch', async c => {
    const { me } = c.var
    need(me, 'seePriceLists')
    const query = await body(c, { priceQueryEnum: String, priceListName: String, ...pageQuery })
    const { priceQueryEnum, priceListName, pageNum = 1, pageSize = 10 } = query
    // Only 'charge' limits the search to the caller's own lists. Any other value, or none, leaves
    // the choice to seesPrices.
    const onlyOwn = priceQueryEnum === 'charge'
    const isFound = foundBy(priceListName)
    // The filter makes a new array, so sorting it, newest first, doesn't disturb the stored order.
    const found = world.priceLists
      .filter(
        priceList =>
          isFound(priceList.name, priceList.customerName, priceList.useFlagStr) &&
          (onlyOwn ? priceList.ownerId === me.id : seesPrices(world, me, priceList)),
      )
      .sort((one, other) => other.createTime - one.createTime)
    const rows = found.map(({ id, name, customerName, useFlagStr, createTime }): PriceListRow => {
      return { id, name, customerName, useFlagStr, createTime }
    })
    return ok(c, pageOf(rows, pageNum, pageSize))
  })

  api.get('/pricelist/getPriceListDetail/:id', c => {
    const priceList = priceListSeenBy(world, c.var.me, c.req.param('id'))
    const record: PriceListRecord = { ...priceList, items: linesOf(world, priceList) }
    return ok(c, record)
  })

  api.post('/pricelist/queryAllPriceDetail', async c => {
    const query = await body(c, { priceListId: Number, productMark: String, ...pageQuery })
    const { priceListId, productMark, pageNum = 1, pageSize = 20 } = query
    const lines = linesOf(world, priceListSeenBy(world, c.var.me, priceListId))
    const isFound = foundBy(productMark)
    // Lines are filtered before the page is cut, so a page is filled with matches only.
    const found = lines.filter(line => isFound(line.productName, line.locations, line.useFlagStr))
    return ok(c, pageOf(found, pageNum, pageSize))
  })
}
