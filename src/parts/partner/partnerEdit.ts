// What it takes to change a customer or a supplier, beside the rows of its form.
import { computed, type Ref } from 'vue'
import { formatDateTime, formatTimeStamp } from '@/core/format'
import { addressText } from '@/core/regions'
import { isAdmin, isMe } from '@/core/rights'
import type { FormRow, FormSection } from '@/parts/form/forms'
import { writtenAddress, type DeliveryAddressRecord } from '@/records/address'
import { fileKind, type AttachRecord } from '@/records/attach'
import { kinds } from '@/records/kinds'
import {
  settledByApproval,
  staysOpen,
  type PartnerKind,
  type PartnerRecord,
} from '@/records/partner'
import { useAddressRow } from './addressRow'
import { usePartnerRows, type PartnerForm, type PartnerSection } from './partnerRows'

/** A partner in its form, which holds the day of the foundation as a text. */
export type EditedPartner = PartnerForm & Omit<PartnerRecord, keyof PartnerForm>

export const asForm = <Row extends PartnerRecord>({ regTime, ...partner }: Row) => ({
  ...partner,
  regTime: formatDateTime(regTime, true),
  credentialsList: partner.credentialsList ?? [],
  /** Files that have not been listed stay with the partner. */
  credentials: partner.credentialsList ? '' : partner.credentials,
})

/** What an approval has closed: its choices go with their names. */
export function settledIn(partner: EditedPartner) {
  if (partner.approvalViewStatus !== '4') return []
  const closed = settledByApproval.filter(field => !staysOpen(partner, field))
  return ['credentialsList', ...closed.flatMap(field => [field, `${field}Name`])]
}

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
  /** Hears of the default address whenever the user has been shown it. */
  seesAddress: (usual?: DeliveryAddressRecord | null) => void,
) {
  const { id, enpId, ownerId } = form.value
  const isIn = (state: string) => form.value.approvalViewStatus === state

  let usual = form.value.defAddr
  /** The list also tells the present default address, and what is tapped there becomes it. */
  function setAddress(address?: DeliveryAddressRecord | null, present = usual) {
    usual = present
    seesAddress(usual)
    Object.assign(form.value, { defAddr: address && { ...address, def: '1' } })
  }
  /** The default address follows the list, unless another one was chosen in its place. */
  function chosen() {
    const { defAddr } = form.value
    return defAddr && defAddr.id !== usual?.id ? writtenAddress(defAddr) : ''
  }
  const place = { enpId, resourceType: kinds[kind].code, resourceId: id }
  const addressRow: FormRow<Form> = {
    ...useAddressRow(kind, setAddress, () => ({ ...place, chosen: chosen() })),
    field: 'defAddr',
    text: ({ defAddr }) => addressText(defAddr),
  }

  const files = computed({
    get: () => form.value.credentialsList ?? [],
    set(credentialsList) {
      Object.assign(form.value, { credentialsList })
    },
  })
  function fileIds() {
    const sorted = files.value.toSorted((one, other) => placeOf(one) - placeOf(other))
    return [form.value.credentials, ...sorted.map(file => file.id)].filter(Boolean).join(',')
  }

  return {
    section: usePartnerRows(form, {
      kind,
      star,
      unlocked: () => isIn('1') || (isAdmin() && !isIn('4')),
    }),
    addressRow,
    files,
    takesFiles: computed(() => isIn('1') || (isAdmin() && isIn('2'))),
    maySubmit: computed(() => isIn('1') && (isAdmin() || isMe(ownerId))),
    /** What is sent in a form of its own. */
    changes() {
      const { defAddr, regTime } = form.value
      return {
        regTime: regTime ? formatTimeStamp(regTime) : '',
        addrs: defAddr ? [addressItem(defAddr)] : [],
        credentials: fileIds(),
      }
    },
  }
}
