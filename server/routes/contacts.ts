// The people that customers and suppliers are reached through.
import type { ContactRecord } from '../../src/records/contact.ts'
import { foundBy } from '../../src/records/search.ts'
import { ownsPart, recordSharedBy, refuseGone, roleOf, seesPart } from '../business/access.ts'
import {
  addContact,
  contactFields,
  fieldsOf,
  type ContactFields,
  type Place,
} from '../business/contacts.ts'
import { deptName } from '../business/departments.ts'
import {
  body,
  find,
  ok,
  outOfReach,
  pageOf,
  pageQuery,
  refuse,
  refuseForm,
  remove,
  type Routes,
  type Sent,
} from '../http.ts'
import type { Contact, Staff } from '../kept.ts'

export const contactRoutes: Routes = (api, world) => {
  // The customer goes first, and the supplier is looked at only without one. The result is
  // undefined when the partner is not found.
  const partnerOf = ({ customerId, supplierId }: Contact) =>
    customerId
      ? world.customers.find(({ id }) => id === customerId)
      : world.suppliers.find(({ id }) => id === supplierId)

  // Adds to a contact what is kept with its partner and department. These fields are worked out
  // for each answer and not stored, and they stay blank when the partner is not found.
  function asRecord(contact: Contact): ContactRecord {
    const partner = partnerOf(contact)
    return {
      ...contact,
      resourceId: partner?.id ?? '',
      enpId: partner?.enpId ?? '',
      fullName: partner?.fullName ?? '',
      deptName: deptName(world, contact.deptId),
    }
  }

  const gone = '该联系人不存在'
  // A contact that is missing and one that the user may not see are refused with the same words
  // and code, so the answer does not tell them apart.
  function contactSeenBy(me: Staff, id: unknown) {
    const contact = find(world.contacts, id, gone, outOfReach)
    if (!seesPart(world, me, contact)) refuse(gone, outOfReach)
    return contact
  }
  // Builds on contactSeenBy, so a contact out of sight is reported as missing before ownership is
  // considered.
  function contactOwnedBy(me: Staff, id: unknown) {
    const contact = contactSeenBy(me, id)
    if (!ownsPart(me, contact)) refuse('只能修改自己的联系人')
    return contact
  }
  /** Whoever owns the partner corrects what a colleague has entered, too. */
  function contactChangedBy(me: Staff, id: unknown) {
    const contact = contactSeenBy(me, id)
    const partner = partnerOf(contact)
    // The role is asked for on the partner, not on the contact. Without a partner this is
    // undefined, and the user has to own the contact itself.
    const ownsPartner = partner && roleOf(world, me, contact.resourceType, partner) === 'ADMIN'
    return ownsPartner ? contact : contactOwnedBy(me, id)
  }
  function check({ name }: ContactFields) {
    if (!name?.trim()) refuseForm('请输入联系人姓名')
  }

  api.post('/contact/queryContactIdList', async c => {
    const query = await body(c, { contactId: [Number], ...pageQuery })
    const { contactId = [], pageNum = 1, pageSize = 10 } = query
    // Ids that are unknown or out of sight are left out without an error. The result follows the
    // stored order, not that of the ids sent.
    const found = world.contacts.filter(
      contact => contactId.includes(contact.id) && seesPart(world, c.var.me, contact),
    )
    return ok(c, pageOf(found, pageNum, pageSize).map(asRecord))
  })

  api.post('/contact/selectContactByName', async c => {
    const { me } = c.var
    const query = await body(c, { name: String, chanceId: Number, ...pageQuery })
    const { name, chanceId, pageNum = 1, pageSize = 20 } = query
    // An opportunity takes the contacts of its own customer alone.
    const chance = chanceId && recordSharedBy(world, me, 'Chance', chanceId)
    const isFound = foundBy(name)
    const partners = [...world.customers, ...world.suppliers]
    // Gathers the company names once, so that the filter below need not search the partners again
    // for each contact.
    const companies = new Map(partners.map(({ id, fullName }) => [id, fullName]))
    const found = world.contacts.filter(contact => {
      // A contact belongs to a customer or to a supplier, so one of the two ids is expected to be
      // there.
      const company = companies.get(contact.customerId ?? contact.supplierId!)
      const fits = !chance || contact.customerId === chance.customerId
      // The keywords are held against both the name of the contact and that of the company, so
      // searching for a company finds its people.
      return fits && isFound(contact.name, company) && seesPart(world, me, contact)
    })
    return ok(c, pageOf(found, pageNum, pageSize).map(asRecord))
  })

  api.get('/contact/getDetail/:id', c =>
    ok(c, asRecord(contactSeenBy(c.var.me, c.req.param('id')))),
  )

  const place = { srcType: String, srcId: Number, resourceType: String, resourceId: Number }
  /** A contact is added to a partner, or to a customer by way of an opportunity. */
  function placeFor(me: Staff, sent: Sent<typeof place>): Place {
    // The opportunity is considered first, and resourceType is ignored when there is one. The
    // customer is taken from the opportunity, so the two cannot disagree, and the new contact is
    // linked to both.
    if (sent.srcType === 'Chance') {
      const { id, customerId } = recordSharedBy(world, me, 'Chance', sent.srcId)
      refuseGone('Customer', find(world.customers, customerId))
      return { resourceType: 'Customer', customerId, chanceIds: [id] }
    }
    if (sent.resourceType === 'Supplier') {
      const { id } = recordSharedBy(world, me, 'Supplier', sent.resourceId)
      return { resourceType: 'Supplier', supplierId: id }
    }
    // Any resourceType other than Supplier, even a missing one, is treated as a customer.
    const { id } = recordSharedBy(world, me, 'Customer', sent.resourceId)
    return { resourceType: 'Customer', customerId: id }
  }

  api.post('/contact/create', async c => {
    const { me } = c.var
    const sent = await body(c, { ...contactFields, ...place })
    check(sent)
    // The place is worked out before addContact runs, so a refusal there leaves no contact behind.
    addContact(world, me, sent, placeFor(me, sent))
    return ok(c, null, '新建联系人成功')
  })

  api.put('/contact/update', async c => {
    const sent = await body(c, { ...contactFields, id: Number })
    check(sent)
    // The contact is found and the right to change it checked before a field is written. The
    // stored object is changed in place, and its links to partner and opportunities are not taken
    // from the request.
    Object.assign(contactChangedBy(c.var.me, sent.id), fieldsOf(sent))
    return ok(c, null, '修改联系人成功')
  })

  /** Whoever leaves an opportunity still is a contact of its customer. */
  api.post('/contact/delete', async c => {
    const { id, srcType, resourceId } = await body(c, {
      id: Number,
      srcType: String,
      resourceId: Number,
    })
    // Stricter than an update: owning the partner does not count here, only what ownsPart accepts.
    const contact = contactOwnedBy(c.var.me, id)
    if (srcType === 'Chance') {
      // Here resourceId is the id of the opportunity: with the links 4 and 9, sending 4 leaves 9.
      // An opportunity that was not linked changes nothing.
      contact.chanceIds = contact.chanceIds?.filter(chance => chance !== resourceId)
    } else remove(world.contacts, contact)
    return ok(c, null, '删除成功')
  })

  api.post('/contact/addContact/:chance/:id', c => {
    const { me } = c.var
    const chance = recordSharedBy(world, me, 'Chance', c.req.param('chance'))
    const contact = contactSeenBy(me, c.req.param('id'))
    // Keeps the contacts of an opportunity within its own customer. The contact of a supplier has
    // no customerId and is turned away here as well.
    if (contact.customerId !== chance.customerId) refuse(`${contact.name}属于其他客户`)
    const { chanceIds = [] } = contact
    if (chanceIds.includes(chance.id)) refuse(`${contact.name}已是该销售机会的联系人`)
    // Checked for duplicates just above, so each opportunity is listed once. A contact without
    // links starts from an empty list.
    contact.chanceIds = [...chanceIds, chance.id]
    return ok(c)
  })
}
