/*
 * Gives each customer the first few of three fixed needs, under the name of the customer's owner.
 */
import type { World } from '../world.ts'
import { several } from './words.ts'

const needs = [
  ['聚丙烯 PP T20', '低气味，满足车内 VOC 要求', '120'],
  ['ABS 阻燃级', 'UL94 V-0', '45.5'],
  ['PA66 GF30', '耐热 120℃', '30'],
]

export function addDemands({ customers, demands }: World) {
  customers.forEach(({ id: customerId, ownerId, ownerName }, i) => {
    // With three needs at most, the step of 4 keeps ids apart: the third customer starts at
    // 30_009.
    needs.slice(0, several(i)).forEach(([material, qualityStandard, consumption], n) => {
      demands.push({
        id: 30_001 + i * 4 + n,
        customerId,
        ownerId,
        ownerName,
        material,
        qualityStandard,
        consumption,
        inventoryOfDay: n % 2 ? null : `${10 + i}吨`,
      })
    })
  })
}
