// How an order finds its customer or supplier.
import { formatDateTime } from '@/core/format'
import { received } from '@/core/handOff'
import type { PickSource } from '@/parts/form/ChannelPicker.vue'
import type { PartnerRecord } from '@/records/partner'

interface Choice {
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
  key,
  channel,
}: Choice): PickSource<Pick<PartnerRecord, 'id' | 'fullName' | 'createTime'>> => ({
  size: 15,
  request: (page, fullName) => ['POST', `${list}/${page}/15`, { ...query, fullName }],
  title: ({ fullName }) => fullName,
  lines: ({ createTime }) => [formatDateTime(createTime)],
  ids: ({ id }) => ({ [key]: id }),
  channel,
  none: { [key]: '' },
})

/** Those of the order's owner that business may be done with. */
export const ofOwner = () => ({
  ptype: 5,
  enableArray: [1],
  loginUId: received('orderByOwnerId'),
})
