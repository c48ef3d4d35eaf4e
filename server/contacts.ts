// The people that customers and suppliers are reached through.
import type { ContactRecord } from '../src/records/contact.ts'
import type { LinkResourceType } from '../src/records/team.ts'
import { several } from './catalog.ts'
import { mayRead } from './links.ts'
import type { Staff } from './people.ts'
import { body, invalid, nextId, ok, pageOf, Refusal, type Family } from './server.ts'
import { deptName, involves, type Owned } from './team.ts'
import type { World } from './world.ts'

/**
 * A contact as it is kept. The names and numbers of its partner and its department are left out
 * because asRecord looks them up at each reading, so a renamed partner shows at once.
 */
export type Contact = Omit<
  ContactRecord,
  'fullName' | 'deptName' | 'resourceId' | 'enpId' | 'srcType' | 'srcId'
> &
  Owned

const people = [
  '李明',
  '王芳',
  '张建军',
  '刘洋',
  '陈静',
  '杨帆',
  '黄丽',
  '周涛',
  '吴倩',
  '徐鹏',
  '孙莉',
  '朱峰',
  '马超',
  '胡敏',
  '郭强',
]
const posts = [
  ['采购部', '采购经理'],
  ['技术部', '材料工程师'],
  ['采购部', '采购专员'],
  ['生产部', '生产主管'],
  ['总经办', '总经理'],
]

/**
 * Where a contact belongs. Either customerId or supplierId is set, and partnerOf tells from
 * customerId which of the two lists to search.
 */
type Place = Pick<Contact, 'resourceType' | 'customerId' | 'supplierId' | 'chanceIds'>

/**
 * The ids follow the order of creation, customers before suppliers, so another customer in the
 * samples moves the ids of all contacts after it.
 */
export function createContacts(
  customers: (Owned & { deptId: number })[],
  suppliers: Owned[],
  opportunities: (Owned & { customerId: number })[],
) {
  const contacts: Contact[] = []
  function meet(
    { id, ownerId, ownerName, deptId = 10 }: Owned & { deptId?: number },
    place: Place,
    n: number,
  ) {
    // Taken before the push, so it counts the contacts of all partners so far, while n counts
    // within one partner.
    const i = contacts.length
    // Adding n gives up to five contacts in a row of one partner different posts. Partner 2001
    // starts at 2001 % 5 = 1, the engineer, and goes on with the buyer.
    const [contactDept, post] = posts[(id + n) % posts.length]
    // The first contact of a customer is linked to all its sales opportunities, later ones to
    // none. For a supplier customerId is undefined, which no opportunity matches, so its list
    // stays empty.
    contacts.push({
      ...place,
      id: 20_001 + i,
      name: people[i % people.length],
      contactDept,
      post,
      gender: i % 3,
      tel: i % 2 ? `021-58${700_000 + i * 97}` : '',
      mobile: String(13_910_000_000 + i * 7919),
      email: i % 2 ? '' : `contact${i + 1}@example.com`,
      remark: '',
      deptId,
      ownerId,
      ownerName,
      chanceIds: n
        ? []
        : opportunities
            .filter(({ customerId }) => customerId === place.customerId)
            .map(chance => chance.id),
    })
  }
  // The first customer has twelve contacts. The others have what several gives, which may be none:
  // customer 3 gets (3 + 0) % 4 = 3 and so 0.
  customers.forEach((customer, i) => {
    for (let n = 0; n < (i ? several(i) : 12); n++)
      meet(customer, { resourceType: 'Customer', customerId: customer.id }, n)
  })
  // Each supplier has one contact. Suppliers carry no deptId here, so meet falls back to
  // department 10.
  for (const supplier of suppliers)
    meet(supplier, { resourceType: 'Supplier', supplierId: supplier.id }, 0)
  return { contacts }
}

type Fields = Pick<
  ContactRecord,
  'name' | 'contactDept' | 'post' | 'gender' | 'mobile' | 'tel' | 'email' | 'remark' | 'deptId'
>
/**
 * Picks the fields a form may set, so an id, an owner or links sent along are dropped. An absent
 * field becomes blank, so an update has to send all of them: what it leaves out is emptied, not
 * kept.
 */
const fieldsOf = ({
  name = '',
  contactDept = '',
  post = '',
  gender = 0,
  mobile = '',
  tel = '',
  email = '',
  remark = '',
  deptId = '',
}: Partial<Fields>): Fields => ({
  name: name.trim(),
  contactDept,
  post,
  gender,
  mobile,
  tel,
  email,
  remark,
  deptId,
})

/**
 * Puts the newest first, which is the order the lists show. The creator becomes the owner, and
 * with that the one who may change the contact later.
 */
export function addContact(world: World, me: Staff, fields: Partial<Fields>, place: Place) {
  world.contacts.unshift({
    id: nextId(world.contacts),
    ...fieldsOf(fields),
    ...place,
    ownerId: me.id,
    ownerName: me.name,
  })
}

export const contactApi: Family = (api, world) => {
  const partnerOf = ({
    customerId,
    supplierId,
  }: Owned): Partial<{ id: number; enpId: number; fullName: string }> | undefined =>
    (customerId ? world.customers : world.suppliers).find(
      ({ id }) => id === (customerId ?? supplierId),
    )
  // If the partner is no longer found, its fields are blank and the contact can still be shown.
  function asRecord(contact: Contact): ContactRecord {
    const { id: resourceId = '', enpId = '', fullName = '' } = partnerOf(contact) ?? {}
    return { ...contact, resourceId, enpId, fullName, deptName: deptName(world, contact.deptId) }
  }
  const readable = (me: Staff) => world.contacts.filter(contact => mayRead(world, me, contact))
  // Finds a contact for a member or throws. One that doesn't exist and one that the member may not
  // read get the same message. To change it, the member must own it or have right 9999. The result
  // is the kept object itself, so callers can alter it in place.
  function known(me: Staff, id: unknown, toChange = false) {
    const contact = world.contacts.find(one => one.id === Number(id))
    if (!contact || !mayRead(world, me, contact)) throw new Refusal('该联系人不存在')
    if (toChange && contact.ownerId !== me.id && !me.rights.includes(9999))
      throw new Refusal('只能修改自己的联系人')
    return contact
  }
  // Gives the first message that applies, or an empty text, which counts as false, when both
  // fields are filled.
  const missing = ({ name, contactDept }: Partial<ContactRecord>) =>
    !name?.trim() ? '请输入联系人姓名' : !contactDept?.trim() ? '请输入对接部门' : ''

  api.post('/contact/queryContactIdList', async c => {
    const {
      contactId = [],
      pageNum = 1,
      pageSize = 10,
    } = await body<{ contactId: number[]; pageNum: number; pageSize: number }>(c)
    // Ids that are unknown or not readable just drop out. The result follows the order of the kept
    // contacts, not that of the ids asked for.
    return ok(
      c,
      pageOf(
        readable(c.var.me).filter(({ id }) => contactId.includes(id)),
        pageNum,
        pageSize,
      ).map(asRecord),
    )
  })
  api.post('/contact/selectContactByName', async c => {
    const {
      name = '',
      pageNum = 1,
      pageSize = 20,
    } = await body<{ name: string; pageNum: number; pageSize: number }>(c)
    return ok(
      c,
      pageOf(
        readable(c.var.me).filter(contact => contact.name.includes(name.trim())),
        pageNum,
        pageSize,
      ).map(asRecord),
    )
  })
  api.get('/contact/getDetail/:id', c => ok(c, asRecord(known(c.var.me, c.req.param('id')))))

  api.post('/contact/create', async c => {
    const contact = await body<ContactRecord>(c)
    if (missing(contact)) return invalid(c, missing(contact))
    const [id, srcId] = [Number(contact.resourceId), Number(contact.srcId)]
    const resourceType = contact.resourceType === 'Supplier' ? 'Supplier' : 'Customer'
    const source = (contact.srcType ?? resourceType) as LinkResourceType
    const partner = world.owned[resourceType]?.find(row => row.id === id)
    // A contact may be created from its partner or from another record, such as an opportunity. In
    // the second case srcId names that record, and it is this record's team that is asked about
    // below.
    const record =
      source === resourceType ? partner : world.owned[source]?.find(row => row.id === srcId)
    if (!partner || !record || !involves(world, c.var.me, source, record))
      throw new Refusal('您不在该数据的团队中')
    addContact(world, c.var.me, contact, {
      resourceType,
      [resourceType === 'Customer' ? 'customerId' : 'supplierId']: id,
      chanceIds: source === 'Chance' ? [srcId] : [],
    })
    return ok(c, null, '新建联系人成功')
  })
  api.put('/contact/update', async c => {
    const change = await body<ContactRecord>(c)
    if (missing(change)) return invalid(c, missing(change))
    // Owner, partner and linked opportunities survive, since fieldsOf returns none of them.
    Object.assign(known(c.var.me, change.id, true), fieldsOf(change))
    return ok(c, null, '修改联系人成功')
  })
  api.post('/contact/delete', async c => {
    const { id } = await body(c)
    // known runs first and throws for a contact that may not be deleted. So indexOf gets an object
    // from this very list and can't give -1, with which splice would remove the last contact.
    world.contacts.splice(world.contacts.indexOf(known(c.var.me, id, true)), 1)
    return ok(c, null, '删除成功')
  })
  api.post('/contact/addContact/:chance/:id', c => {
    const chance = world.opportunities.find(({ id }) => id === Number(c.req.param('chance')))
    if (!chance || !involves(world, c.var.me, 'Chance', chance))
      throw new Refusal('您不在该销售机会的团队中')
    const { chanceIds = [], ...contact } = known(c.var.me, c.req.param('id'))
    if (chanceIds.includes(chance.id)) throw new Refusal(`${contact.name}已是该销售机会的联系人`)
    // The contact taken apart above is a copy, so the new list has to be set on the kept object,
    // which known returns again. Being able to read the contact is enough here.
    known(c.var.me, contact.id).chanceIds = [...chanceIds, chance.id]
    return ok(c)
  })
}
