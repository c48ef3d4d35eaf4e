// What opportunities and orders choose their products from.
import type { PriceListLine } from '../../src/records/catalog.ts'
import type { OfferedProduct } from '../../src/records/product.ts'
import { need, recordSeenBy, sees } from '../access.ts'
import { codeName, productCategories } from '../codes.ts'
import { body, find, ok, pageOf, pageQuery, refuse, type Routes } from '../http.ts'
import type { PriceList, Product, Staff } from '../kept.ts'
import { isNamed } from '../search.ts'
import type { World } from '../world.ts'
import { seesPrices } from './priceLists.ts'

const units = ['U01', 'U02'].map(code => ({ code, name: codeName('DATA.UnitEnum', code) }))
const inUse = '启用'

function offer(world: World, product: Product, line?: PriceListLine): OfferedProduct {
  const { id, name, mark, unitCode, supplyId, desc, mdmCode, useFlagStr } = product
  return {
    id,
    name,
    mark,
    costPrice: line?.costPrice ?? null,
    unitCode,
    unitName: codeName('DATA.UnitEnum', unitCode),
    units,
    addressCode: line?.addressCode ?? '',
    locations: line?.locations ?? '',
    desc,
    sn: mdmCode ?? '',
    standarUnit: codeName('DATA.UnitEnum', unitCode),
    categoryName: productCategories.find(row => row.id === Number(product.catagory))?.label ?? '',
    supplierId: supplyId,
    supplyName: world.suppliers.find(row => row.id === Number(supplyId))?.fullName ?? '',
    useFlagStr,
  }
}

/** Whoever looks after a customer also sees his prices. */
function mayPriceBy(world: World, me: Staff, priceList: PriceList) {
  const customer = world.customers.find(({ fullName }) => fullName === priceList.customerName)
  return (
    seesPrices(world, me, priceList) || Boolean(customer && sees(world, me, 'Customer', customer))
  )
}

const productQuery = { keyWord: String, ...pageQuery }

export const offeredProductRoutes: Routes = (api, world) => {
  api.post('/pricelist/selectPrice', async c => {
    const { me } = c.var
    const query = await body(c, {
      /** The customer whose prices are asked for; without him, all that the member sees. */
      enpId: Number,
      priceListName: String,
      ...pageQuery,
    })
    const { enpId, priceListName, pageNum = 1, pageSize = 10 } = query
    const customer = enpId ? recordSeenBy(world, me, 'Customer', enpId) : undefined
    const found = world.priceLists.filter(
      priceList =>
        priceList.useFlagStr === inUse &&
        isNamed(priceList.name, priceListName) &&
        (customer
          ? priceList.customerName === customer.fullName
          : seesPrices(world, me, priceList)),
    )
    const rows = found.map(({ id, name, useFlagStr, createTime }) => {
      return { id, name, useFlagStr, createTime }
    })
    return ok(c, pageOf(rows, pageNum, pageSize))
  })

  api.post('/product/selectProducts', async c => {
    const query = await body(c, { priceListId: Number, ...productQuery })
    const { priceListId, keyWord, pageNum = 1, pageSize = 10 } = query
    const priceList = find(world.priceLists, priceListId, '该价格表不存在')
    if (!mayPriceBy(world, c.var.me, priceList)) refuse('您无权查看该价格表')
    const found = priceList.items.flatMap(line => {
      const product = world.products.find(({ mark }) => mark === line.productName)
      const isOffered = product && line.useFlagStr === inUse && isNamed(product.mark, keyWord)
      return isOffered ? [{ product, line }] : []
    })
    const page = pageOf(found, pageNum, pageSize)
    return ok(
      c,
      page.map(({ product, line }) => offer(world, product, line)),
    )
  })

  api.post('/product/selectUsedProducts', async c => {
    need(c.var.me, 'seeProducts')
    const { keyWord, pageNum = 1, pageSize = 10 } = await body(c, productQuery)
    const found = world.products.filter(
      ({ mark, useFlagStr }) => useFlagStr === inUse && isNamed(mark, keyWord),
    )
    // What a product costs is known from the lists that price it.
    const lineFor = ({ mark }: Product) =>
      world.priceLists[0].items.find(({ productName }) => productName === mark)
    const page = pageOf(found, pageNum, pageSize)
    return ok(
      c,
      page.map(product => {
        return { ...offer(world, product, lineFor(product)), addressCode: '', locations: '' }
      }),
    )
  })
}
