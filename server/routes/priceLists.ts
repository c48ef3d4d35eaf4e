import { need } from '../access.ts'
import { body, find, ok, pageOf, type Routes } from '../http.ts'
import { isNamed } from '../search.ts'

export const priceListRoutes: Routes = (api, world) => {
  api.post('/pricelist/queryAllPriceDetail', async c => {
    need(c.var.me, 'seePriceLists')
    const {
      priceListId,
      productMark,
      pageNum = 1,
      pageSize = 20,
    } = await body<{
      priceListId: string
      productMark: string
      pageNum: number
      pageSize: number
    }>(c)
    const { items } = find(world.priceLists, priceListId, '该价格表不存在')
    const found = items.filter(line => isNamed(line.productName, productMark))
    return ok(c, pageOf(found, pageNum, pageSize))
  })
}
