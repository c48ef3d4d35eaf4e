import type { ProductRecord } from '../../src/records/catalog.ts'
import { need } from '../access.ts'
import { body, ok, pageOf, type Routes } from '../http.ts'
import { isNamed } from '../search.ts'

export const productRoutes: Routes = (api, world) => {
  api.post('/product/query', async c => {
    const { me } = c.var
    need(me, 'seeProducts')
    const {
      productQueryEnum,
      productName,
      pageNum = 1,
      pageSize = 20,
    } = await body<{
      productQueryEnum: string
      productName: string
      pageNum: number
      pageSize: number
    }>(c)
    function isInScope({ ownerId, audited }: ProductRecord) {
      if (productQueryEnum === 'charge') return ownerId === me.id
      if (productQueryEnum === 'pendingApprove') return audited === '0'
      return true
    }
    const found = world.products.filter(
      product => isNamed(product.mark, productName) && isInScope(product),
    )
    return ok(c, pageOf(found, pageNum, pageSize))
  })
}
