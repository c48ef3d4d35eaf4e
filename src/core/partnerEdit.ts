// What it takes to change a customer or a supplier, beside the rows of his form.
import { ref, type Ref } from 'vue'
import { getLocVal } from '@/platform/store'
import type { DeliveryAddressRecord } from '@/records/address'
import { fileKind, type AttachRecord } from '@/records/attach'
import { formatDateTime, formatTimeStamp } from './format'
import type { FormRow } from './forms'
import { handOver } from './handOff'
import { usePage } from './page'
import { partners, usePartnerRows, type PartnerForm, type PartnerKind } from './partnerForm'
import { cityToStr } from './regions'
import { isAdmin } from './rights'

interface KnownPartner {
  id: number
  enpId: number
  ownerId: number
  approvalViewStatus: string
  defAddr?: DeliveryAddressRecord | null
  credentialsList?: AttachRecord[]
}

/** The form holds the day of the foundation as a text. */
export const asForm = <Row extends { regTime?: number | null }>({ regTime, ...partner }: Row) => ({
  ...partner,
  regTime: formatDateTime(regTime, true),
})

/**
 * The record's `addressCode` goes out as `addrCode`, and `def` is a fixed '1', since `changes`
 * sends at most this one address.
 */
const addressItem = ({ id, enpId, locations, addressCode }: DeliveryAddressRecord) => ({
  id,
  enpId,
  locations,
  def: '1',
  addrCode: addressCode,
})
/** Files of other kinds aren't shown, and stay with the partner all the same. */
const fileOrder = { document: 0, picture: 1, other: 2 }

/**
 * Call this once the partner is loaded: id, owner, approval state, address and files are read from
 * `form` here and not again. Only `regTime` is read afresh in `changes`.
 */
export function usePartnerEdit<Form extends PartnerForm & KnownPartner>(
  kind: PartnerKind,
  form: Ref<Form>,
  star: string[],
) {
  const { offer, openWin, windowName } = usePage()
  const { id, enpId, ownerId, approvalViewStatus: state, defAddr, credentialsList } = form.value
  const { address: label, side } = partners[kind]

  const address = ref(defAddr)
  // The picker answers by function name, so this key has to match the `FunName` handed over in
  // `pick`. An empty answer clears the address, and `changes` then sends an empty `addrs`.
  offer({
    setAddress: (picked?: DeliveryAddressRecord | null) => {
      address.value = picked
    },
  })
  const addressRow: FormRow<Form> = {
    label,
    kind: 'pick',
    text: () => address.value && cityToStr(address.value.addressCode) + address.value.locations,
    pick() {
      // Handed over before the window opens, because `usePickRequest` reads its request once,
      // during setup.
      handOver('AddAddressObj', {
        PageName: windowName,
        FunName: 'setAddress',
        enpId,
        resourceType: side,
        resourceId: id,
        title: `${label}选择`,
      })
      openWin('AddressList', 'Address/AddressList')
    },
  }

  // `ref` doesn't copy the array, so a change made in place also reaches `credentialsList` of the
  // form.
  const files = ref(credentialsList ?? [])

  // The three permissions differ by state: at '2' an admin may edit bound rows and add files but
  // not submit; at '3' only the rows stay open to him. In `changes`, the stable sort puts
  // documents first without reordering `files`: picture 7, document 9, picture 8 become "9,7,8".
  return {
    section: usePartnerRows(form, {
      kind,
      star,
      unlocked: state === '1' || (isAdmin() && state !== '4'),
    }),
    addressRow,
    files,
    takesFiles: state === '1' || (isAdmin() && state === '2'),
    maySubmit: state === '1' && (isAdmin() || String(ownerId) === getLocVal('userId')),
    /** What is sent in a form of its own. */
    changes: () => ({
      regTime: form.value.regTime ? formatTimeStamp(form.value.regTime) : '',
      addrs: address.value ? [addressItem(address.value)] : [],
      credentials: files.value
        .toSorted(
          (one, other) => fileOrder[fileKind(one.attachExt)] - fileOrder[fileKind(other.attachExt)],
        )
        .map(file => file.id)
        .join(','),
    }),
  }
}
