// The products of an opportunity on the server.
import { usePage } from '@/core/page'
import type { Call } from '@/core/request'
import { hasRight, isMe, TeamRole, useTeamRole } from '@/core/rights'
import type { ChosenPriceList } from '@/records/catalog'
import {
  isForCars,
  type ChanceItem,
  type ChanceRecord,
  type StoredChanceItem,
} from '@/records/chance'
import { countedLines, joinedTo } from './lineRules'

type Id = number | string

export const pageSize = 10
export const linesOf = (id: Id, pageNum: number): Call => [
  'POST',
  'chance/queryItemByChanceId/',
  { id, pageSize, pageNum, productName: '' },
]
export const deletionOf = (id: Id, lines: StoredChanceItem[]): Call => {
  const chanceitems = lines.map(({ id, quantity, salePrice, productName }) => {
    return { id, quantity, salePrice, productName }
  })
  return ['POST', 'chance/deleteChanceItem', { id, chanceitems }]
}

/** Whoever has added a product may delete it; the others need a role in the team. */
export const mayDelete = (role: TeamRole, { creator }: StoredChanceItem) =>
  role === TeamRole.owner ||
  (role === TeamRole.editor && hasRight('editOpportunity')) ||
  isMe(creator)

const keepsPriceList = '您不能删除原价格表的产品，请沿用原价格表！'

interface Addition {
  chance: ChanceRecord
  lines: ChanceItem[]
  priceList?: ChosenPriceList
  /** Answers what is wrong with the products. */
  check: () => string | undefined
}

/** Adds products to an opportunity. Those that were priced by another list go, or it stays. */
export function useAddLines() {
  const { ask, send } = usePage()
  const findRole = useTeamRole()

  /** All that the opportunity has by now, or nothing when that can't be read. */
  async function readLines(id: Id) {
    const lines: StoredChanceItem[] = []
    for (let page = 1; ; page++) {
      const reply = await ask<StoredChanceItem[] | null>(linesOf(id, page))
      if (!reply) return
      const found = reply.data ?? []
      lines.push(...found)
      if (found.length < pageSize) return lines
    }
  }

  return async ({ chance, lines, priceList, check }: Addition) => {
    const { priceId, priceName } = chance
    const id = String(chance.id) // as every other request for these products names it
    const isCar = isForCars(chance)
    const isOtherList = isCar && Boolean(priceId) && String(priceId) !== String(priceList?.id)
    let outdated: StoredChanceItem[] | undefined = []

    const added = await send({
      async check() {
        const problem = check()
        if (problem || !isOtherList) return problem
        outdated = await readLines(id)
        const role = outdated && (await findRole('Chance', id))
        if (!outdated || role === undefined) return false
        if (!outdated.every(line => mayDelete(role, line))) return keepsPriceList
      },
      request: () => [
        'POST',
        'chance/createChanceItems',
        {
          chanceitems: countedLines(lines, 'new').map(line => joinedTo(id, line)),
          id,
          priceId: isCar ? priceList?.id : priceId,
          priceName: isCar ? priceList?.name : priceName,
        },
      ],
      creates: true,
      loading: '提交中...',
      failed: '创建商机明细失败，请重试！',
      done: '创建成功',
      changes: ['Chance'],
      closes: ['ChooseProduct'],
      leaves: true,
    })
    if (!added || !outdated?.length) return
    await send({
      request: deletionOf(id, outdated),
      loading: '',
      failed: '原价格表的商机明细未能删除，请手动删除',
      done: '',
      changes: ['Chance'],
    })
  }
}
