// The company: its departments, its staff, and what each of them may do.
import type { DeptNode } from '../../src/records/member.ts'
import { rights, type Right } from '../../src/records/rights.ts'
import type { Staff } from '../kept.ts'
import type { World } from '../world.ts'

/** What only leaders may do. */
const ofLeaders: Right[] = [
  'allocateCustomer',
  'reviewProduct',
  'withdrawProduct',
  'deleteCarModel',
  'reviewWorkReport',
  'seeOrderAnalysis',
  'seePurchaseAndSalesAnalysis',
  'seeSalesVolumeAnalysis',
  'reviewVisitReport',
]
/** What only administrators may do. */
const ofAdmins: Right[] = ['deleteAnyActivity', 'everything']

/**
 * Rights are left out by their key, but what a member holds are the values behind the remaining
 * keys. A right newly added to the table therefore goes to everybody unless it is listed above.
 */
const allRightsBut = (missing: Right[]) =>
  (Object.keys(rights) as Right[])
    .filter(right => !missing.includes(right))
    .map(right => rights[right])
/**
 * One array shared by everyone hired without rights of their own, so changing it in place would
 * change them all.
 */
const salesRights = allRightsBut([...ofLeaders, ...ofAdmins])

const colleagues = [
  ['王伟', 'wang.wei'],
  ['李芳', 'li.fang'],
  ['张磊', 'zhang.lei'],
  ['刘洋', 'liu.yang'],
  ['杨艳', 'yang.yan'],
  ['黄杰', 'huang.jie'],
  ['吴伟', 'wu.wei'],
  ['徐芳', 'xu.fang'],
  ['孙磊', 'sun.lei'],
  ['胡洋', 'hu.yang'],
  ['朱艳', 'zhu.yan'],
  ['高杰', 'gao.jie'],
  ['何伟', 'he.wei'],
  ['郭芳', 'guo.fang'],
  ['马磊', 'ma.lei'],
  ['罗洋', 'luo.yang'],
  ['曹艳', 'cao.yan'],
  ['邓杰', 'deng.jie'],
  ['冯伟', 'feng.wei'],
  ['唐芳', 'tang.fang'],
]
const commerceStaff = [
  ['沈悦', 'shen.yue'],
  ['韩冰', 'han.bing'],
  ['许诺', 'xu.nuo'],
]

/**
 * Fills the three lists of the world in place. The departments come first because hire compares
 * with them, and the order of hiring matters too: other samples pick sellers by their position in
 * the staff.
 */
export function addPeople({ departments, pools, staff }: World) {
  function addDepartment(id: number, name: string, code: string, parent?: DeptNode) {
    // The path is built from the parent's at creation, so parents must be added before their
    // children. For department 11 it is '/1/10/11'.
    const department: DeptNode = { id, name, code, idPath: `${parent?.idPath ?? ''}/${id}` }
    if (parent) parent.children = [...(parent.children ?? []), department]
    departments.push(department)
    return department
  }
  const company = addDepartment(1, '华东材料贸易', 'HQ')
  const car = addDepartment(10, '汽车材料事业部', 'CAR', company)
  const carEast = addDepartment(11, '汽车料华东组', 'CAR-E', car)
  const carSouth = addDepartment(12, '汽车料华南组', 'CAR-S', car)
  const engineering = addDepartment(20, '工程材料事业部', 'ENG', company)
  const engineeringEast = addDepartment(21, '工程料华东组', 'ENG-E', engineering)
  const engineeringNorth = addDepartment(22, '工程料华北组', 'ENG-N', engineering)
  const beijing = addDepartment(221, '北京小组', 'ENG-N-BJ', engineeringNorth)
  const tianjin = addDepartment(222, '天津小组', 'ENG-N-TJ', engineeringNorth)
  const office = addDepartment(30, '综合管理部', 'OFF', company)
  const commerce = addDepartment(31, '商务组', 'OFF-B', office)

  // These ids are written out as plain numbers elsewhere, such as 501 where car customers are
  // selected, so they must change together.
  pools.push(
    { id: 501, poolName: '汽车材料公海', code: 'pd' },
    { id: 502, poolName: '工程材料公海', code: 'proj' },
    { id: 503, poolName: '精品材料公海', code: 'jp' },
  )

  // Derives the usual fields from the department; whatever is in more is spread last and wins over
  // them.
  function hire(
    id: number,
    name: string,
    account: string,
    department: DeptNode,
    more: Partial<Staff> = {},
  ) {
    // This compares the beginning of the path as text: '/1/20/22/221' starts with '/1/20', so
    // Beijing belongs to engineering. The id of a new department must not begin with the digits of
    // a division it is outside of.
    const isWithin = ({ idPath }: DeptNode) => department.idPath.startsWith(idPath)
    // A department outside both divisions is its own centre, and its members get pool 502 unless
    // more says otherwise.
    const centre = [car, engineering].find(isWithin) ?? department
    staff.push({
      id,
      name,
      account,
      deptId: department.id,
      deptName: department.name,
      idPath: department.idPath,
      deptCenterId: centre.id,
      busiFlag: department === commerce,
      secondarySector: centre.code,
      email: `${account}@example.com`,
      mobile: `138${String(id).padStart(8, '0')}`,
      rights: salesRights,
      isAdmin: false,
      deptType: centre === car ? '1' : '2',
      pools: [centre === car ? 501 : 502],
      ...more,
    })
  }

  hire(1001, '陈晓', 'car', carEast, { leaderId: 1003, email: 'chen.xiao@example.com' })
  hire(1002, '林静', 'engineering', engineeringEast, {
    leaderId: 1003,
    email: 'lin.jing@example.com',
  })
  // Both sit above the divisions, so that their dashboards reach all of them.
  hire(1003, '周建国', 'manager', company, {
    email: 'zhou.jianguo@example.com',
    rights: allRightsBut(ofAdmins),
    deptCenterId: car.id,
    secondarySector: car.code,
    deptType: '',
    pools: [502, 501], // the first pool opens the engineering orders and the dashboards
  })
  // The admin has no leader, and so is not picked as a colleague who looks after a partner.
  hire(1004, '赵敏', 'admin', company, {
    email: 'zhao.min@example.com',
    deptCenterId: office.id,
    secondarySector: office.code,
    rights: allRightsBut([]),
    isAdmin: true,
    deptType: '',
    pools: [502, 501, 503],
  })
  colleagues.forEach(([name, account], i) => {
    // Each block of four has one place in the north, and the blocks take turns: i = 3 goes to
    // engineeringNorth, 7 to beijing, 11 to tianjin, and 15 to engineeringNorth again.
    const north = [engineeringNorth, beijing, tianjin][Math.floor(i / 4) % 3]
    const team = [carEast, carSouth, engineeringEast, north][i % 4]
    hire(1101 + i, name, account, team, { leaderId: 1003 })
  })
  commerceStaff.forEach(([name, account], i) => {
    // No leaderId is given here, which keeps these members out of the colleagues of a partner,
    // although they work with all three pools. Reviewing products is otherwise a right of leaders.
    hire(1201 + i, name, account, commerce, {
      rights: [...salesRights, rights.reviewProduct],
      deptType: '',
      pools: [501, 502, 503],
    })
  })
}
