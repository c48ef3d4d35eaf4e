import { amountOf } from '../../src/records/money.ts'
import { neededTons } from '../../src/records/need.ts'
import { unitsFor } from '../business/codes.ts'
import { stageOf } from '../business/stages.ts'
import { join } from '../business/teams.ts'
import type { Customer, Opportunity, PriceList, Product } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { priceOf } from './words.ts'

const carParts = ['保险杠', '仪表板', '门内饰板', '中控台', '进气歧管', '灯壳']
const appliances = [
  '空调面板',
  '插座外壳',
  '电动工具手柄',
  '打印机外壳',
  '净水器滤瓶',
  '吸尘器风道',
]

const lost = { closeFlag: 1, closeReson: '1', closeDesc: '对手报价低5%，客户选择了进口牌号。' }
/** What has become of the opportunities of one salesperson, each after the other. */
const fates: (Partial<Opportunity> & { stageCode: number; lines?: number })[] = [
  { stageCode: 2, doneSteps: [1] },
  { stageCode: 3, doneSteps: [1, 2], lines: 3 },
  { stageCode: 1 },
  { stageCode: 3, lockStatus: 1 },
  { stageCode: 4, ...lost },
  { stageCode: 1, lines: 0 },
  { stageCode: 5, doneSteps: [1, 2], lines: 2 }, // won, but for special material
  { stageCode: 2, delFlag: '1', delFlagName: '该销售机会已被删除' },
  { stageCode: 4, doneSteps: [1], lines: 12 },
  { stageCode: 5, doneSteps: [1] },
  { stageCode: 2, doneSteps: [1, 2], lines: 2 },
]

/** A product of an opportunity. Of car material only the first is counted; the others are offered beside it. */
function lineOf(
  product: Product,
  n: number,
  quantity: number,
  type: number,
  priceList?: PriceList,
) {
  const { id, mark, desc } = product
  const isForCars = type === 1
  const priced = priceList?.items.find(({ productId }) => productId === id)
  const costPrice = priced?.costPrice ?? priceOf(product)
  const salePrice = costPrice + 250.5 + n * 12.125
  const isCounted = !isForCars || n === 0
  return {
    type,
    productId: id,
    productName: mark,
    addressCode: priced?.addressCode ?? '',
    locations: priced?.locations ?? '',
    costPrice,
    salePrice: isCounted ? salePrice : costPrice,
    quantity: isCounted ? quantity : 0,
    productUnitCode: 'U01',
    productUnitName: '公吨',
    units: unitsFor('U01'),
    desc: desc ?? '',
    memo: n ? '' : '首批先送样板',
    saleAmount: isCounted ? amountOf(salePrice, quantity) : 0,
  }
}

/** What an opportunity is for: an appliance, or a part of a car with all that is known of it. */
function subjectOf({ carModels, priceLists }: World, customer: Customer, i: number, nth: number) {
  if (customer.poolId !== 501) {
    return {
      serviceTypeCode: 2 + (nth % 2),
      title: appliances[i % appliances.length],
      tons: 2.5 + nth,
    }
  }
  const car = carModels[i % carModels.length]
  const component = carParts[i % carParts.length]
  const compWeight = 0.85 + (i % 6) * 0.375
  const ownList = priceLists.find(({ customerName }) => customerName === customer.fullName)
  return {
    serviceTypeCode: 1,
    title: car.name + component,
    tons: neededTons({ compWeight, monthlyOutput: car.monthlyOutput }),
    priceList: ownList,
    fields: {
      carId: car.id,
      machineFactory: String((i % 8) + 1),
      projectType: String((i % 4) + 1),
      component,
      compWeight,
      standard: '企标',
      opponentName: i % 2 ? '' : 'K7026',
    },
  }
}

/** The opportunity with this number: one of a customer, and its salesperson's nth. */
function opportunityOf(world: World, customer: Customer, i: number, nth: number): Opportunity {
  const { ownerId, ownerName, deptId } = customer
  const subject = subjectOf(world, customer, i, nth)
  const { serviceTypeCode, title, tons, priceList, fields } = subject
  const { lines = 1, stageCode, ...fate } = fates[nth % fates.length]
  const createTime = Math.max(customer.createTime, daysAgo(Math.round(i * 1.5) + 1))
  const id = 40_001 + i
  const chance: Opportunity = {
    id,
    customerId: customer.id,
    ownerId,
    ownerName,
    title,
    serviceTypeCode,
    ...fields,
    priceId: priceList?.id,
    deptId,
    closeFlag: 0,
    lockStatus: 0,
    memo: i % 2 ? '' : '客户希望年底前完成切换。',
    stageCode,
    doneSteps: [],
    ...fate,
    items: world.products.slice(nth, nth + lines).map((product, n) => ({
      ...lineOf(product, n, tons + n, serviceTypeCode, priceList),
      id: id * 100 + n,
      creator: ownerId,
    })),
    creator: ownerId,
    updater: ownerId,
    createTime,
    updateTime: createTime,
    stageUpdTime: createTime,
  }
  if (chance.closeFlag) chance.closeStage = stageOf(chance).name
  return chance
}

/** Whatever has come further was moved once, half of the time ago: every third one by a colleague who may edit it. */
function moveOn(world: World, chance: Opportunity, i: number) {
  if (chance.stageCode === 1) return
  const { ownerId, deptId, createTime } = chance
  const colleague = world.staff.find(one => one.deptId === deptId && one.id !== ownerId)
  if (i % 3 === 1 && colleague) {
    join(world, 'Chance', chance, colleague.id, 2)
    chance.updater = colleague.id
  }
  const time = Math.round((createTime + Date.now()) / 2)
  Object.assign(chance, { stageUpdTime: time, updateTime: time })
  if (stageOf(chance).rate === 100) chance.endOrderTime = time
}

/** Colleagues let the demo accounts edit what they are after, or only look on. */
function shareWithDemo({ matesOf, opportunities }: World) {
  const others = opportunities.filter(({ ownerId }) => ownerId !== 1001 && ownerId !== 1002)
  others.forEach(({ id, serviceTypeCode }, i) => {
    const league = serviceTypeCode === 1 ? 1001 : 1002
    const level = i % 3 ? 1 : 2
    if (i % 4 < 3) matesOf('Chance', id).push({ league, level, hasDynamicNoteRight: true })
  })
}

/** One or two for every customer that business is done with. */
export function addOpportunities(world: World) {
  const { customers, opportunities } = world
  const active = customers.filter(({ pooled, approvalStatus }) => !pooled && approvalStatus === '4')
  active.forEach((customer, i) => {
    for (let n = 0; n <= i % 2; n++) {
      const nth = opportunities.filter(({ ownerId }) => ownerId === customer.ownerId).length
      opportunities.push(opportunityOf(world, customer, i * 2 + n, nth))
    }
  })
  shareWithDemo(world)
  opportunities.forEach((chance, i) => moveOn(world, chance, i))
}
