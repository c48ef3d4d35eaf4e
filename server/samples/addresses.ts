/*
 * Gives customers and suppliers their addresses, as many as `several` returns for a partner's
 * place in its list. The first has `def` '1', and further ones are second warehouses with '0'. Ids
 * count on through one shared list, so both kinds of partner must be there first.
 */
import { kinds } from '../../src/records/kinds.ts'
import type { Customer, PartnerKind, Supplier } from '../kept.ts'
import type { World } from '../world.ts'
import { districtOf, several } from './words.ts'

const roads = ['工业园区星湖街', '开发区创业路', '科技园振兴大道', '经济开发区长江路']

export function addAddresses({ addresses, customers, suppliers }: World) {
  function settle(kind: PartnerKind, partners: (Customer | Supplier)[]) {
    partners.forEach(({ id, enpId, fullName }, i) => {
      for (let n = 0; n < several(i); n++) {
        const road = roads[(i + n) % roads.length]
        const number = ((i * 7 + n * 31) % 400) + 1
        addresses.push({
          id: 80_001 + addresses.length,
          enpId,
          resourceType: kinds[kind].code,
          resourceId: id,
          addressCode: districtOf(fullName),
          locations: `${road}${number}号${n ? '二号仓库' : ''}`,
          def: n ? '0' : '1',
        })
      }
    })
  }
  settle('Customer', customers)
  settle('Supplier', suppliers)
}
