// What handing a record to a colleague asks, sends and refreshes.
import type { Check } from '@/core/boxes'
import { noNetwork } from '@/core/page'
import { isOutOfSight, path, type Call } from '@/core/request'
import type { Change } from '@/core/send'
import type { WorkmatePickRequest } from './colleagues'

interface Transfer extends Omit<Change, 'check' | 'question' | 'answers' | 'request' | 'leaves'> {
  question: (record: WorkmatePickRequest, colleague: string) => string
  ok: string
  /** What the user may add to the answer. */
  checks?: (record: WorkmatePickRequest) => Check[]
  request: (record: WorkmatePickRequest, colleague: number, ticked: string[]) => Call
  /** The detail that closes with an owner who doesn't stay in the team: the record may be out of their sight. */
  detail?: string
}

const isFinal = (word: string, { fullName }: WorkmatePickRequest, colleague: string) =>
  `${word}转移后无法恢复，请确认是否将「${fullName}」转移给「${colleague}」`

const keep = (word: string, { ownerName }: WorkmatePickRequest): Check => ({
  id: 'keep',
  text: `保留【${ownerName}】为${word}团队成员`,
  on: false,
})

/** The records that move with a customer, by the letters of their kinds. */
const companions = [
  { id: '1', text: '联系人' },
  { id: '2', text: '销售机会' },
  { id: 'C', text: '商品需求' },
  { id: 'a', text: '客户拜访报告' },
]

const customer: Transfer = {
  question: (record, colleague) => isFinal('客户', record, colleague),
  ok: '确认',
  checks: record => [keep('客户', record), ...companions.map(kind => ({ ...kind, on: true }))],
  request({ custId, ownerId }, destOwnerId, ticked) {
    const resTypeLimts = ticked.filter(id => id !== 'keep')
    const isMber = Number(ticked.includes('keep'))
    return ['POST', 'customer/changeowner', { custId, ownerId, destOwnerId, resTypeLimts, isMber }]
  },
  loading: '客户转移中',
  failed: noNetwork,
  done: '客户转移成功！',
  changes: ['Customer', 'Chance'],
}

const opportunity: Transfer = {
  question: (record, colleague) => isFinal('销售机会', record, colleague),
  ok: '确定',
  checks: record => [keep('销售机会', record)],
  request({ custId: chanceId, ownerId }, targetOwnerId, ticked) {
    const isPersist = ticked.includes('keep') ? '1' : '0'
    return ['POST', 'chance/chanceTransform', { chanceId, ownerId, targetOwnerId, isPersist }]
  },
  loading: '销售机会转移中',
  failed: noNetwork,
  done: '销售机会转移成功！',
  changes: ['Chance'],
  detail: 'SalesOpportunityDetail',
}

const order: Transfer = {
  question: (record, colleague) =>
    `${isFinal('订单', record, colleague)}\n\n` +
    `默认保留【${record.ownerName}】为订单团队成员\n默认在订单的客户团队成员添加【${colleague}】`,
  ok: '确认',
  request: ({ custId }, colleague) => ['GET', path`order/transfer/${custId}/${colleague}`],
  loading: '订单转移中',
  failed: noNetwork,
  done: '订单转移成功！',
  changes: ['Orders', 'CarOrder'],
}

const allocation: Transfer = {
  question: ({ fullName }, colleague) => `请确认是否将客户[${fullName}]分配给[${colleague}]`,
  ok: '确认',
  request: ({ custId }, colleague) => ['PUT', path`custocean/allocation/${colleague}/${custId}`],
  loading: '客户分配中',
  failed: '分配失败，请重试！',
  changes: ['PoolCustomer', 'Customer'],
  isOver: isOutOfSight, // somebody else was faster
}

/** What a picked colleague takes over, by the source of the request. */
export const transfers: Record<string, Transfer | undefined> = {
  customer,
  opportunity,
  order,
  consumerPoolList: allocation,
  clientPoolDetail: { ...allocation, closes: ['ClientPoolDetail'] },
}
