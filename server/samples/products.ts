import type { World } from '../world.ts'
import { materials, sellerOf, useFlag } from './words.ts'

const grades = ['T20', 'M15', 'GF30', 'HI121', 'FR3010', 'K8003', 'EP548', 'LED']

/** Every material in every grade. */
export function addProducts(world: World) {
  grades.forEach((grade, g) => {
    materials.forEach(({ name, short }, m) => {
      const i = g * materials.length + m
      world.products.push({
        id: 4001 + i,
        name,
        mark: `${short} ${grade}`,
        useFlagStr: useFlag(i),
        audited: i % 11 === 5 ? '0' : '1',
        ownerId: sellerOf(world, i).id,
      })
    })
  })
}
