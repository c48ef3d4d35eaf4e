// What the detail of a product shows.
import { formatDateTime } from '@/core/format'
import type { HeaderCard } from '@/parts/detail/HeaderCards.vue'
import type { DetailRow, DetailSection } from '@/parts/detail/recordDetail'
import type { ProductRecord, ProductReview } from '@/records/product'
import { companyLine } from './companyRow'
import { isDangerous } from './productForm'
import { picturesOf } from './productPictures'
import { isInReview } from './productReview'

/** The number in the master data, and who gave it. */
function numberOf({ mdmCode, mdmCodeFlag }: ProductRecord) {
  // The flag is compared as a number, so 1 and '1' both count. This case wins even without a code:
  // a missing mdmCode then shows as the bare suffix "(人工)".
  if (Number(mdmCodeFlag) === 1) return `${mdmCode ?? ''}(人工)`
  // Without the flag, an empty or missing code gives an empty text, so the suffix never stands
  // alone here.
  return mdmCode ? `${mdmCode}(系统)` : ''
}

/**
 * During a review the last two lines become false instead of text, which leaves the title, the
 * enabled state and the category.
 */
export function productCard(product: ProductRecord): HeaderCard {
  const whole = !isInReview(product)
  return {
    title: product.mark,
    lines: [
      `启用状态:${product.useFlagStr ?? ''}`,
      `商品分类:${product.categoryName ?? ''}`,
      whole && `状态:${product.auditedStr ?? ''}`,
      whole && `产品编码:${numberOf(product)}`,
    ],
  }
}

/**
 * Looked up by dangerousStr. A code other than 1 or 0 finds nothing here, and the row then falls
 * back to the raw code.
 */
const dangers: Record<string, string | undefined> = { 1: '是', 0: '否' }

/**
 * Takes the place of the approvals when a product has none, so the approval section still appears
 * with its labels.
 */
const nobody: ProductReview = { result: '', auditor: '', auditTime: null, infoOrigin: '' }
/**
 * Runs as a map callback, so index is the place in the list. Only index 0 carries the heading: of
 * two approvals the second gets an empty title and reads on under the first.
 */
const reviewSection = (review: ProductReview, index: number): DetailSection => ({
  title: index ? '' : '审批信息',
  rows: [
    ['审批结果：', review.result],
    ['审批人：', review.auditor],
    ['审批时间：', formatDateTime(review.auditTime)],
    ['来源：', review.infoOrigin],
  ],
})

/**
 * Builds the sections in the order they are shown. A row written as "whole && [...]" turns into
 * false during a review but keeps its place in the list. Opening a member is left to the caller
 * through openMember.
 */
export function productDetails(
  product: ProductRecord,
  openMember: (id: number) => void,
): DetailSection[] {
  const whole = !isInReview(product)
  // The supplement may be absent; the empty object lets each read below give undefined instead of
  // throwing.
  const more = product.supplement ?? {}
  // Null, undefined and an empty list all lead to the blank review, so there is at least one to
  // map.
  const reviews = product.approvalInfos?.length ? product.approvalInfos : [nobody]
  // The third part is an action only when there is an id; null or 0 gives false and leaves the
  // plain name. That check is also what makes the id! inside run hold.
  const member = (label: string, name: string, id: number | null): DetailRow => [
    label,
    name,
    Boolean(id) && { run: () => openMember(id!) },
  ]
  return [
    {
      title: '基本信息',
      rows: [
        ['商品名称：', product.name],
        whole && ['英文简称：', product.materialEnName],
        ['商品中文短名称：', product.cnName],
        ['商品牌号：', product.mark],
        ['商品分类：', product.categoryName],
        ['基本计量单位：', product.unitName],
        whole && ['启用状态：', product.useFlagStr],
        ['产品描述：', product.desc],
      ],
    },
    {
      title: '基本属性',
      rows: [
        ['产地：', product.productPlace],
        ['供应商：', product.supplyName],
        ['色号代码：', product.colorCode],
        ['是否危险产品：', dangers[product.dangerousStr] ?? product.dangerousStr],
        isDangerous(product) && ['危险品类别：', product.dangerTypeStr],
      ],
    },
    { title: '产品图片', files: picturesOf(product) },
    ...(whole
      ? [
          {
            title: '财务属性',
            rows: [
              ['海关编码：', product.ciqCodeCodeStr],
              ['价格控制：', more.priceMgrTypeStr],
              ['评估类：', more.assessmentTypeStr],
              ['税类别：', more.taxTypeStr],
            ] satisfies DetailRow[],
          },
        ]
      : []),
    {
      title: '所属信息',
      rows: [
        whole && ['区域代码：', more.nsCodeStr],
        ['所属公司：', companyLine(product.companyType)],
        ['所属部门：', product.resourceDeptName],
        whole && member('产品所有人：', product.ownerName, product.ownerId),
        whole && ['SAP工厂：', more.sapPlantNoStr],
        whole && ['集团分类：', more.nMaterialClassStr],
        whole && ['物料组编码：', more.materialGroupCodeStr],
        whole && ['物料类型：', more.materialTypeStr],
      ],
    },
    {
      title: '系统信息',
      rows: [
        ['创建日期：', formatDateTime(product.createTime)],
        member('创建人：', product.creatorName, product.creator),
        ['最新修改日期：', formatDateTime(product.updateTime)],
        member('最新修改人：', product.updaterName, product.updater),
      ],
    },
    ...reviews.map(reviewSection),
  ]
}
