/*
 * Builds the product catalogue by crossing each grade with each material, and gives every product
 * an owner, an auditor and a state of approval that follow from its position. Staff, pools and
 * suppliers must already be in the world. Price lists rely on the order of the products to work
 * out material and grade again.
 */
import type { ProductReview } from '../../src/records/product.ts'
import { codeTables, productCategories } from '../business/codes.ts'
import { find } from '../http.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { keepPicture } from './pictures.ts'
import { materials, sellerOf, towns, useFlag } from './words.ts'

const grades = ['T20', 'M15', 'GF30', 'HI121', 'FR3010', 'K8003', 'EP548', 'LED']
const customsCodes = codeTables.get('DATA.CIQCode')!

/** Approved, refused, in approval, never submitted, closed. */
const states = [
  { audited: '1', result: '同意' },
  { audited: '2', result: '拒绝：物性表与牌号不符，请核对后重新提交' },
  { audited: '0' },
  { audited: '1', result: '同意' },
  { audited: '2' },
  { audited: '5', result: '同意' },
]

/** Every material in every grade. Three of four belong to the demo accounts, in every state. */
export function addProducts(world: World) {
  // One stored picture serves all products that show one.
  const { path } = keepPicture(world, '样板.jpg', 'pellets')
  const [manager, admin] = [1003, 1004].map(id => find(world.staff, id))

  // Materials run fastest, so i % materials.length is the index of the material and the quotient
  // that of the grade.
  const marks = grades.flatMap(grade => materials.map(material => ({ grade, ...material })))
  marks.forEach(({ grade, name, short }, i) => {
    // Four products in a row share a state. For i = 9 the round is 2, which is audited '0' and has
    // no review.
    const round = Math.floor(i / 4)
    const owner = sellerOf(world, i % 4 < 3 ? i % 4 : i)
    // The manager reviews, except for products of their own, which go to the admin.
    const auditor = owner === manager ? admin : manager
    const { audited, result } = states[round % states.length]
    // Creation uses two days more than the review, so i = 5 gives 23 and 21 days and the review
    // comes later.
    const createTime = daysAgo(i * 4 + 3)
    const auditTime = daysAgo(i * 4 + 1)
    const review: ProductReview[] = result
      ? [{ result, auditor: auditor.name, auditTime, infoOrigin: '新产品审批' }]
      : []
    // Only products with one of these states get an mdmCode; the others are also marked as out of
    // use.
    const isKnown = audited === '1' || audited === '5'
    const isDangerous = i % 5 === 2
    world.products.push({
      id: 4001 + i,
      name,
      mark: `${short} ${grade}`,
      materialEnName: short,
      cnName: name.split(' ')[0],
      catagory: productCategories[i % materials.length].id,
      unitCode: 'U01',
      productPlace: towns[i % towns.length],
      supplyId: world.suppliers[i % world.suppliers.length].id,
      dangerousStr: isDangerous ? '1' : '0',
      dangerType: isDangerous ? 'D07' : '',
      ciqCodeCode: customsCodes[i % customsCodes.length].cvCode,
      colorCode: i % 3 ? '' : 'RAL 9005',
      desc: `${grade}牌号，适合注塑成型。`,
      imgUrls: i % 3 === 2 ? [] : [path],
      useFlagStr: isKnown ? useFlag(i) : '停用',
      companyType: find(world.pools, owner.pools[0]).code,
      resourceDeptId: owner.deptId,
      mdmCode: isKnown ? `M${700_100 + i}` : '',
      mdmCodeFlag: i % 6 ? 0 : 1,
      ownerId: owner.id,
      creator: owner.id,
      createTime,
      updater: owner.id,
      updateTime: createTime,
      audited,
      auditor: auditor.id,
      approvalInfos: review,
    })
  })
}
