/*
 * Adds the people to talk to at customers and suppliers. `person` makes what both kinds share, and
 * the loops add the link to the partner. Customers, suppliers and opportunities must exist
 * already, since owners and `chanceIds` are taken from them.
 */
import type { Owned } from '../kept.ts'
import type { World } from '../world.ts'
import { several } from './words.ts'

const names = [
  '李明',
  '王芳',
  '张建军',
  '刘洋',
  '陈静',
  '杨帆',
  '黄丽',
  '周涛',
  '吴倩',
  '徐鹏',
  '孙莉',
  '朱峰',
  '马超',
  '胡敏',
  '郭强',
]
const posts = [
  ['采购部', '采购经理'],
  ['技术部', '材料工程师'],
  ['采购部', '采购专员'],
  ['生产部', '生产主管'],
  ['总经办', '总经理'],
]

export function addContacts({ contacts, customers, opportunities, suppliers }: World) {
  /** What all contacts have; `n` counts those of one partner. */
  function person({ id, ownerId, ownerName }: Owned, n: number) {
    // The length of the list serves as a running number, so each person has to be pushed before
    // the next is made, or ids and mobile numbers would repeat. Odd numbers get a telephone and
    // even ones an email address.
    const i = contacts.length
    const [contactDept, post] = posts[(id + n) % posts.length]
    return {
      id: 20_001 + i,
      name: names[i % names.length],
      contactDept,
      post,
      gender: i % 3,
      tel: i % 2 ? `021-58${700_000 + i * 97}` : '',
      mobile: String(13_910_000_000 + i * 7919),
      email: i % 2 ? '' : `contact${i + 1}@example.com`,
      remark: '',
      ownerId,
      ownerName,
    }
  }

  customers.forEach((customer, i) => {
    const { id: customerId, deptId } = customer
    const chances = opportunities.filter(chance => chance.customerId === customerId)
    // The first customer fills more than a screen.
    const count = i === 0 ? 12 : several(i)
    for (let n = 0; n < count; n++) {
      contacts.push({
        ...person(customer, n),
        resourceType: 'Customer',
        customerId,
        deptId,
        // The first contact takes part in all that is under way.
        chanceIds: n === 0 ? chances.map(({ id }) => id) : [],
      })
    }
  })
  for (const supplier of suppliers) {
    contacts.push({
      ...person(supplier, 0),
      resourceType: 'Supplier',
      supplierId: supplier.id,
      deptId: 10,
      chanceIds: [],
    })
  }
}
