import { readFileSync } from 'node:fs'
import type { Owned, OwnedKind } from '../kept.ts'
import type { World } from '../world.ts'

const sample = (name: string) => new Uint8Array(readFileSync(`${import.meta.dirname}/${name}`))

const trial = `试模记录

材料：PP T20，干燥 80℃ 两小时
料筒温度：200 / 210 / 220℃
保压：55 bar，6 秒
结果：表面无缩痕，卡扣处有轻微飞边，模具修整后复试`

/** The documents of opportunities and customers, as their list shows them. */
export function addDocuments(world: World) {
  const documents = [
    { name: '购销合同.pdf', type: 'application/pdf', data: sample('contract.pdf') },
    { name: '产品图纸.png', type: 'image/png', data: sample('drawing.png') },
    {
      name: '报价说明.docx',
      type: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
      data: sample('quotation.docx'),
    },
  ]
  const trialText = new TextEncoder().encode(trial)

  function add(kind: OwnedKind, { id, ownerId }: Owned, from: number) {
    for (const { name, type, data } of documents.slice(from)) {
      world.keepFile(name, type, data, { kind, of: id, creator: ownerId })
    }
  }

  // Every fourth opportunity has none, and the first one fills more than a page.
  const [{ id: of, ownerId: creator }] = world.opportunities
  for (let n = 1; n <= 12; n++) {
    world.keepFile(`第${n}次试模记录.txt`, 'text/plain', trialText, { kind: 'Chance', of, creator })
  }
  world.opportunities.forEach((opportunity, i) => add('Chance', opportunity, i % 4))
  world.customers.slice(0, 8).forEach(customer => add('Customer', customer, 1))

  // Beside their licence, all customers but the first have shown a contract.
  const [{ name, type, data }] = documents
  const contract = world.keepFile(name, type, data)
  for (const customer of world.customers.slice(1)) {
    if (customer.credentials) customer.credentials += `,${contract.id}`
  }
}
