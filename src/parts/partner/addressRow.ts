import type { StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'
import { partners, type PartnerKind } from '@/records/partner'

type Place = Pick<StoredRecords['AddAddressObj'], 'enpId' | 'resourceType' | 'resourceId'>

/** The form row that opens a partner's addresses. `setAddress` hears of the default one whenever it changes. */
export function useAddressRow<Answer>(
  kind: PartnerKind,
  setAddress: (answer?: Answer | null) => void,
  place: Place = {},
) {
  const { offer, openWin, windowName } = usePage()
  const { address: label } = partners[kind]
  const request = { PageName: windowName, FunName: 'setAddress', title: `${label}选择`, ...place }
  offer({ setAddress })
  return {
    label,
    kind: 'pick' as const,
    pick: () => openWin('Address/AddressList', { AddAddressObj: request }),
  }
}
