// What it takes to change a customer or a supplier, beside the rows of its form.
import { ref, type Ref } from 'vue'
import { formatDateTime, formatTimeStamp } from '@/core/format'
import { usePage } from '@/core/page'
import { addressText } from '@/core/regions'
import { isAdmin, isMe } from '@/core/rights'
import type { FormRow } from '@/parts/form/forms'
import type { DeliveryAddressRecord } from '@/records/address'
import { fileKind, type AttachRecord } from '@/records/attach'
import { usePartnerRows, type PartnerForm } from './partnerRows'
import { partners, type PartnerKind } from './partners'

interface KnownPartner {
  id: number
  enpId: number
  ownerId: number
  approvalViewStatus: string
  defAddr?: DeliveryAddressRecord | null
  credentials?: string
  credentialsList?: AttachRecord[]
}

/** The form holds the day of the foundation as a text. */
export const asForm = <Row extends { regTime?: number | null }>({ regTime, ...partner }: Row) => ({
  ...partner,
  regTime: formatDateTime(regTime, true),
})

const addressItem = ({ id, enpId, locations, addressCode }: DeliveryAddressRecord) => ({
  id,
  enpId,
  locations,
  def: '1',
  addrCode: addressCode,
})
/** Files of other kinds aren't shown, and stay with the partner all the same. */
const fileOrder = { document: 0, picture: 1, other: 2 }
const placeOf = ({ attachExt }: AttachRecord) => fileOrder[fileKind(attachExt)]

export function usePartnerEdit<Form extends PartnerForm & KnownPartner>(
  kind: PartnerKind,
  form: Ref<Form>,
  star: string[],
) {
  const { offer, openWin, windowName } = usePage()
  const { id, enpId, ownerId, approvalViewStatus: state, defAddr } = form.value
  const { credentials = '', credentialsList } = form.value
  const { address: label, side } = partners[kind]

  const address = ref(defAddr)
  offer({
    setAddress(picked?: DeliveryAddressRecord | null) {
      address.value = picked
    },
  })
  const addressRow: FormRow<Form> = {
    label,
    kind: 'pick',
    text: () => address.value && addressText(address.value),
    pick: () =>
      openWin('Address/AddressList', {
        AddAddressObj: {
          PageName: windowName,
          FunName: 'setAddress',
          enpId,
          resourceType: side,
          resourceId: id,
          title: `${label}选择`,
        },
      }),
  }

  const files = ref(credentialsList ?? [])
  function fileIds() {
    const sorted = files.value.toSorted((one, other) => placeOf(one) - placeOf(other))
    // A partner whose files have not been listed keeps them.
    const unlisted = credentialsList ? '' : credentials
    return [unlisted, ...sorted.map(file => file.id)].filter(Boolean).join(',')
  }

  return {
    section: usePartnerRows(form, {
      kind,
      star,
      unlocked: state === '1' || (isAdmin() && state !== '4'),
    }),
    addressRow,
    files,
    takesFiles: state === '1' || (isAdmin() && state === '2'),
    maySubmit: state === '1' && (isAdmin() || isMe(ownerId)),
    /** What is sent in a form of its own. */
    changes: () => ({
      regTime: form.value.regTime ? formatTimeStamp(form.value.regTime) : '',
      addrs: address.value ? [addressItem(address.value)] : [],
      credentials: fileIds(),
    }),
  }
}
