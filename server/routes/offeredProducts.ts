// What opportunities and orders choose their products from.
import type { OfferedProduct } from '../../src/records/product.ts'
import { foundBy } from '../../src/records/search.ts'
import { need, recordSeenBy } from '../business/access.ts'
import { isApproved } from '../business/approvals.ts'
import { codeName, productCategories, unitsFor } from '../business/codes.ts'
import { costIn, inUse, priceListInUse, seesPrices } from '../business/priceLists.ts'
import { body, find, ok, pageOf, pageQuery, refuse, type Routes } from '../http.ts'
import type { PricedProduct, Product } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Joins a product with the line of a price list that prices it. The line is optional: without one
 * the cost is null, which keeps an unknown cost apart from a cost of 0, and the address and
 * locations are empty.
 */
function offer(world: World, product: Product, line?: PricedProduct): OfferedProduct {
  const { id, name, mark, unitCode, supplyId, desc, mdmCode, useFlagStr } = product
  // The name of the unit is needed first, because costIn expresses the cost of the line in the
  // product's own unit.
  const unitName = codeName('DATA.UnitEnum', unitCode)
  return {
    id,
    name,
    mark,
    costPrice: line ? costIn(unitName, line) : null,
    unitCode,
    unitName,
    units: unitsFor(unitCode),
    addressCode: line?.addressCode ?? '',
    locations: line?.locations ?? '',
    desc,
    sn: mdmCode ?? '',
    standarUnit: unitName,
    categoryName: productCategories.find(row => row.id === Number(product.catagory))?.label ?? '',
    supplierId: supplyId,
    supplyName: world.suppliers.find(row => row.id === Number(supplyId))?.fullName ?? '',
    useFlagStr,
  }
}

/**
 * Shared by the two product searches below, so that both read the typed word and the page in the
 * same way.
 */
const productQuery = { keyWord: String, ...pageQuery }

export const offeredProductRoutes: Routes = (api, world) => {
  api.post('/pricelist/selectPrice', async c => {
    const { me } = c.var
    const query = await body(c, {
      /** The customer whose prices are asked for; without one, all that the member sees. */
      enpId: Number,
      priceListName: String,
      ...pageQuery,
    })
    const { enpId, priceListName, pageNum = 1, pageSize = 10 } = query
    const isFound = foundBy(priceListName)
    // An id of 0 counts as none, and the search then covers the lists of all customers. Otherwise
    // the customer has to be one that the member may see.
    const customer = enpId ? recordSeenBy(world, me, 'Customer', enpId) : undefined
    // A price list is tied to its customer by name and not by id: it is found only while
    // customerName equals the customer's fullName exactly.
    const found = world.priceLists.filter(
      priceList =>
        priceList.useFlagStr === inUse &&
        isFound(priceList.name) &&
        seesPrices(world, me, priceList) &&
        (!customer || priceList.customerName === customer.fullName),
    )
    // The approval opens the price list of a customer.
    if (customer && !found.length && !isApproved(customer)) {
      // Refused only when nothing was found and the customer is not approved. For an approved
      // customer, a search without a hit is an ordinary empty page.
      refuse('该客户尚未审批通过，审批通过后才有价格表')
    }
    // Only the head of each list goes out; its items, with their prices, are fetched through
    // selectProducts.
    const rows = found.map(({ id, name, useFlagStr, createTime }) => {
      return { id, name, useFlagStr, createTime }
    })
    return ok(c, pageOf(rows, pageNum, pageSize))
  })

  api.post('/product/selectProducts', async c => {
    const query = await body(c, { priceListId: Number, ...productQuery })
    const { priceListId, keyWord, pageNum = 1, pageSize = 10 } = query
    // The price list is obtained for the asking member, so the lines below come from a list chosen
    // by its id and not from all lists.
    const { items } = priceListInUse(world, c.var.me, priceListId)
    const isFound = foundBy(keyWord)
    // Each line yields one pair or nothing, which filters and joins in one pass and keeps the
    // product beside the line that prices it. Both must be in use: a product withdrawn from sale
    // disappears even if its line still stands.
    const found = items.flatMap(line => {
      const product = find(world.products, line.productId)
      const isOffered = line.useFlagStr === inUse && product.useFlagStr === inUse
      return isOffered && isFound(product.mark, product.name) ? [{ product, line }] : []
    })
    // Pages are cut from the pairs, so the names of suppliers and categories are looked up for one
    // page only.
    const page = pageOf(found, pageNum, pageSize)
    return ok(
      c,
      page.map(({ product, line }) => offer(world, product, line)),
    )
  })

  api.post('/product/selectUsedProducts', async c => {
    const { me } = c.var
    need(me, 'seeProducts')
    const { keyWord, pageNum = 1, pageSize = 10 } = await body(c, productQuery)
    const isFound = foundBy(keyWord)
    // This search starts from the products and not from a price list, so products that no list
    // prices are found as well.
    const found = world.products.filter(
      ({ mark, name, useFlagStr }) => useFlagStr === inUse && isFound(mark, name),
    )
    // What a product costs is known from the lists that price it.
    const lines = world.priceLists
      .filter(priceList => priceList.useFlagStr === inUse && seesPrices(world, me, priceList))
      .flatMap(({ items }) => items)
    // The first match wins. If two visible lists price product 7, its cost comes from the list
    // that stands earlier in world.priceLists. Without any match the line is undefined, and offer
    // answers a cost of null.
    const lineFor = ({ id }: Product) => lines.find(({ productId }) => productId === id)
    const page = pageOf(found, pageNum, pageSize)
    return ok(
      c,
      page.map(product => {
        // No price list has been chosen here, so the address and locations of whichever line came
        // first would mislead. They must stand after the spread to replace what offer has filled
        // in.
        return { ...offer(world, product, lineFor(product)), addressCode: '', locations: '' }
      }),
    )
  })
}
