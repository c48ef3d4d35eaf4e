// The catalogue, and the review that a product passes before it is sold.
import type { Context } from 'hono'
import type { ProductRecord, ProductRow } from '../../src/records/product.ts'
import { foundBy } from '../../src/records/search.ts'
import { hasRight, need } from '../business/access.ts'
import { codeName, productCategories } from '../business/codes.ts'
import { refuseUnseen } from '../business/decisions.ts'
import { deptName } from '../business/departments.ts'
import { fileHost } from '../business/files.ts'
import { inform, settle } from '../business/inbox.ts'
import { inUse, priceProduct } from '../business/priceLists.ts'
import { body, find, ok, pageOf, pageQuery, refuse, refuseForm, type Routes } from '../http.ts'
import type { Product, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Shows the catalogue and takes products through their review. The state sits in audited, under
 * the keys of this table: a reviewer moves a product from '0' to '1' or back to '2', and its owner
 * can take it from '0' to '2'. Both ways settle the product's inbox entry, and an approval also
 * puts the product in use and prices it. The searches and the detail change nothing.
 */
const states: Record<string, string> = { 0: '审批中', 1: '审批通过', 2: '待提交', 5: '已归档' }

/**
 * The same values go to every product that has an mdmCode; the others get null in their place.
 */
const accounting = {
  priceMgrTypeStr: '移动平均价',
  assessmentTypeStr: '外购商品',
  taxTypeStr: '全税',
  nsCodeStr: '华东',
  sapPlantNoStr: '上海工厂',
  nMaterialClassStr: '改性塑料',
  materialGroupCodeStr: 'M1001',
  materialTypeStr: '贸易商品',
}

/**
 * Adds names to the stored product for its detail. A member, supplier, category or department that
 * isn't found gives an empty text instead of a refusal, so the detail still opens. The ids of
 * supplier, category and department are turned into numbers before they are compared.
 */
function detailOf(world: World, c: Context, me: Staff, product: Product): ProductRecord {
  const nameOf = (member: number) => world.staff.find(({ id }) => id === member)?.name ?? ''
  const supplier = world.suppliers.find(({ id }) => id === Number(product.supplyId))
  const category = productCategories.find(({ id }) => id === Number(product.catagory))
  const department = world.departments.find(({ id }) => id === Number(product.resourceDeptId))
  // These are the same three conditions that the review route checks, so the flags offer a
  // decision only to the member it would be accepted from. One value serves for approving and
  // refusing.
  const decides =
    product.audited === '0' && product.auditor === me.id && hasRight(me, 'reviewProduct')
  return {
    ...product,
    imgUrls: product.imgUrls.map(path => fileHost(c) + path),
    categoryName: category?.label ?? '',
    unitName: codeName('DATA.UnitEnum', product.unitCode),
    supplyName: supplier?.fullName ?? '',
    dangerTypeStr: codeName('DATA.DangerType', product.dangerType),
    ciqCodeCodeStr: codeName('DATA.CIQCode', product.ciqCodeCode ?? ''),
    resourceDeptName: deptName(world, product.resourceDeptId),
    resourceDeptPath: department?.idPath ?? '',
    ownerName: nameOf(product.ownerId),
    creatorName: nameOf(product.creator),
    updaterName: nameOf(product.updater),
    auditedStr: states[product.audited],
    approveFlag: decides,
    refuseFlag: decides,
    recallFlag: false,
    supplement: product.mdmCode ? accounting : null,
  }
}

export const productRoutes: Routes = (api, world) => {
  api.get('/productcategory/querySecondCategory', c => ok(c, productCategories))
  api.post('/productcategory/queryCategoryByKeyWords', async c => {
    const isFound = foundBy((await body(c, { keyWord: String })).keyWord)
    return ok(
      c,
      productCategories.filter(({ label }) => isFound(label)),
    )
  })

  api.post('/product/query', async c => {
    const { me } = c.var
    need(me, 'seeProducts')
    const query = await body(c, { productQueryEnum: String, productName: String, ...pageQuery })
    const { productQueryEnum, productName, pageNum = 1, pageSize = 20 } = query
    // 'charge' keeps the caller's own products. 'pendingApprove' keeps every product under
    // approval, whoever reviews it. Any other value keeps all of them.
    function isInScope({ ownerId, audited }: Product) {
      if (productQueryEnum === 'charge') return ownerId === me.id
      if (productQueryEnum === 'pendingApprove') return audited === '0'
      return true
    }
    const isFound = foundBy(productName)
    const found = world.products.filter(
      product => isFound(product.mark, product.useFlagStr) && isInScope(product),
    )
    const rows = found.map(({ id, mark, useFlagStr }): ProductRow => ({ id, mark, useFlagStr }))
    return ok(c, pageOf(rows, pageNum, pageSize))
  })

  api.get('/product/getDetail/:id', c => {
    const { me } = c.var
    need(me, 'seeProducts')
    const product = find(world.products, c.req.param('id'), '该产品不存在')
    return ok(c, detailOf(world, c, me, product))
  })

  // The second of the two paths refuses a product.
  api.on('PUT', ['/product/approve', '/product/reCall'], async c => {
    const { me } = c.var
    need(me, 'reviewProduct')
    const sent = await body(c, { id: Number, reviewOpinion: String, updateTime: Number })
    const { id, reviewOpinion = '', updateTime } = sent
    const product = find(world.products, id, '该产品不存在')
    // State, reviewer and the version that the reviewer has seen are checked in this order, all
    // before the product is touched. A second decision on the same product fails here, since the
    // first has moved it out of '0'.
    if (product.audited !== '0') refuse('该产品不在审批中')
    if (product.auditor !== me.id) refuse('该产品由其他人审批')
    refuseUnseen(updateTime, product.updateTime)
    const approves = c.req.path.endsWith('approve')
    const opinion = reviewOpinion.trim()
    // Refusing needs a reason, and spaces alone don't count as one. An approval may go without.
    if (!approves && !opinion) refuseForm('请输入审批意见！')

    const result = approves ? '同意' : '拒绝'
    // A refused product goes back to '2', the state in which the product form lets all its fields
    // be changed and the product be submitted again.
    product.audited = approves ? '1' : '2'
    if (approves) {
      product.useFlagStr = inUse
      priceProduct(world, product)
    }
    // The newest decision stands first. An opinion is joined to the result: refusing with “价格过高”
    // is kept as “拒绝：价格过高”, and an approval without one as “同意”.
    product.approvalInfos.unshift({
      result: opinion ? `${result}：${opinion}` : result,
      auditor: me.name,
      auditTime: Date.now(),
      infoOrigin: '新产品审批',
    })
    settle(world, 'Product', product.id)
    // The message goes to the product's owner, who needn't be the one who created or submitted it.
    inform(world, me, product.ownerId, 'notices', {
      category: '204',
      kind: 'Product',
      id: product.id,
      eventDesc: `${approves ? '审批通过' : '拒绝'}了产品“${product.mark}”`,
    })
    return ok(c, null, approves ? '审批通过' : '已拒绝')
  })

  // In spite of its name, this takes a product back.
  api.get('/product/refuse/:id', c => {
    const { me } = c.var
    need(me, 'withdrawProduct')
    const product = find(world.products, c.req.param('id'), '该产品不存在')
    // Here an admin gets no exception, unlike when editing: only the owner can take the product
    // back.
    if (product.ownerId !== me.id) refuse('只能撤回自己的产品')
    if (product.audited !== '0') refuse('该产品不在审批中')
    // The product is open for changes again, as after a refusal, but no entry is added to
    // approvalInfos and nobody is informed here.
    product.audited = '2'
    settle(world, 'Product', product.id)
    return ok(c, null, '撤回成功')
  })
}
