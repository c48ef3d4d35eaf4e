// How an order finds its customer or supplier.
import { formatDateTime } from '@/core/format'
import { received } from '@/core/handOff'
import type { PickSource } from '@/parts/form/ChannelPicker.vue'
import { partners, type PartnerKind, type PartnerRecord } from '@/records/partner'

type Row = Pick<PartnerRecord, 'id' | 'fullName' | 'createTime' | 'enable'>

interface Choice extends Pick<PickSource<Row>, 'scope' | 'problem'> {
  /** The service that lists them, and what it is asked. */
  list: string
  query: object
  /** The key in which the form finds the id. */
  key: 'AddOrderCustomerID' | 'AddOrderSupplierID'
  channel: string
}

export const partnerSource = ({
  list,
  query,
  scope,
  problem,
  key,
  channel,
}: Choice): PickSource<Row> => ({
  size: 15,
  request: (page, fullName) => ['POST', `${list}/${page}/15`, { ...query, fullName }],
  scope,
  title: ({ fullName }) => fullName,
  lines: row =>
    [`创建日期：${formatDateTime(row.createTime, true)}`, problem?.(row)].filter(
      line => line !== undefined,
    ),
  problem,
  ids: ({ id }) => ({ [key]: id }),
  channel,
  none: { [key]: '' },
})

/** Those of the order's owner. */
export const ofOwner = (kind: PartnerKind) => ({
  list: `${partners[kind].path}/list/fullname/owner`,
  query: { ptype: 5, loginUId: received('orderByOwnerId') },
  scope: `${received('orderByOwnerName')}负责的${partners[kind].word}`,
  /** The server takes no order for them yet. */
  problem: ({ enable }: Row) => (String(enable) === '0' ? '未启用，审批通过后才能下单' : undefined),
})
