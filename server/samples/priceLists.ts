import { isApproved } from '../business/approvals.ts'
import { priceCustomer } from '../business/priceLists.ts'
import type { PricedProduct } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { districtOf, firms, materials, sellerOf, towns, useFlag } from './words.ts'

/**
 * Four lists for every firm, each with the prices of all products. The last one is still without: its customer waits
 * for an approval.
 */
export function addPriceLists(world: World) {
  const buyers = world.customers.filter(({ poolId, pooled }) => poolId === 501 && !pooled)
  /** Of three customers, the first has two lists, the second one, and the third none. */
  const buyerOf = (i: number) =>
    buyers[(Math.floor(i / 3) * 3 + (i % 3 === 2 ? 1 : 0)) % buyers.length]

  const sellers = world.staff.filter(
    ({ busiFlag, isAdmin, secondarySector }) => !busiFlag && !isAdmin && secondarySector === 'CAR',
  )

  const names = firms.flatMap(firm =>
    materials.slice(0, 4).map(({ name }) => `${firm}${name}价格表`),
  )
  names.forEach((name, i) => {
    const id = 5001 + i
    const isLast = i === names.length - 1
    const buyer = isLast ? buyers.find(customer => !isApproved(customer))! : buyerOf(i)
    const createTime = daysAgo(i * 9)
    // Only car material is priced by lists: one alone belongs to another department. Three of four are the demo accounts'.
    const owner = i === 1 ? sellerOf(world, 1) : sellers[[0, 0, 1][i % 4] ?? i % sellers.length]
    const items = world.products.map(({ id: productId }, n): PricedProduct => {
      const grade = Math.floor(n / materials.length)
      return {
        productId,
        costPrice: materials[n % materials.length].price + i * 20 + grade * 150,
        addressCode: districtOf(towns[n % towns.length]),
        locations: `${towns[n % towns.length]}市`,
        useFlagStr: useFlag(n),
        code: `PL${id}-${n + 1}`,
        createTime,
      }
    })
    world.priceLists.push({
      id,
      name,
      customerName: buyer.fullName,
      useFlagStr: useFlag(i),
      desc: i % 2 ? '' : '含税含运费，按月调整。',
      ownerId: owner.id,
      deptCenterId: owner.deptCenterId,
      deptName: owner.deptName,
      creatorName: owner.name,
      createTime,
      updater: i % 3 ? owner.id : null,
      updaterName: i % 3 ? owner.name : null,
      updateTime: i % 3 ? daysAgo(i * 2) : null,
      items: isLast ? [] : items,
    })
  })
}

/** Still without prices, and without an opportunity. */
const unpriced = 2155

/** Approved customers who have no list yet get theirs, as after an approval in the app. */
export function addFurtherPriceLists(world: World) {
  for (const customer of world.customers) {
    if (!isApproved(customer) || customer.id === unpriced) continue
    priceCustomer(world, customer, 5001 + world.priceLists.length)
  }
}
