// The people that customers and suppliers are reached through.
import type { Sent } from '../http.ts'
import type { Contact, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/** The fields of the form. */
export const contactFields = {
  name: String,
  contactDept: String,
  post: String,
  gender: String,
  mobile: String,
  tel: String,
  email: String,
  remark: String,
  deptId: Number,
}
export type ContactFields = Sent<typeof contactFields>

/** What was left out is empty. */
export const fieldsOf = (sent: ContactFields) => ({
  name: (sent.name ?? '').trim(),
  contactDept: sent.contactDept ?? '',
  post: sent.post ?? '',
  gender: sent.gender ?? '0',
  mobile: sent.mobile ?? '',
  tel: sent.tel ?? '',
  email: sent.email ?? '',
  remark: sent.remark ?? '',
  deptId: sent.deptId ?? '',
})

/** The partner that a contact works for, and the opportunities that it was added to. */
export type Place = Pick<Contact, 'resourceType' | 'customerId' | 'supplierId' | 'chanceIds'>

export function addContact(world: World, me: Staff, sent: ContactFields, place: Place) {
  world.contacts.unshift({
    id: world.newId(),
    ...fieldsOf(sent),
    ...place,
    ownerId: me.id,
    ownerName: me.name,
  })
}
