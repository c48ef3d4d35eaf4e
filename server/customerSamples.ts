// The customers of the demo, and who looks after them together.
import type { CustomerPool } from '../src/records/member.ts'
import { regionOf } from './addresses.ts'
import type { createAttachments } from './attachments.ts'
import { firms, towns } from './catalog.ts'
import type { Customer } from './customers.ts'
import type { Staff } from './people.ts'
import type { createTeams } from './team.ts'
import { daysAgo } from './time.ts'

/**
 * Nine names against seven towns: the two counts share no factor, so the 63 customers run through
 * every pair of town and name once. With a count such as fourteen, full names would repeat.
 */
const names = [...firms, '华翔', '永固', '嘉禾']
const reasons = ['没有购买需求', '价格超过预算', '已经购买其它产品', '电话不存在']

const same = {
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
/**
 * What sets the two lines of business apart. The letter in trades begins a code of DATA.Business,
 * so "C" with 2 becomes "C02".
 */
const lines = {
  car: {
    what: '汽车零部件',
    trades: 'C',
    nsCode: '1119',
    nsCodeName: '汽车行业',
    category: '保险杠、饰板',
    intro: '为多家整车厂供应内外饰件，设有自己的注塑和喷涂车间。',
  },
  engineering: {
    what: '电器塑胶',
    trades: 'E',
    nsCode: '1202',
    nsCodeName: '电器行业',
    category: '外壳、风道',
    intro: '以小家电外壳和结构件为主，出口占三成。',
  },
}
/**
 * Given only to customers of custType "1", along with category and the number of machines.
 */
const factory = {
  purpose: '注塑',
  lowPeakSeason: '三季度为淡季',
  salesRate: '内销70%，外销30%',
  downTrend: '平稳',
  extrMachSnum: '4',
  extrMachDnum: '2',
}

export function createCustomers(
  staff: Staff[],
  pools: CustomerPool[],
  { samples }: ReturnType<typeof createAttachments>,
) {
  // The order of the staff matters: of every four customers, the first two go to sellers 0 and 1,
  // and the next two share one from the rest. Customers 6 and 7 both get 2 + 3 = 5. The index
  // reaches 21, so at least 22 sellers are needed.
  const sellers = staff.filter(({ leaderId }) => leaderId)
  // At least one member must have busiFlag, or taking the name apart throws at the start.
  const { id: approver, name: approverName } = staff.find(({ busiFlag }) => busiFlag)!

  const customers = Array.from({ length: towns.length * names.length }, (_, i): Customer => {
    // Half of them belong to the two salespeople of the demo accounts.
    const {
      id: ownerId,
      name: ownerName,
      deptId,
      pools: [poolId],
    } = sellers[i % 4 < 2 ? i % 4 : 2 + (Math.floor(i / 2) % 20)]
    // The three fields taken out are placed one by one below, category just for some customers.
    // What remains in line is spread into each.
    const { what, trades, category, ...line } = lines[poolId === 501 ? 'car' : 'engineering']
    const [town, name] = [towns[i % towns.length], names[i % names.length]]
    const time = daysAgo(i * 5 + 8)
    // The status changes after every four customers, and so does not move in step with the owners,
    // who repeat within four: both first sellers meet each status. Customers 8 to 11 have "1", 12
    // to 15 have "3", and after 32 it starts again.
    const approvalStatus = '44134244'[Math.floor(i / 4) % 8]
    const audit = {
      auditerName: approverName,
      updateTime: time + 3_600_000,
      bizTypeStr: '客户创建审批',
    }
    // Only "4" and "3" have a past decision. For the other statuses the lookup gives undefined.
    const audits = {
      4: [{ ...audit, status: '1', statusStr: '审批通过' }],
      3: [{ ...audit, status: '2', statusStr: '审批不通过', opinion: '请补充营业执照' }],
    }[approvalStatus]
    // The order of the spreads counts. Customer 9 first gets status "1", but is pooled, as 9 % 5 =
    // 4, and the later spread replaces it with "4". Where a condition is false, spreading adds
    // nothing. Customers 20, 41 and 62 go to the third pool whatever their owner's is, so three
    // pools are needed.
    return {
      ...same,
      ...line,
      id: 2001 + i,
      enpId: 82_001 + i,
      fullName: `${town}${name}${what}有限公司`,
      name,
      mdmCode: approvalStatus === '4' ? `C${100_200 + i}` : '',
      mdmViewSource: i % 3 ? '02' : '01',
      approvalStatus,
      audits,
      ...(approvalStatus === '1'
        ? {}
        : { approver, approverName, credentials: String(samples.licence.id) }),
      locked: i % 11 === 8 ? '1' : '0',
      pooled: i % 5 === 4,
      ...(i % 5 === 4 && {
        approvalStatus: '4',
        rejReason: reasons[i % reasons.length],
        rejTotalCount: 1 + (i % 3),
      }),
      poolId: i % 21 === 20 ? pools[2].id : poolId,
      deptId,
      ownerId,
      ownerName,
      creatorName: ownerName,
      updaterName: ownerName,
      createTime: time,
      updateTime: time,
      holdTime: time,
      developState: String((i % 4) + 1),
      region: String((i % 7) + 1),
      kind: 'ABCD'[i % 4],
      nature: `N0${(i % 6) + 1}`,
      trade: `${trades}0${(i % 5) + 1}`,
      payMode: `P0${(i % 7) + 1}`,
      addressCode: regionOf(town).slice(0, 6),
      cityName: `${town}市`,
      locations: `${town}市工业园区兴业路${((i * 13) % 300) + 1}号`,
      tel: `021-58${700_100 + i * 37}`,
      email: `office${i + 1}@example.com`,
      webSite: `www.example.com/${i + 1}`,
      scope: `${what}的研发、生产和销售`,
      regTime: new Date(2000 + (i % 20), i % 12, (i % 28) + 1).getTime(),
      regCapital: `${((i % 9) + 1) * 500}万元`,
      coveredArea: `${((i % 8) + 1) * 1500}平方米`,
      employees: String(((i % 10) + 1) * 40),
      licenseNo: `91310000${100_000_000 + i * 7_654_321}X`,
      ...(i % 3
        ? { custType: '1', ...factory, category, injeMachNum: String(12 + i) }
        : { custType: '0' }),
    }
  })
  return { customers }
}

/** Every third customer is looked after by two. */
export function seedTeams(
  customers: Customer[],
  staff: Staff[],
  { matesOf }: ReturnType<typeof createTeams>,
) {
  customers.forEach(({ id, ownerId, poolId, pooled }, i) => {
    // A helper has a leader, isn't the owner and shares the customer's pool, as a partner's
    // business stays within it.
    const colleagues = staff.filter(
      member => member.leaderId && member.id !== ownerId && member.pools.includes(poolId),
    )
    // Pooled customers get no team, and neither do those whose index isn't a multiple of three.
    // Without colleagues there is nobody to pick, and the remainder below would be NaN.
    if (pooled || i % 3 || !colleagues.length) return
    // Even customers take the first colleague, odd ones go round: customer 9 with four colleagues
    // takes number 1.
    const { id: league } = colleagues[i % 2 ? i % colleagues.length : 0]
    // The push relies on matesOf returning the kept list itself, since nothing is stored back.
    matesOf('Customer', id).push({ league, level: i % 2 ? 1 : 2, hasDynamicNoteRight: true })
  })
}
