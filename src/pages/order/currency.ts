// The currency that an order is in, as its amounts name it.
import { received } from '@/core/handOff'
import type { OrderRecord } from '@/records/order'

type InCurrency = Pick<OrderRecord, 'currencyKey'> & Partial<Pick<OrderRecord, 'currencyValue'>>

export const currencyName = ({ currencyKey, currencyValue }: InCurrency) =>
  received('currencyInfo')[currencyKey] ?? currencyValue ?? ''

/** Engineering orders number the currencies, car orders name them. */
export const isYuan = (currencyKey: string) => ['1', 'RMB'].includes(currencyKey)

/** Tells of an amount which currency it is in. */
export function inCurrency(label: string, order: InCurrency) {
  const name = currencyName(order)
  return name ? `${label}（${name}）` : label
}
