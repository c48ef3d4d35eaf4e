// The products of an opportunity on the server.
import { usePage } from '@/core/page'
import { path, type Call } from '@/core/request'
import { hasRight, isMe, TeamRole, useTeamRole } from '@/core/rights'
import type { ChosenPriceList } from '@/records/catalog'
import {
  isForCars,
  type ChanceItem,
  type ChanceRecord,
  type StoredChanceItem,
} from '@/records/chance'
import { whyClosed } from '../opportunityRights'
import { countedLines, joinedTo, type LineUse } from './lineRules'
import { replacesProducts } from './newLines'

type Id = number | string

export const pageSize = 10
export const linesOf = (id: Id, pageNum: number, size = pageSize): Call => [
  'POST',
  'chance/queryItemByChanceId/',
  { id, pageSize: size, pageNum, productName: '' },
]
export const allLinesOf = (id: Id) => linesOf(id, 1, 1000)
export const chanceOf = (id: Id): Call => ['POST', path`chance/getChanceDetail/${id}`]
export const deletionOf = (id: Id, lines: StoredChanceItem[]): Call => {
  const chanceitems = lines.map(({ id, quantity, salePrice, productName }) => {
    return { id, quantity, salePrice, productName }
  })
  return ['POST', 'chance/deleteChanceItem', { id, chanceitems }]
}

/** Reads an opportunity whose products are to change. Answers nothing once the user has been told why they can't. */
export function useOpenChance() {
  const { ask, noticeMsg } = usePage()
  return async (id: Id) => {
    const reply = await ask<ChanceRecord>(chanceOf(id))
    const reason = reply && whyClosed(reply.data)
    if (!reason) return reply?.data
    noticeMsg.ShowPromptMsg(reason)
  }
}

/** Whoever has added a product may change and delete it; the others need a role in the team. */
export const mayChangeLine = (role: TeamRole, { creator }: StoredChanceItem) =>
  role === TeamRole.owner ||
  (role === TeamRole.editor && hasRight('editOpportunity')) ||
  isMe(creator)

/** An opportunity has one price list: another one takes its place, with all products. */
const isOtherList = (chance: ChanceRecord, priceList?: ChosenPriceList) =>
  isForCars(chance) && Boolean(chance.priceId) && String(chance.priceId) !== String(priceList?.id)

/** How more products are priced: once car material is sold, the others only stand beside it. */
export const addedUse = (chance: ChanceRecord, priceList?: ChosenPriceList): LineUse =>
  Number(chance.purchaseAmount) && !isOtherList(chance, priceList) ? 'added' : 'new'

const keepsPriceList = '您不能删除原价格表的产品，请沿用原价格表！'

interface Addition {
  chance: ChanceRecord
  lines: ChanceItem[]
  priceList?: ChosenPriceList
  /** Answers what is wrong with the products. */
  check: () => string | undefined
}

/** What opportunities had before products were added: once an answer is lost, the new ones may be there, too. */
const linesBefore = new WeakMap<ChanceRecord, StoredChanceItem[]>()

/** Adds products to an opportunity. Those that were priced by another list go, or it stays. */
export function useAddLines() {
  const { ask, send } = usePage()
  const findRole = useTeamRole()

  /** All that the opportunity has by now, or nothing when that can't be read. */
  async function readLines(id: Id) {
    const reply = await ask<StoredChanceItem[] | null>(allLinesOf(id))
    return reply && (reply.data ?? [])
  }

  /** A colleague may have taken another price list since the products were chosen: theirs counts. */
  async function priceListProblem(chance: ChanceRecord, priceList?: ChosenPriceList) {
    if (!isForCars(chance)) return
    const reply = await ask<ChanceRecord>(chanceOf(chance.id))
    if (!reply) return false
    const isKnown = [chance.priceId, priceList?.id].map(String).includes(String(reply.data.priceId))
    return isKnown ? undefined : '价格表已被他人更换，请返回重新选择产品'
  }

  return async ({ chance, lines, priceList, check }: Addition) => {
    const { priceId, priceName } = chance
    const id = String(chance.id) // as every other request for these products names it
    const isCar = isForCars(chance)
    let outdated: StoredChanceItem[] | undefined = []

    const added = await send({
      async check() {
        const problem = check() ?? (await priceListProblem(chance, priceList))
        if (problem !== undefined || !isOtherList(chance, priceList)) return problem
        outdated = linesBefore.get(chance) ?? (await readLines(id))
        if (!outdated) return false
        linesBefore.set(chance, outdated)
        const role = await findRole('Chance', id)
        if (role === undefined) return false
        if (!outdated.every(line => mayChangeLine(role, line))) return keepsPriceList
      },
      question: () => (outdated?.length ? replacesProducts(outdated.length) : undefined),
      request: () => [
        'POST',
        'chance/createChanceItems',
        {
          chanceitems: countedLines(lines, addedUse(chance, priceList)).map(line =>
            joinedTo(id, line),
          ),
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
