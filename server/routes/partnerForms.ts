// How customers and suppliers are entered and changed.
import type { DeliveryAddressRecord } from '../../src/records/address.ts'
import type { ContactRecord } from '../../src/records/contact.ts'
import type { NewDemand, NewPartner } from '../../src/records/newPartner.ts'
import { partners } from '../../src/records/partner.ts'
import { need, roleOf } from '../access.ts'
import { approvalView, submit } from '../approvals.ts'
import { body, ok, refuse, refuseForm, type Api } from '../http.ts'
import type { OwnedKinds, Partner, PartnerKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { linkTo, tell } from './activities.ts'
import { addressesOf, saveAddress } from './addresses.ts'
import { addContact } from './contacts.ts'
import { filesToKeep } from './files.ts'
import { isTaken } from './partnerLists.ts'

/** What the forms change at any time, beside the fields that only one of the kinds has. */
const always = [
  'region',
  'scope',
  'regTime',
  'regCapital',
  'coveredArea',
  'employees',
  'tel',
  'faxNo',
  'webSite',
  'procurementMode',
  'deliveryMode',
  'intro',
] as const satisfies (keyof Partner)[]

/** What only a partner takes that is not approved yet. */
const untilApproved = [
  'fullName',
  'resClass',
  'nature',
  'country',
  'addressCode',
  'locations',
  'trade',
  'payMode',
] as const satisfies (keyof Partner)[]

/** The fields of these names that were sent. */
function pick(sent: object, names: readonly string[]): Partial<Partner> {
  const known = Object.entries(sent).filter(([name]) => names.includes(name))
  return Object.fromEntries(known)
}

interface Sent extends NewPartner {
  id: number
  contact: Partial<ContactRecord>
  contactDept: string
  demands: NewDemand[]
}

interface FormRules<Kind extends PartnerKind> {
  /** The fields that only this kind has; they can be changed at any time. */
  own: readonly (keyof OwnedKinds[Kind] & string)[]
  /** What else a new one starts with. */
  begin: () => Partial<OwnedKinds[Kind]>
  /** Takes over what only this kind brings along. */
  added?: (me: Staff, id: number, sent: Partial<Sent>) => void
}

export function addPartnerForms<Kind extends PartnerKind>(
  api: Api,
  world: World,
  kind: Kind,
  { own, begin, added }: FormRules<Kind>,
) {
  const { path, word } = partners[kind]
  const changeable = [...always, ...own]
  const taken = `${word}名称已存在,请重新输入`

  api.post(`/${path}`, async c => {
    const { me } = c.var
    need(me, `add${kind}`)
    const sent = await body<Sent>(c)
    const fullName = (sent.fullName ?? '').trim()
    const poolId = Number(sent.poolId)
    if (!fullName) refuseForm(`请填写${word}名称`)
    if (!me.pools.includes(poolId)) refuseForm('请选择所属公海')
    if (isTaken(world, kind, { fullName, poolId })) refuseForm(taken)

    const now = Date.now()
    const id = world.newId()
    const partner = {
      resClass: '',
      trade: '',
      nature: '',
      payMode: '',
      region: '',
      addressCode: '',
      locations: '',
      country: '',
      ...begin(),
      ...pick(sent, [...changeable, ...untilApproved]),
      id,
      enpId: world.newId(),
      fullName,
      regTime: sent.regTime ? new Date(`${sent.regTime}T00:00`).getTime() : null,
      credentials: filesToKeep(world, me, sent.credentials),
      approvalStatus: '1',
      locked: '0',
      poolId,
      deptId: me.isAdmin ? Number(sent.deptId) : me.deptId,
      ownerId: me.id,
      ownerName: me.name,
      creatorName: me.name,
      updaterName: me.name,
      createTime: now,
      updateTime: now,
    } as OwnedKinds[Kind]
    if (Number(sent.submitType) === 1) submit(world, partner, sent.approver, `${word}审批`)
    world.owned[kind].unshift(partner)

    // Each is put in front of the others.
    for (const address of (sent.addrs ?? []).toReversed())
      saveAddress(world, kind, partner, address)
    added?.(me, id, sent)
    if (sent.contact?.name) {
      const { contact, contactDept } = sent
      const place = { resourceType: kind, [`${path}Id`]: id }
      addContact(world, me, { contactDept, deptId: partner.deptId, ...contact }, place)
    }
    tell(world, me, kind, id, `新建了${word} ${linkTo(kind, id, fullName)}`)
    return ok(c, id, `${word}创建成功`)
  })

  // Both ways to save a changed partner; with an approver it is submitted.
  api.on('PUT', [`/${path}`, `/${path}/modify`], async c => {
    const { me } = c.var
    need(me, `edit${kind}`)
    const sent = await body<Sent>(c)
    const partner = world.owned[kind].find(({ id }) => id === Number(sent.id))
    if (!partner || partner.pooled || partner.delFlag === '1') refuse(`该${word}已不存在`, 9999)
    const role = roleOf(world, me, kind, partner)
    if (role !== 'ADMIN' && role !== 'EDITOR') refuse(`您已不能修改该${word}`, 9999)
    if (partner.locked === '1') refuse(`${word}已被锁定`)
    const { view } = approvalView(partner)
    if (view === '2' && !me.isAdmin) refuse(`审批中的${word}不能修改`)

    const changes = pick(sent, changeable)
    if (view !== '4') {
      const fullName = (sent.fullName ?? '').trim()
      if (!fullName) refuseForm(`请填写${word}名称`)
      if (isTaken(world, kind, { ...partner, fullName })) refuseForm(taken)
      Object.assign(changes, pick(sent, untilApproved), { fullName })
      if (sent.credentials !== undefined) {
        changes.credentials = filesToKeep(world, me, sent.credentials, partner.credentials)
      }
    }
    if (Number(sent.submitType) === 1) {
      if (view !== '1') refuse(`该${word}已提交审批`)
      submit(world, partner, sent.approver || partner.approver, `${word}审批`)
    }
    Object.assign(partner, changes, { updateTime: Date.now(), updaterName: me.name })
    if (me.isAdmin && sent.deptId) partner.deptId = Number(sent.deptId)

    const [chosen] = (sent.addrs ?? []) as Partial<DeliveryAddressRecord>[]
    const address = addressesOf(world, kind, partner.id).find(({ id }) => id === chosen?.id)
    if (address) saveAddress(world, kind, partner, { ...address, def: '1' }, address)
    tell(world, me, kind, partner.id, `修改了${word}资料`)
    return ok(c, null, `${word}修改成功`)
  })
}
