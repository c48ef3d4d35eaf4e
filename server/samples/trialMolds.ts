/*
 * Creates applications for trials of moulds from the car opportunities, following a repeating
 * pattern of outcomes. Each application copies names from its opportunity, proposer and customer
 * and takes its material from the first item of the opportunity. Staff, customers and
 * opportunities must be in the world before.
 */
import type { TrialMoldItem } from '../../src/records/chance.ts'
import { amountOf, sumOf } from '../../src/records/money.ts'
import { find } from '../http.ts'
import type { Opportunity, TrialMold } from '../kept.ts'
import type { World } from '../world.ts'

interface State {
  status: string
  refuseReson?: string
}
/**
 * Compared by identity further down to leave the times of trial and decision empty, so a waiting
 * trial must use this very object and not an equal one.
 */
const waits = { status: '待审阅' }
const refused = { status: '已驳回', refuseReson: '请先补充模具图纸，再提交申请。' }
/** What has become of the trials of one opportunity after the other. */
const trials: State[][] = [[{ status: '已审阅' }, refused, waits], [], [waits], []]

function itemsOf({ items }: Opportunity, i: number): TrialMoldItem[] {
  const [first] = items
  // An opportunity without items still gets its trial, only with an empty list.
  if (!first) return []
  const salePrice = Number(first.salePrice)
  // Later trials use more material: 0.125, then 0.175, then 0.225.
  const num = 0.125 + i * 0.05
  return [
    {
      productMark: first.productName,
      locations: first.locations,
      salePrice,
      num,
      productUnitName: first.productUnitName,
      saleAmount: amountOf(salePrice, num),
      wareHouse: '上海一号仓',
      outgoingMode: { desc: '样品出库' },
      itemMemo: '',
    },
  ]
}

/** For every second opportunity of car material, spread evenly between its beginning and today. The demo accounts decide about their colleagues'. */
export function addTrialMolds({ customers, opportunities, staff, trialMolds }: World) {
  const [seller, manager] = [1001, 1003].map(id => find(staff, id))

  function apply(chance: Opportunity, i: number, n: number, state: State): TrialMold {
    const items = itemsOf(chance, n)
    const { status, refuseReson = null } = state
    // A quarter of the opportunity's age. One that is 40 days old has trials from 30, 20 and 10
    // days ago; with at most three trials, none is created in the future.
    const pause = Math.round((Date.now() - chance.createTime) / 4)
    const createTime = chance.createTime + (n + 1) * pause
    // Nobody decides about their own application: those of 1001 go to 1003, and all others to
    // 1001.
    const approver = chance.ownerId === seller.id ? manager : seller
    const proposer = find(staff, chance.ownerId)
    const isFetched = n === 1
    // Three ids are reserved for each opportunity, so a longer list in trials would make ids
    // collide.
    return {
      id: 45_001 + i * 3 + n,
      chanceId: chance.id,
      proposer: proposer.id,
      moldName: `${chance.title}第${n + 1}次试模`,
      status,
      totalAmount: sumOf(items.map(({ saleAmount }) => saleAmount)),
      deptName: proposer.deptName,
      proposerName: proposer.name,
      projectName: chance.title,
      logisticsModeName: isFetched ? '自提' : '送货上门',
      selfPlace: isFetched ? '上海市浦东新区金桥路1号仓' : '工业园区兴业路8号试模车间',
      currencyName: '人民币',
      mouldMaterFlag: n === 2 ? '0' : '1',
      tmTime: state === waits ? null : createTime + pause / 2,
      customerName: find(customers, chance.customerId).fullName,
      materialFee: 1200,
      materCostBearerName: '客户',
      freight: 80,
      freightBearerName: '我司',
      materSupplierName: '上海恒泰新材料有限公司',
      costCompensation: '计入首批订单',
      createTime,
      moldMemo: '',
      items,
      approver: approver.id,
      approverName: approver.name,
      approverTime: state === waits ? null : createTime + 3_600_000,
      refuseReson,
    }
  }

  const forCars = opportunities.filter(({ serviceTypeCode }) => serviceTypeCode === 1)
  forCars.forEach((chance, i) => {
    // Of four opportunities, the first has three trials, the third has one, and the other two have
    // none.
    const states = trials[i % trials.length]
    trialMolds.push(...states.map((state, n) => apply(chance, i, n, state)))
  })
}
