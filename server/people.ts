// The company: its departments, its staff, and what each of them may do.
import type { CustomerPool, DeptNode, MemberRecord } from '../src/records/member.ts'

export interface Staff extends MemberRecord {
  /** The name to sign in with. */
  account: string
  /**
   * Many members share one and the same list, so changing it in place would change the rights of
   * them all.
   */
  rights: number[]
  isAdmin: boolean
  /** "1" car material, "2" engineering material, anything else both. */
  deptType: string
  pools: number[]
  /** The member who leads; sees what his people own. */
  leaderId?: number
}

/**
 * Builds a department and hangs it under its parent, which therefore has to exist first. The path
 * is made from the parent's: the group 11 gets /1/10/11.
 */
const dept = (id: number, name: string, code: string, parent?: DeptNode): DeptNode => {
  const node: DeptNode = { id, name, code, idPath: `${parent?.idPath ?? ''}/${id}` }
  if (parent) (parent.children ??= []).push(node)
  return node
}

export function createPeople() {
  const company = dept(1, '华东材料贸易', 'HQ')
  const car = dept(10, '汽车材料事业部', 'CAR', company)
  const engineering = dept(20, '工程材料事业部', 'ENG', company)
  const office = dept(30, '综合管理部', 'OFF', company)
  const commerce = dept(31, '商务组', 'OFF-B', office)
  const carEast = dept(11, '汽车料华东组', 'CAR-E', car)
  const carSouth = dept(12, '汽车料华南组', 'CAR-S', car)
  const engineeringEast = dept(21, '工程料华东组', 'ENG-E', engineering)
  const engineeringNorth = dept(22, '工程料华北组', 'ENG-N', engineering)
  const groups = [carEast, carSouth, engineeringEast, engineeringNorth]

  const pools: CustomerPool[] = [
    { id: 501, poolName: '汽车材料公海', code: 'pd' },
    { id: 502, poolName: '工程材料公海', code: 'proj' },
    { id: 503, poolName: '精品材料公海', code: 'jp' },
  ]

  const sales = [
    1010, 1011, 1012, 1013, 1014, 1015, 1023, 1025, 1026, 1110, 1111, 1112, 1113, 1115, 1123, 1210,
    1211, 1212, 1218, 1310, 1412, 1510, 1511, 1512, 1513, 1514, 1610, 1611, 1612, 1613, 1614, 1624,
    1628, 1711, 1811, 1910, 1911, 1912, 1913, 2310, 2311, 2312, 2314,
  ]
  // Everything that sales may do, and more; the administrator's rights build on this list in turn.
  const manager = [...sales, 1024, 1223, 1413, 1918, 1923, 2110, 2112, 2114, 2315, 2316]

  const staff: Staff[] = []
  // Derives line, centre and pool from the department. What is given in more comes last and wins,
  // which is how some members get both lines or further pools.
  const hire = (
    id: number,
    name: string,
    account: string,
    node: DeptNode,
    more: Partial<Staff> = {},
  ) => {
    // Compares the beginnings of paths, so /1/10/11 belongs to /1/10. No other department directly
    // under the company may have an id that begins with 10 or 20, or it would be counted in.
    const inCar = node.idPath.startsWith(car.idPath)
    // Outside the two divisions a department is its own centre: the commerce group has 31, not the
    // 30 of the office above it.
    const centre = inCar ? car : node.idPath.startsWith(engineering.idPath) ? engineering : node
    staff.push({
      id,
      name,
      account,
      deptId: node.id,
      deptName: node.name,
      idPath: node.idPath,
      deptCenterId: centre.id,
      busiFlag: node === commerce,
      secondarySector: centre.code,
      email: `${account}@example.com`,
      mobile: `138${String(id).padStart(8, '0')}`,
      rights: sales,
      isAdmin: false,
      deptType: inCar ? '1' : '2',
      pools: [inCar ? 501 : 502],
      ...more,
    })
  }
  hire(1001, '陈晓', 'car', carEast, { leaderId: 1003 })
  hire(1002, '林静', 'engineering', engineeringEast, { leaderId: 1003 })
  hire(1003, '周建国', 'manager', car, { rights: manager, deptType: '', pools: [502, 501] }) // the first pool opens the dashboards
  hire(1004, '赵敏', 'admin', office, {
    rights: [...manager, 9998, 9999],
    isAdmin: true,
    deptType: '',
    pools: [501, 502, 503],
  })

  const families = [
    ['王', 'wang'],
    ['李', 'li'],
    ['张', 'zhang'],
    ['刘', 'liu'],
    ['杨', 'yang'],
    ['黄', 'huang'],
    ['吴', 'wu'],
    ['徐', 'xu'],
    ['孙', 'sun'],
    ['胡', 'hu'],
    ['朱', 'zhu'],
    ['高', 'gao'],
    ['何', 'he'],
    ['郭', 'guo'],
    ['马', 'ma'],
    ['罗', 'luo'],
    ['曹', 'cao'],
    ['邓', 'deng'],
    ['冯', 'feng'],
    ['唐', 'tang'],
  ]
  const givenNames = [
    ['伟', 'wei'],
    ['芳', 'fang'],
    ['磊', 'lei'],
    ['洋', 'yang'],
    ['艳', 'yan'],
    ['杰', 'jie'],
  ]
  // Given names repeat after 6 and groups after 4, so the 20 members spread evenly, 5 to a group.
  // For i = 5 the id is 1106, with the last given name and the second group. Line and pool follow
  // from the group.
  families.forEach(([family, spelt], i) => {
    const [given, givenSpelt] = givenNames[i % givenNames.length]
    hire(1101 + i, family + given, `${spelt}.${givenSpelt}`, groups[i % groups.length], {
      leaderId: 1003,
    })
  })

  // The commerce group works for both lines, so the values that hire would derive from the
  // department are replaced. It is also the only department whose members get busiFlag.
  hire(1201, '沈悦', 'shen.yue', commerce, { deptType: '', pools: [501, 502, 503] })
  hire(1202, '韩冰', 'han.bing', commerce, { deptType: '', pools: [501, 502, 503] })
  hire(1203, '许诺', 'xu.nuo', commerce, { deptType: '', pools: [501, 502, 503] })

  return { company, staff, pools }
}
