import type { AuditEntry } from '../../src/records/customer.ts'
import type { Customer } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { keepPicture } from './pictures.ts'
import { districtOf, firms, towns } from './words.ts'

const names = [...firms, '华翔', '永固', '嘉禾']
const reasons = ['没有购买需求', '价格超过预算', '已经购买其它产品', '电话不存在']

const common = {
  resClass: 'R01',
  country: 'CN',
  contactDept: '采购部',
  faxNo: '',
  regName: '市场监督管理局',
  coverArea: '华东、华南',
  procurementMode: '年度招标',
  deliveryMode: '送货上门',
  payConditionName: '发票日后30天',
  monetaryCurrencyName: '人民币',
  supplyChainStatusName: '终端客户',
  languageName: '中文',
  sapAccountGroupName: '国内客户',
  tolvarenOwnedFlag: '0',
  tolvarenOwnedFlagName: '否',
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

/** How the approval of a customer has ended. */
function auditsOf(approvalStatus: string, auditerName: string, createTime: number): AuditEntry[] {
  const audit = { auditerName, updateTime: createTime + 3_600_000, bizTypeStr: '客户创建审批' }
  switch (approvalStatus) {
    case '2':
      return [{ ...audit, status: '0', statusStr: '待审批', updateTime: null }]
    case '3':
      return [{ ...audit, status: '2', statusStr: '审批不通过', opinion: '请补充营业执照' }]
    case '4':
      return [{ ...audit, status: '1', statusStr: '审批通过' }]
    default:
      return []
  }
}

export function addCustomers(world: World) {
  const licence = keepPicture(world, '营业执照.jpg', 'licence')
  const sellers = world.staff.filter(({ leaderId }) => leaderId)
  const approver = world.staff.find(({ busiFlag }) => busiFlag)!

  for (let i = 0; i < towns.length * names.length; i++) {
    // Half of the customers belong to the two salespeople of the demo accounts.
    const isOfDemo = i % 4 < 2
    const owner = sellers[isOfDemo ? i % 4 : 2 + (Math.floor(i / 2) % 20)]
    const line = owner.pools[0] === 501 ? carLine : engineeringLine
    const town = towns[i % towns.length]
    const name = names[i % names.length]
    const createTime = daysAgo(i * 5 + 8)

    const pooled = i % 5 === 4
    const approvalStatus = pooled ? '4' : '44134244'[Math.floor(i / 4) % 8]
    const wasSubmitted = approvalStatus !== '1'
    // Only the owner of an active customer can unlock it.
    const isLocked = i % 17 === 16 && approvalStatus === '4' && !pooled

    const customer: Customer = {
      ...common,
      ...line.fields,
      id: 2001 + i,
      enpId: 82_001 + i,
      fullName: `${town}${name}${line.business}有限公司`,
      name,
      mdmCode: approvalStatus === '4' ? `C${100_200 + i}` : '',
      mdmViewSource: i % 3 ? '02' : '01',
      approvalStatus,
      locked: isLocked ? '1' : '0',
      pooled,
      // Some belong to a pool that their owner doesn't work with.
      poolId: i % 21 === 20 ? 503 : owner.pools[0],
      deptId: owner.deptId,
      ownerId: owner.id,
      ownerName: owner.name,
      creatorName: owner.name,
      updaterName: owner.name,
      createTime,
      updateTime: createTime,
      holdTime: createTime,
      developState: String((i % 4) + 1),
      region: String((i % 7) + 1),
      kind: 'ABCD'[i % 4],
      nature: `N0${(i % 6) + 1}`,
      trade: `${line.trades}0${(i % 5) + 1}`,
      payMode: `P0${(i % 7) + 1}`,
      addressCode: districtOf(town).slice(0, 6),
      cityName: `${town}市`,
      locations: `${town}市工业园区兴业路${((i * 13) % 300) + 1}号`,
      tel: `021-58${700_100 + i * 37}`,
      email: `office${i + 1}@example.com`,
      webSite: `www.example.com/${i + 1}`,
      scope: `${line.business}的研发、生产和销售`,
      regTime: new Date(2000 + (i % 20), i % 12, (i % 28) + 1).getTime(),
      regCapital: `${((i % 9) + 1) * 500}万元`,
      coveredArea: `${((i % 8) + 1) * 1500}平方米`,
      employees: String(((i % 10) + 1) * 40),
      licenseNo: `91310000${100_000_000 + i * 7_654_321}X`,
      custType: i % 3 ? '1' : '0',
    }
    if (i % 3) Object.assign(customer, factory(line.goods, 12 + i))
    if (wasSubmitted) {
      customer.approver = approver.id
      customer.approverName = approver.name
      customer.audits = auditsOf(approvalStatus, approver.name, createTime)
      customer.credentials = String(licence.id)
    }
    if (pooled) {
      customer.rejReason = reasons[i % reasons.length]
      customer.rejTotalCount = 1 + (i % 3)
    }
    world.customers.push(customer)
    if (i % 3 === 0 && !pooled) addColleague(world, customer, i)
  }
}

/** Gives a customer a second one who looks after it: an editor, or one who only takes part. */
function addColleague({ matesOf, staff }: World, customer: Customer, i: number) {
  const colleagues = staff.filter(
    ({ id, leaderId, pools }) =>
      leaderId && id !== customer.ownerId && pools.includes(customer.poolId),
  )
  if (!colleagues.length) return
  const isEditor = i % 2 === 0
  const { id } = colleagues[isEditor ? 0 : i % colleagues.length]
  matesOf('Customer', customer.id).push({
    league: id,
    level: isEditor ? 2 : 1,
    hasDynamicNoteRight: true,
  })
}
