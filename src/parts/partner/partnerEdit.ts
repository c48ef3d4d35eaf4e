// What it takes to change a customer or a supplier, beside the rows of its form.
import { ref, type Ref } from 'vue'
import { formatDateTime, formatTimeStamp } from '@/core/format'
import { addressText } from '@/core/regions'
import { isAdmin, isMe } from '@/core/rights'
import type { FormRow, FormSection } from '@/parts/form/forms'
import { isDefault, writtenAddress, type DeliveryAddressRecord } from '@/records/address'
import { fileKind, type AttachRecord } from '@/records/attach'
import { kinds } from '@/records/kinds'
import type { PartnerKind, PartnerRecord } from '@/records/partner'
import { useAddressRow } from './addressRow'
import { usePartnerRows, type PartnerForm, type PartnerSection } from './partnerRows'

/** A partner in its form, which holds the day of the foundation as a text. */
export type EditedPartner = PartnerForm & Omit<PartnerRecord, keyof PartnerForm>

export const asForm = <Row extends PartnerRecord>({ regTime, ...partner }: Row) => ({
  ...partner,
  regTime: formatDateTime(regTime, true),
})

/** What the form of one kind has of its own. */
export interface EditLook<Form extends EditedPartner> {
  /** The rows that have to be filled in. */
  star: string[]
  sections: (section: PartnerSection<Form>, address: FormRow<Form>) => FormSection<Form>[]
  /** What is sent of the form. */
  sent: (partner: Form) => object
  /** What is sent beside it, unless an approver is chosen. */
  saved?: object
  /** Whether the approver of before gets the partner again, and none is chosen. */
  hasApprover?: (partner: Form) => boolean
}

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

export function usePartnerEdit<Form extends EditedPartner>(
  kind: PartnerKind,
  form: Ref<Form>,
  star: string[],
) {
  const { id, enpId, ownerId, approvalViewStatus: state, defAddr } = form.value
  const { credentials = '', credentialsList } = form.value

  const address = ref(defAddr)
  function setAddress(picked?: DeliveryAddressRecord | null) {
    address.value = picked
  }
  /** The default address follows the list, unless another one was chosen in its place. */
  const chosen = () =>
    address.value && !isDefault(address.value) ? writtenAddress(address.value) : ''
  const place = { enpId, resourceType: kinds[kind].code, resourceId: id }
  const addressRow: FormRow<Form> = {
    ...useAddressRow(kind, setAddress, () => ({ ...place, chosen: chosen() })),
    text: () => addressText(address.value),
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
