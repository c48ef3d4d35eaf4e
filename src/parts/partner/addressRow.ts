import type { StoredRecords } from '@/core/handOff'
import { usePage } from '@/core/page'
import { partners, type PartnerKind } from '@/records/partner'

type Place = Partial<StoredRecords['AddAddressObj']>

/**
 * The form row that opens a partner's addresses. `setAddress` hears of the default one whenever it changes. A partner that
 * is still being created has only its drafts.
 */
export function useAddressRow<Answer>(
  kind: PartnerKind,
  setAddress: (answer?: Answer | null) => void,
  place: () => Place = () => ({}),
  drafts?: () => StoredRecords['AddressArr'] | undefined,
) {
  const { offer, openWin, windowName } = usePage()
  const { address: label } = partners[kind]
  const request = { PageName: windowName, FunName: 'setAddress', title: `${label}选择` }
  offer({ setAddress })
  return {
    label,
    kind: 'pick' as const,
    pick() {
      openWin('Address/AddressList', {
        AddAddressObj: { ...request, ...place() },
        ...(drafts && { AddressArr: drafts() }),
      })
    },
  }
}
