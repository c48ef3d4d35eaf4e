import { isApproved } from '../business/approvals.ts'
import type { Customer, Staff } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { addColleague, partnerFields } from './partners.ts'
import { firms, towns } from './words.ts'

const names = [...firms, '华翔', '永固', '嘉禾']
const newFirms = '宏远 正达 信和 广联 东升 海纳 天成 百盛 佳宇 明辉 康泰'.split(' ')
const reasons = ['没有购买需求', '价格超过预算', '已经购买其它产品', '电话不存在']

const common = {
  resClass: 'R01',
  contactDept: '采购部',
  regName: '市场监督管理局',
  coverArea: '华东、华南',
  supplyChainStatusName: '终端客户',
  sapAccountGroupName: '国内客户',
}
const carLine = {
  business: '汽车零部件',
  trades: 'C',
  goods: '保险杠、饰板',
  fields: {
    nsCode: '1119',
    nsCodeName: '汽车行业',
    intro: '为多家整车厂供应内外饰件，设有自己的注塑和喷涂车间。',
  },
}
const engineeringLine = {
  business: '电器塑胶',
  trades: 'E',
  goods: '外壳、风道',
  fields: {
    nsCode: '1202',
    nsCodeName: '电器行业',
    intro: '以小家电外壳和结构件为主，出口占三成。',
  },
}

/** What only factories have. */
const factory = (goods: string, machines: number) => ({
  category: goods,
  injeMachNum: String(machines),
  extrMachSnum: '4',
  extrMachDnum: '2',
  purpose: '注塑',
  lowPeakSeason: '三季度为淡季',
  salesRate: '内销70%，外销30%',
  downTrend: '平稳',
})

/** The customer with this number, as far as it is like all others of its owner's line. */
function customerOf(
  world: World,
  i: number,
  owner: Staff,
  {
    firm,
    approvalStatus,
    createTime,
  }: { firm: string; approvalStatus: string; createTime: number },
) {
  const { business, trades, goods, fields } = owner.pools[0] === 501 ? carLine : engineeringLine
  const town = towns[i % towns.length]
  const fullName = `${town}${firm}${business}有限公司`
  const outline = { fullName, approvalStatus, createTime, town, business, owner }
  const customer: Customer = {
    ...partnerFields(world, i, { ...outline, approvalOf: '客户创建审批' }),
    ...common,
    ...fields,
    id: 2001 + i,
    enpId: 82_001 + i,
    name: firm,
    mdmCode: approvalStatus === '4' ? `C${100_200 + i}` : '',
    pooled: false,
    holdTime: createTime,
    developState: i % 5 < 2 ? 0 : 1,
    kind: 'ABCD'[i % 4],
    trade: `${trades}0${(i % 5) + 1}`,
    email: `office${i + 1}@example.com`,
    custType: i % 3 ? '1' : '0',
  }
  if (i % 3) Object.assign(customer, factory(goods, 12 + i))
  return customer
}

export function addCustomers(world: World) {
  const sellers = world.staff.filter(({ leaderId }) => leaderId)

  for (let i = 0; i < towns.length * names.length; i++) {
    // Half of the customers belong to the two salespeople of the demo accounts.
    const isOfDemo = i % 4 < 2
    const owner = sellers[isOfDemo ? i % 4 : 2 + (Math.floor(i / 2) % 20)]
    // One of each salesperson's is new, and has ordered already.
    const createTime = daysAgo(i === 17 || i === 28 ? 1 : i * 5 + 8)
    const pooled = i % 5 === 4
    const approvalStatus = pooled ? '4' : '44134244'[Math.floor(i / 4) % 8]
    const firm = names[i % names.length]
    const customer = customerOf(world, i, owner, { firm, approvalStatus, createTime })

    // Only the owner of an active customer can unlock it.
    if (i % 17 === 16 && approvalStatus === '4' && !pooled) customer.locked = '1'
    // Some belong to a pool that their owner doesn't work with.
    if (i % 21 === 20) customer.poolId = 503
    if (pooled) {
      customer.pooled = true
      customer.rejReason = reasons[i % reasons.length]
      customer.rejTotalCount = 1 + (i % 3)
    }
    world.customers.push(customer)
    if (i % 3 === 0 && !pooled) addColleague(world, 'Customer', customer, i)
  }
}

/** An order can be written for every colleague: each has a few customers, though nothing may have been sold to them yet. */
export function addNewCustomers(world: World) {
  const { customers, staff } = world
  const isActive = (customer: Customer) => isApproved(customer) && !customer.pooled
  const countOf = ({ id }: Staff) =>
    customers.filter(customer => customer.ownerId === id && isActive(customer)).length

  for (const owner of staff.filter(member => !member.busiFlag && countOf(member) < 3)) {
    for (let n = 1; n <= 3; n++) {
      const i = customers.length
      const firm = newFirms[i % newFirms.length]
      // One was won today, by some a factory, by others a trader.
      const createTime = daysAgo((n + Math.floor(i / 3)) % 3)
      const outline = { firm, approvalStatus: '4', createTime }
      customers.push(customerOf(world, i, owner, outline))
    }
  }
}
