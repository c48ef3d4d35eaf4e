import { find } from '../http.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { firms, sellerOf, towns } from './words.ts'

export function addSuppliers(world: World) {
  const names = towns.flatMap(town => firms.map(firm => `${town}${firm}新材料有限公司`))
  names.forEach((fullName, i) => {
    const owner = sellerOf(world, i)
    const pool = find(world.pools, owner.pools[0])
    world.suppliers.push({
      id: 6001 + i,
      enpId: 86001 + i,
      fullName,
      ownerId: owner.id,
      ownerName: owner.name,
      createTime: daysAgo(i * 6),
      poolId: pool.id,
      poolName: pool.poolName,
    })
  })
}
