/*
 * Adds one supplier for each pair of town and firm, with owner and approval status following from
 * its position. The common fields come from partnerFields and are partly overridden, then
 * credentials are adjusted and some suppliers get a second member. The staff must be there first.
 */
import type { Supplier } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { addColleague, partnerFields } from './partners.ts'
import { firms, towns } from './words.ts'

const common = {
  resClass: 'R03',
  trade: 'P01',
  supplyChainStatusName: '原料供应商',
  sapSalesPurchaseNoName: '华东采购组织',
  sapAccountGroupName: '国内供应商',
  serverCheckFlagName: '否',
  receiptCheckFlagName: '是',
  intro: '生产改性塑料粒子，自有实验室，可按样配色。',
}

export function addSuppliers(world: World) {
  const sellers = world.staff.filter(member => !member.busiFlag && !member.isAdmin)
  const conditions = new TextEncoder().encode('付款：月结30天。起订量：一吨。')
  const document = world.keepFile('供货条件.txt', 'text/plain; charset=utf-8', conditions)

  const names = towns.flatMap(town => firms.map(firm => ({ town, firm })))
  names.forEach(({ town, firm }, i) => {
    // Three of four belong to the demo accounts, in every state of the approval.
    const round = Math.floor(i / 4)
    // Positions 0 to 2 are the first sellers hired; the fourth of each round takes the next one,
    // so there must be at least three more sellers than rounds. Supplier 9 is in round 2 and gets
    // sellers[1] and status '1'.
    const owner = sellers[i % 4 < 3 ? i % 4 : 3 + round]
    const approvalStatus = '4213443'[round % 7]
    const createTime = daysAgo(i * 6)
    const fullName = `${town}${firm}新材料有限公司`
    const outline = { fullName, approvalStatus, createTime, town, business: '改性塑料', owner }
    const supplier: Supplier = {
      ...partnerFields(world, i, { ...outline, approvalOf: '供应商创建审批' }),
      ...common,
      id: 6001 + i,
      enpId: 86_001 + i,
      name: firm,
      mdmCode: approvalStatus === '4' ? `S${200_300 + i}` : '',
      locked: round % 7 === 4 ? '1' : '0',
      // Whoever works with several pools has suppliers in the last one, too.
      poolId: owner.pools.at(round % 3 === 1 ? -1 : 0)!,
      supType: i % 3 ? '1' : '0',
    }
    if (round % 7 === 5) supplier.credentials = ''
    // Rounds divisible by seven have status '4', so the licence is already there and the document
    // becomes a second id after the comma.
    if (round % 7 === 0) supplier.credentials = `${supplier.credentials},${document.id}`
    world.suppliers.push(supplier)
    // Comes after the pool has been overridden, because the colleague must work with the
    // supplier's final pool.
    if (i % 3 === 0) addColleague(world, 'Supplier', supplier, i)
  })
}
