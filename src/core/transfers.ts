// What handing a record to a colleague asks, sends and refreshes.
import type { Check } from './boxes'
import type { WorkmatePickRequest } from './colleagues'
import { noNetwork } from './page'
import { path } from './request'

/**
 * One entry describes a whole transfer as data: texts and requests are functions of the picked
 * record, the rest is fixed. Refresh calls are pairs, not a map, because one window may need
 * several, as SalesOpportunityDetail does for an opportunity.
 */
interface Transfer {
  question: (record: WorkmatePickRequest, colleague: string) => string
  ok: string
  /** What the user may add to his answer. */
  checks?: (record: WorkmatePickRequest) => Check[]
  loading: string
  failed: string
  /**
   * Gets the ids of the ticked boxes, which are those that checks gave out; an entry without
   * checks has no use for them.
   */
  request: (
    record: WorkmatePickRequest,
    colleague: number,
    ticked: string[],
  ) => [method: string, path: string, body?: object]
  /** What a success says; the server's own words unless given. */
  done?: string
  closes?: string
  /** The windows that show the record, and how each takes the change over. */
  refresh?: [window: string, call: string][]
  /** Tells the record's details on a channel. */
  tells?: string
  closeDelay: number
}

/**
 * Builds all texts from the one word, so its transfers show their own success text, not the
 * server's. What more holds is spread last and would win over them, hence its type leaves those
 * fields out.
 */
const transferOf = (
  word: string,
  more: Omit<Transfer, 'question' | 'loading' | 'done' | 'failed'>,
  notes: Transfer['question'] = () => '',
): Transfer => ({
  // The notes follow without a separator, so they bring their own line breaks, as those of the
  // order do.
  question: (record, colleague) =>
    `${word}转移后无法恢复，请确认是否将「${record.fullName}」转移给「${colleague}」${notes(record, colleague)}`,
  loading: `${word}转移中`,
  done: `${word}转移成功！`,
  failed: noNetwork,
  ...more,
})
/**
 * Starts unticked. The requests look for this very id, so both must change together.
 */
const keep = (word: string, { ownerName }: WorkmatePickRequest): Check => ({
  id: 'keep',
  text: `保留【${ownerName}】为${word}团队成员`,
  on: false,
})
/** The records that move with a customer. */
const companions = [
  ['1', '联系人'],
  ['2', '销售机会'],
  ['C', '商品需求'],
  ['a', '客户拜访报告'],
]

/**
 * Shared by two entries, of which one adds a window to close.
 */
const allocation: Transfer = {
  question: ({ fullName }, colleague) => `请确认是否将客户[${fullName}]分配给[${colleague}]`,
  ok: '确认',
  loading: '客户分配中',
  failed: '分配失败，请重试！',
  request: ({ custId }, colleague) => ['PUT', path`custocean/allocation/${colleague}/${custId}`],
  refresh: [
    ['Search', 'reloadData()'],
    ['ClientPoolList', 'reloadData()'],
  ],
  closeDelay: 300,
}

/** What a picked colleague takes over, by the source of the request. */
export const transfers: Record<string, Transfer | undefined> = {
  customer: transferOf('客户', {
    ok: '确认',
    checks: record => [
      keep('客户', record),
      ...companions.map(([id, text]) => ({ id, text, on: true })),
    ],
    // The boxes are split again: ticked as keep, 1 and C, they give resTypeLimts ['1', 'C'] and
    // isMber 1.
    request: ({ custId, ownerId }, destOwnerId, ticked) => [
      'POST',
      'customer/changeowner',
      {
        custId,
        ownerId,
        destOwnerId,
        resTypeLimts: ticked.filter(id => id !== 'keep'),
        isMber: Number(ticked.includes('keep')),
      },
    ],
    refresh: [
      ['Search', 'reloadData()'],
      ['CustomerList', 'reloadData()'],
      ['CustomerDetail', 'initPageData(true)'],
      ['SalesOpportunityDetail', 'getRecord(true)'],
    ],
    closeDelay: 300,
  }),
  opportunity: transferOf('销售机会', {
    ok: '确定',
    checks: record => [keep('销售机会', record)],
    // Here custId carries the opportunity's id, and the flag goes as a text, not as a number like
    // isMber.
    request: ({ custId, ownerId }, targetOwnerId, ticked) => [
      'POST',
      'chance/chanceTransform',
      {
        chanceId: custId,
        ownerId,
        targetOwnerId,
        isPersist: ticked.includes('keep') ? '1' : '0',
      },
    ],
    refresh: [
      ['SalesOpportunity', 'reloadData()'],
      ['SalesOpportunityDetail', 'getData(true)'],
      ['SalesOpportunityDetail', 'getRecord()'],
      ['SalesOpportunityDetail', 'resetHtml()'],
    ],
    closeDelay: 500,
  }),
  order: transferOf(
    '订单',
    {
      ok: '确认',
      // No body and no boxes: what happens to the team is only told in the question's notes.
      request: ({ custId }, colleague) => ['GET', path`order/transfer/${custId}/${colleague}`],
      tells: 'getDetailData',
      closeDelay: 500,
    },
    ({ ownerName }, colleague) =>
      `\n\n默认保留【${ownerName}】为订单团队成员\n默认在订单的客户团队成员添加【${colleague}】`,
  ),
  consumerPoolList: allocation,
  clientPoolDetail: { ...allocation, closes: 'ClientPoolDetail' },
}
