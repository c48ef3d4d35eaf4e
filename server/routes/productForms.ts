// How products are entered and changed.
import { readAlike } from '../../src/records/search.ts'
import { need } from '../business/access.ts'
import { productCategories } from '../business/codes.ts'
import { refuseOutdated } from '../business/decisions.ts'
import { reviewerOf, submit } from '../business/productApprovals.ts'
import { body, find, ok, refuse, refuseForm, type Routes, type Sent } from '../http.ts'
import type { Product, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Creates and edits products and tells whether a mark is free. The fields of the form fall into
 * two groups: some may change at any time, the others only while audited is '2', after which a
 * form that changes them is refused. The functions for both groups check the input and return
 * plain values, so a bad form is refused before a product is stored or altered. An edited product
 * passes its own id to the mark check, so it doesn't clash with itself.
 */
const isTaken = (world: World, mark: string, ownId?: number) =>
  world.products.some(product => readAlike(product.mark, mark) && product.id !== ownId)

const form = {
  id: Number,
  name: String,
  mark: String,
  productPlace: String,
  catagory: Number,
  supplierId: Number,
  colorCode: String,
  desc: String,
  imgUrls: [String],
  unitCode: String,
  dangerousStr: String,
  dangerType: String,
  companyType: String,
  resourceDeptId: Number,
  auditPerson: Number,
  updateTime: Number,
}
type SentProduct = Sent<typeof form>

/** The sent pictures that a product takes: the sender's own uploads, and those that it has already. */
function picturesToKeep(world: World, me: Staff, sent: string[] = [], held: string[] = []) {
  // Being the sender's own is judged by the creator of the stored file. Pictures held already pass
  // without this test, so an admin can save another member's product without losing its pictures.
  const own = world.files.filter(({ creator }) => creator === me.id).map(({ path }) => path)
  // The app sends what follows the host.
  const paths = sent.map(path => path.replace(/^\/web(?=\/)/, ''))
  // A path must match exactly once the prefix is gone: '/web/files/a.png' is compared as
  // '/files/a.png'. Other paths are dropped without a refusal, and the sent order stays.
  return paths.filter(path => own.includes(path) || held.includes(path))
}

/** What a form may change at any time. */
function openFields(world: World, me: Staff, sent: SentProduct, known?: Product) {
  const { name = '', mark = '', productPlace = '' } = sent
  if (!name.trim()) refuseForm('请填写商品名称！')
  if (!mark.trim()) refuseForm('请填写商品牌号！')
  if (isTaken(world, mark, known?.id)) refuseForm('商品牌号已存在')
  const { id: catagory } = find(productCategories, sent.catagory, '请选择商品分类！')
  const { id: supplyId } = find(world.suppliers, sent.supplierId, '请选择供应商！')
  return {
    name: name.trim(),
    mark: mark.trim(),
    productPlace,
    catagory,
    supplyId,
    colorCode: sent.colorCode,
    desc: sent.desc,
    imgUrls: picturesToKeep(world, me, sent.imgUrls, known?.imgUrls),
    updater: me.id,
    updateTime: Date.now(),
  }
}

/** What the approval settles. */
function settledFields(me: Staff, sent: SentProduct, known?: Product) {
  // A form that says nothing about danger counts as '0', and the type of danger is required only
  // with '1'.
  const { unitCode = '', dangerousStr = '0', dangerType = '', companyType = '' } = sent
  if (dangerousStr === '1' && !dangerType) refuseForm('请选择危险品类别！')
  if (!companyType) refuseForm('请选择所属公司！')
  // The department is the admin's choice, else the one the product has, else the caller's. If a
  // member who is no admin sends 7 for a product of department 3, it stays 3.
  const ownDept = known?.resourceDeptId ?? me.deptId
  const resourceDeptId = (me.isAdmin && sent.resourceDeptId) || ownDept
  return { unitCode, dangerousStr, dangerType, companyType, resourceDeptId }
}

/** A form may have been open since before the approval. */
function refuseSettled(known: Product, sent: SentProduct) {
  // The type of danger is compared only if the form says '1'. With anything else a type left over
  // in the form is ignored.
  const { dangerousStr, dangerType } = sent
  const settled = {
    unitCode: sent.unitCode,
    companyType: sent.companyType,
    dangerousStr,
    dangerType: dangerousStr === '1' ? dangerType : undefined,
  }
  // A field that wasn't sent is no change, and neither is an empty one where the product holds
  // nothing, since a missing value is read as ''.
  const isChanged = (Object.keys(settled) as (keyof typeof settled)[]).some(
    field => settled[field] !== undefined && settled[field] !== (known[field] ?? ''),
  )
  if (isChanged) refuse('产品已审批通过，计量单位、危险品类别和所属公司不能再修改')
}

export const productFormRoutes: Routes = (api, world) => {
  api.post('/product/dupliMarkCkeck', async c => {
    const { mark = '' } = await body(c, { mark: String })
    if (isTaken(world, mark)) refuse('商品牌号已存在')
    return ok(c)
  })

  api.on('POST', ['/product/create', '/product/pendingApprove'], async c => {
    const { me } = c.var
    need(me, 'addProduct')
    const sent = await body(c, form)
    // Both paths save in the same way; the ending of the path alone decides whether the product is
    // also submitted.
    const submits = c.req.path.endsWith('pendingApprove')
    const reviewer = submits && reviewerOf(world, me, sent.auditPerson)
    const product: Product = {
      ...openFields(world, me, sent),
      ...settledFields(me, sent),
      id: world.newId(),
      useFlagStr: '停用',
      ownerId: me.id,
      creator: me.id,
      createTime: Date.now(),
      audited: '2',
      approvalInfos: [],
    }
    // The product is built with audited '2' and out of use. Submitting comes before it enters the
    // catalogue, so a failure there leaves no product behind.
    if (reviewer) submit(world, me, product, reviewer)
    world.products.unshift(product)
    return ok(c, product.id, '保存成功')
  })

  api.on('PUT', ['/product/update', '/product/updateAndapprove'], async c => {
    const { me } = c.var
    need(me, 'editProduct')
    const sent = await body(c, form)
    const product = find(world.products, sent.id, '该产品不存在')
    // The right to edit isn't enough: the product must be the caller's own, unless the caller is
    // an admin.
    if (product.ownerId !== me.id && !me.isAdmin) refuse('只能修改自己的产品')
    if (product.audited === '0') refuse('审批中的产品不能修改')
    if (product.audited === '5') refuse('已归档的产品不能修改')
    // States '0' and '5' are already refused, so what gets here is '2', still open, or a product
    // past its approval. Only the open one may be submitted or have its settled fields changed.
    const isOpen = product.audited === '2'
    const submits = c.req.path.endsWith('updateAndapprove')
    if (submits && !isOpen) refuse('该产品已审批')
    if (!isOpen) refuseSettled(product, sent)
    // The stored time must be compared before the changes are applied, since they carry a new
    // updateTime.
    refuseOutdated(sent.updateTime, product.updateTime)
    const reviewer = submits && reviewerOf(world, me, sent.auditPerson, product.ownerId)
    const changes = {
      ...openFields(world, me, sent, product),
      ...(isOpen && settledFields(me, sent, product)),
    }
    Object.assign(product, changes)
    if (reviewer) submit(world, me, product, reviewer)
    return ok(c, null, '保存成功')
  })
}
