import type { PriceListLine } from '../../src/records/catalog.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { firms, materials, sellerOf, towns, useFlag } from './words.ts'

/** Four lists for every firm, each with the prices of all products. The last one is still without. */
export function addPriceLists(world: World) {
  const names = firms.flatMap(firm =>
    materials.slice(0, 4).map(({ name }) => ({ firm, list: `${firm}${name}价格表` })),
  )
  names.forEach(({ firm, list }, i) => {
    const id = 5001 + i
    const createTime = daysAgo(i * 9)
    // Three of four belong to the demo accounts.
    const owner = sellerOf(world, i % 4 < 3 ? i % 4 : i)
    const items = world.products.map(({ mark }, n): PriceListLine => {
      const grade = Math.floor(n / materials.length)
      return {
        productName: mark,
        costPrice: materials[n % materials.length].price + i * 20 + grade * 150,
        locations: `${towns[n % towns.length]}市`,
        useFlagStr: useFlag(n),
        code: `PL${id}-${n + 1}`,
        createTime,
      }
    })
    world.priceLists.push({
      id,
      name: list,
      customerName: `${towns[i % towns.length]}${firm}汽车零部件有限公司`,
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
      items: i === names.length - 1 ? [] : items,
    })
  })
}
