/*
 * Pairs each of six makers with each of seven cars and adds the 42 models, with sellers as their
 * creators.
 */
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { sellerOf, towns } from './words.ts'

const makers = ['东江', '华晟', '远航', '江淮', '南岭', '启明']
const cars = ['A3 轿车', 'S5 SUV', 'E7 纯电', 'M8 商务车', 'C2 两厢', 'X9 越野', 'P1 皮卡']

export function addCarModels(world: World) {
  const names = makers.flatMap(maker => cars.map(car => maker + car))
  names.forEach((name, i) => {
    const creator = sellerOf(world, i)
    // Two of three models have been updated. Created `i` * 5 days ago and updated `i` * 3 days
    // ago, none is updated before it was created.
    world.carModels.push({
      id: 3001 + i,
      name,
      massProdTime: `${2025 + (i % 3)}-${String((i % 12) + 1).padStart(2, '0')}`,
      monthlyOutput: 1500 + (i % 8) * 500,
      projectCycle: 3 + (i % 4),
      placeOrigin: towns[i % towns.length],
      creator: creator.id,
      creatorName: creator.name,
      createTime: daysAgo(i * 5),
      updaterName: i % 3 ? creator.name : null,
      updateTime: i % 3 ? daysAgo(i * 3) : null,
      deptName: creator.deptName,
    })
  })
}
