// Products, car models, price lists and suppliers.
import type {
  CarModelRecord,
  PriceListRecord,
  ProductRecord,
  SupplierRecord,
} from '../src/records/catalog.ts'
import type { CustomerPool } from '../src/records/member.ts'
import type { Staff } from './people.ts'
import { body, need, ok, pageOf, refuse, type Family } from './server.ts'
import { daysAgo } from './time.ts'

/**
 * Each row holds a name, a short mark and a base price. The order counts: createCatalog lists the
 * products grade by grade in this order, so a product's index modulo the number of rows leads back
 * to its material, and the first four rows are those that get price lists.
 */
const materials = [
  ['聚丙烯 PP', 'PP', 8900],
  ['ABS 树脂', 'ABS', 12400],
  ['PC/ABS 合金', 'PC/ABS', 19800],
  ['聚酰胺 PA66', 'PA66', 23600],
  ['聚甲醛 POM', 'POM', 14200],
  ['聚碳酸酯 PC', 'PC', 17300],
] as const
const grades = ['T20', 'M15', 'GF30', 'HI121', 'FR3010', 'K8003', 'EP548', 'LED']
const makers = ['东江', '华晟', '远航', '江淮', '南岭', '启明']
const cars = ['A3 轿车', 'S5 SUV', 'E7 纯电', 'M8 商务车', 'C2 两厢', 'X9 越野', 'P1 皮卡']
export const towns = ['上海', '宁波', '苏州', '东莞', '青岛', '天津', '成都']
export const firms = ['恒泰', '瑞丰', '金源', '新科', '联创', '盛达']

/** How many contacts, demands or addresses a partner has. */
export const several = (i: number) => [3, 2, 1, 0][(i + (i >> 2)) % 4]
/**
 * Rows 8, 17, 26 and so on are out of use, one in nine.
 */
const used = (i: number) => (i % 9 === 8 ? '停用' : '启用')

export function createCatalog(staff: Staff[], pools: CustomerPool[]) {
  const sellers = staff.filter(member => !member.busiFlag && !member.isAdmin)
  // Deals rows out to the sellers in turn, starting again after the last. At least one seller must
  // remain after the filter: a remainder by zero is NaN, and reading the id of what it finds would
  // throw.
  const owner = (i: number) => sellers[i % sellers.length]

  // Six makers with seven cars each give 42 models. Model 13, for example, is the last car of the
  // second maker: its month is 2026-02, from 13 % 3 = 1 and 13 % 12 + 1 = 2, and its output is
  // 1500 + 5 * 500 = 4000.
  const carModels: CarModelRecord[] = makers
    .flatMap(maker => cars.map(car => `${maker}${car}`))
    .map((name, i) => ({
      id: 3001 + i,
      name,
      massProdTime: `${2025 + (i % 3)}-${String((i % 12) + 1).padStart(2, '0')}`,
      monthlyOutput: 1500 + (i % 8) * 500,
      projectCycle: 3 + (i % 4),
      placeOrigin: towns[i % towns.length],
      creator: owner(i).id,
      creatorName: owner(i).name,
      createTime: daysAgo(i * 5),
      deptName: owner(i).deptName,
    }))

  // The grade is the outer loop, so product 7 is the second material in the second grade, "ABS
  // M15". The prices below rely on this nesting.
  const products: ProductRecord[] = grades
    .flatMap(grade => materials.map(([name, short]) => ({ name, mark: `${short} ${grade}` })))
    .map((product, i) => ({
      id: 4001 + i,
      ...product,
      useFlagStr: used(i),
      audited: i % 11 === 5 ? '0' : '1',
      ownerId: owner(i).id,
    }))

  const priceLists: PriceListRecord[] = firms.flatMap((firm, i) =>
    materials.slice(0, 4).map(([name], j) => {
      // Numbers the lists across all firms: firm 2 with material 3 gives 11, hence id 5012. The
      // factor 4 must equal the length of the slice above, or ids would repeat or leave gaps.
      const n = i * 4 + j
      // A list has a line for each product, not just for the material in its name. The price is
      // that of the material, plus 20 for each list before this one and 150 for each grade before
      // the product's. Product 7 in list 11 costs 12400 + 220 + 150 = 12770.
      return {
        id: 5001 + n,
        name: `${firm}${name}价格表`,
        customerName: `${towns[n % towns.length]}${firm}汽车零部件有限公司`,
        useFlagStr: used(n),
        createTime: daysAgo(n * 9),
        items: products.map(({ mark }, k) => ({
          productName: mark,
          costPrice:
            materials[k % materials.length][2] + n * 20 + Math.floor(k / materials.length) * 150,
          locations: `${towns[k % towns.length]}市`,
          useFlagStr: used(k),
          code: `PL${5001 + n}-${k + 1}`,
          createTime: daysAgo(n * 9),
        })),
      }
    }),
  )

  const suppliers: SupplierRecord[] = towns
    .flatMap(town => firms.map(firm => `${town}${firm}新材料有限公司`))
    .map((fullName, i) => {
      // A supplier lies in the first pool of its owner, whatever others the owner has. That pool
      // must be among the pools passed in, since its name is read without a check.
      const {
        id: ownerId,
        name: ownerName,
        pools: [poolId],
      } = owner(i)
      return {
        id: 6001 + i,
        enpId: 86001 + i,
        fullName,
        ownerId,
        ownerName,
        createTime: daysAgo(i * 6),
        poolId,
        poolName: pools.find(({ id }) => id === poolId)!.poolName,
      }
    })

  return { carModels, products, priceLists, suppliers }
}

interface PageQuery {
  pageNum: number
  pageSize: number
}

export const catalogApi: Family = (api, world) => {
  // Ignores case and outer spaces, so " pa66 " finds "PA66 T20". Without a wanted text everything
  // matches, which lets the routes pass on an absent filter as it is.
  const named = (text: string, wanted = '') =>
    text.toLowerCase().includes(wanted.trim().toLowerCase())

  // Both paths share one handler, so queryAll is cut into pages too, of 20 unless the caller asks
  // for another size.
  for (const path of ['/carmodel/queryPage', '/carmodel/queryAll'] as const) {
    api.post(path, async c => {
      const {
        pageNum = 1,
        pageSize = 20,
        ptype,
        name,
      } = await body<PageQuery & { ptype: number; name: string }>(c)
      // A ptype of 1, as a number or as text, leaves only the models the member has created. An
      // absent one becomes NaN and narrows nothing.
      const found = world.carModels.filter(
        car => named(car.name, name) && (Number(ptype) !== 1 || car.creator === c.var.me.id),
      )
      return ok(c, pageOf(found, pageNum, pageSize))
    })
  }

  api.post('/product/query', async c => {
    need(c, 1210)
    const {
      pageNum = 1,
      pageSize = 20,
      productQueryEnum,
      productName,
    } = await body<PageQuery & { productQueryEnum: string; productName: string }>(c)
    // "charge" leaves the member's own products, "pendingApprove" those not audited yet. With
    // another value or none, just the name decides.
    const found = world.products.filter(
      product =>
        named(product.mark, productName) &&
        (productQueryEnum !== 'charge' || product.ownerId === c.var.me.id) &&
        (productQueryEnum !== 'pendingApprove' || product.audited === '0'),
    )
    return ok(c, pageOf(found, pageNum, pageSize))
  })

  api.post('/pricelist/queryAllPriceDetail', async c => {
    need(c, 1310)
    const {
      pageNum = 1,
      pageSize = 20,
      priceListId,
      productMark,
    } = await body<PageQuery & { priceListId: string; productMark: string }>(c)
    // The id comes as text while the lists have numbers. Without a usable id the comparison is
    // with NaN, which equals nothing, so the caller gets the refusal and not an empty page.
    const list = world.priceLists.find(({ id }) => id === Number(priceListId))
    return list
      ? ok(
          c,
          pageOf(
            list.items.filter(line => named(line.productName, productMark)),
            pageNum,
            pageSize,
          ),
        )
      : refuse(c, '该价格表不存在')
  })

  // A partner's business stays within its pool.
  const suppliersOf = (pools: number[], fullName?: string) =>
    world.suppliers.filter(
      supplier => pools.includes(supplier.poolId) && named(supplier.fullName, fullName),
    )
  api.post('/supplier/list/:page/:size', async c => {
    need(c, 1110)
    const { fullName } = await body<{ fullName: string }>(c)
    return ok(
      c,
      pageOf(suppliersOf(c.var.me.pools, fullName), c.req.param('page'), c.req.param('size')),
    )
  })
  api.post('/supplier/fullname/poolId/:page/:size', async c => {
    need(c, 1110)
    const { fullName, poolId } = await body<{ fullName: string; poolId: string }>(c)
    // Narrows the member's own pools instead of taking the requested one, so a pool the member is
    // not in gives an empty page.
    const pools = c.var.me.pools.filter(id => id === Number(poolId))
    return ok(c, pageOf(suppliersOf(pools, fullName), c.req.param('page'), c.req.param('size')))
  })
}
