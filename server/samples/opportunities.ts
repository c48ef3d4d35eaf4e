import { amountOf } from '../../src/records/money.ts'
import { codeName } from '../codes.ts'
import { find } from '../http.ts'
import type { Customer, Opportunity, PriceList, Product } from '../kept.ts'
import { stagesOf } from '../stages.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { materials } from './words.ts'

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
const fates: (Partial<Opportunity> & { lines?: number })[] = [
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

const units = ['U01', 'U02'].map(code => ({ code, name: codeName('DATA.UnitEnum', code) }))

/** A product of an opportunity. Of car material only the first is counted; the others are offered beside it. */
function lineOf(
  { id, mark, desc }: Product,
  n: number,
  quantity: number,
  type: number,
  priceList?: PriceList,
) {
  const isForCars = type === 1
  const priced = priceList?.items.find(({ productName }) => productName === mark)
  const costPrice = priced?.costPrice ?? materials[n % materials.length].price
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
    units,
    desc: desc ?? '',
    memo: n ? '' : '首批先送样板',
    saleAmount: isCounted ? amountOf(salePrice, quantity) : 0,
  }
}

/** What only car material has. */
function carFields({ carModels, priceLists }: World, { fullName }: Customer, i: number) {
  const compWeight = 0.85 + (i % 6) * 0.375
  const ownList = priceLists.find(({ customerName }) => customerName === fullName)
  return {
    carId: carModels[i % carModels.length].id,
    machineFactory: String((i % 8) + 1),
    projectType: String((i % 4) + 1),
    component: carParts[i % carParts.length],
    compWeight,
    standard: '企标',
    opponentName: i % 2 ? '' : 'K7026',
    priceId: (ownList ?? priceLists[i % priceLists.length]).id,
  }
}

/** One or two for every customer that business is done with. */
export function addOpportunities(world: World) {
  const { carModels, customers, opportunities, priceLists, products } = world
  const countOf = new Map<number, number>()
  const active = customers.filter(({ pooled, approvalStatus }) => !pooled && approvalStatus === '4')

  function add(customer: Customer, i: number, n: number) {
    const { ownerId, ownerName, deptId } = customer
    const nth = countOf.get(ownerId) ?? 0
    countOf.set(ownerId, nth + 1)

    const isForCars = customer.poolId === 501
    const type = isForCars ? 1 : 2 + (nth % 2)
    const car = carModels[(i + n * 5) % carModels.length]
    const appliance = appliances[(i + n) % appliances.length]
    const createTime = Math.max(customer.createTime, daysAgo(i * 3 + n + 1))
    const { lines = 1, ...fate } = fates[nth % fates.length]
    const stageCode = fate.stageCode!
    const stage = stagesOf(type)[stageCode - 1]
    const id = 40_001 + i * 2 + n
    const fields = isForCars ? carFields(world, customer, i + n * 5) : undefined
    const priceList = priceLists.find(list => list.id === fields?.priceId)
    const tons = fields ? (car.monthlyOutput * fields.compWeight) / 1000 : 2.5 + nth
    opportunities.push({
      id,
      customerId: customer.id,
      ownerId,
      ownerName,
      title: isForCars ? car.name + carParts[(i + n) % carParts.length] : appliance,
      serviceTypeCode: type,
      ...fields,
      deptId,
      closeFlag: 0,
      lockStatus: 0,
      doneSteps: [],
      memo: n ? '' : '客户希望年底前完成切换。',
      ...fate,
      stageCode,
      closeStage: fate.closeFlag ? stage.name : undefined,
      items: products.slice(nth, nth + lines).map((product, at) => ({
        ...lineOf(product, at, tons + at, type, priceList),
        id: id * 100 + at,
        creator: ownerId,
      })),
      creator: ownerId,
      updater: ownerId,
      createTime,
      updateTime: createTime,
      stageUpdTime: createTime,
      endOrderTime: stage.rate === 100 ? createTime : undefined,
    })
  }
  active.forEach((customer, i) => {
    add(customer, i, 0)
    if (i % 2) add(customer, i, 1)
  })

  // Colleagues let the demo accounts edit what they are after, or only look on.
  const demo = [1001, 1002].map(id => find(world.staff, id))
  const others = opportunities.filter(({ ownerId }) => demo.every(({ id }) => id !== ownerId))
  others.forEach(({ id, serviceTypeCode }, i) => {
    const { id: league } = demo[serviceTypeCode === 1 ? 0 : 1]
    const level = i % 3 ? 1 : 2
    if (i % 4 < 3) world.matesOf('Chance', id).push({ league, level, hasDynamicNoteRight: true })
  })
}
