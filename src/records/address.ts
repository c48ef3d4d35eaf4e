/** Where a customer takes delivery, or where a supplier hands over. */
export interface DeliveryAddressRecord {
  id: number
  /** The enterprise id of the partner. */
  enpId: number | string
  /** "0" a customer, "J" a supplier, and its id. */
  resourceType?: string
  resourceId?: number | string
  /** The codes of province, city and district, joined with ","; empty when no region was chosen. */
  addressCode: string
  locations: string
  /** "1" is the partner's default address; some senders write the number. */
  def: string | number
  provinceName?: string
  cityName?: string
  countyName?: string
}

/** An address of a partner that is still being created. */
export type AddressDraft = Pick<DeliveryAddressRecord, 'addressCode' | 'def' | 'locations'>

export const isDefault = ({ def }: Pick<DeliveryAddressRecord, 'def'>) => Number(def) === 1

/** An address as orders keep it. */
export const writtenAddress = (address: DeliveryAddressRecord) =>
  [address.provinceName, address.cityName, address.countyName, address.locations].join('')
