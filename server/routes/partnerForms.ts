// How customers and suppliers are entered and changed.
import { partners, staysOpen } from '../../src/records/partner.ts'
import { need, refuseGone, roleOf } from '../business/access.ts'
import { linkTo, tell } from '../business/activities.ts'
import { addressesOf, addressFields, saveAddress } from '../business/addresses.ts'
import { approvalView, approverFrom, submit } from '../business/approvals.ts'
import { addContact, contactFields, type ContactFields } from '../business/contacts.ts'
import { refuseOutdated } from '../business/decisions.ts'
import { addDemand, demandFields } from '../business/demands.ts'
import { filesToKeep } from '../business/files.ts'
import { changeableFields, untilApproved } from '../business/partnerFields.ts'
import { whyTaken } from '../business/partnerSearch.ts'
import {
  body,
  find,
  ok,
  outOfReach,
  refuse,
  refuseForm,
  type Api,
  type Routes,
  type Sent,
} from '../http.ts'
import type { OwnedKinds, Partner, PartnerKind } from '../kept.ts'
import type { World } from '../world.ts'

/** What the forms send beside what they change. */
const form = {
  id: Number,
  fullName: String,
  poolId: Number,
  deptId: Number,
  credentials: String,
  submitType: Number,
  approver: Number,
  updateTime: Number,
  addrs: [{ id: Number, ...addressFields }],
  contact: contactFields,
  contactDept: String,
  demands: [demandFields],
}

/** What else a new one starts with. */
const begin: { [Kind in PartnerKind]: (contact: ContactFields) => Partial<OwnedKinds[Kind]> } = {
  // These values are spread into the new partner before the fields of the form, so a field of the
  // same name from the form wins. The contact's tel and email are copied to the customer itself,
  // and stay undefined if no contact is sent.
  Customer: ({ tel, email }) => ({
    tel,
    email,
    custType: '0',
    kind: '',
    developState: 0,
    pooled: false,
    holdTime: Date.now(),
  }),
  Supplier: () => ({ supType: '0' }),
}

/** Whether a form has changed what the approval has settled. */
function hasSettledChange(
  partner: Partner,
  { fullName, credentials = '' }: Sent<typeof form>,
  registered: [field: string, value: unknown][],
) {
  // Credentials are lists of files joined by commas. Only a file that isn't held yet counts as a
  // change: with "a,b" held, sending "a" passes and "a,c" does not. A file that is left out goes
  // unnoticed here, but isn't lost, since the update doesn't write credentials after the approval.
  const held = (partner.credentials ?? '').split(',')
  // The name joins the registered fields so that one comparison covers them all. It is trimmed
  // first, so stray spaces are no change. A value of undefined was not sent and is skipped, as are
  // fields that stay open.
  const sent = [...registered, ['fullName', fullName?.trim()] as const]
  return (
    credentials.split(',').some(file => file && !held.includes(file)) ||
    sent.some(
      ([field, value]) =>
        value !== undefined &&
        !staysOpen(partner, field) &&
        value !== (partner as unknown as Record<string, unknown>)[field],
    )
  )
}

function addForms<Kind extends PartnerKind>(api: Api, world: World, kind: Kind) {
  const { path, word } = partners[kind]
  const changeable = changeableFields(kind)

  api.post(`/${path}`, async c => {
    const { me } = c.var
    need(me, `add${kind}`)
    const sent = await body(c, form)
    const fullName = (sent.fullName ?? '').trim()
    const { poolId = 0 } = sent
    if (!fullName) refuseForm(`请填写${word}名称`)
    // A form without a pool counts as pool 0, which is refused unless the caller's own pools
    // include it.
    if (!me.pools.includes(poolId)) refuseForm('请选择所属公海')
    const problem = whyTaken(world, kind, { fullName, poolId })
    if (problem) refuseForm(problem)
    // The approver is settled before the partner is built, so a refusal at this point leaves
    // nothing behind. Without submitType 1 this is false, and the partner is stored without being
    // submitted.
    const approver = sent.submitType === 1 && approverFrom(world, me, sent.approver)

    const now = Date.now()
    const id = world.newId()
    // The order of the spreads matters: empty defaults first, then what the kind starts with, then
    // the sent fields, and last the values that the server decides. Whatever a form sends, it
    // can't set the id, the owner, the lock or the approval status.
    const partner = {
      resClass: '',
      trade: '',
      nature: '',
      payMode: '',
      region: '',
      addressCode: '',
      locations: '',
      country: '',
      regTime: null,
      ...begin[kind](sent.contact ?? {}),
      ...(await body(c, { ...changeable, ...untilApproved })),
      id,
      enpId: world.newId(),
      fullName,
      credentials: filesToKeep(world, me, sent.credentials),
      approvalStatus: '1',
      locked: '0',
      poolId,
      deptId: (me.isAdmin && sent.deptId) || me.deptId,
      ownerId: me.id,
      ownerName: me.name,
      creator: me.id,
      creatorName: me.name,
      updaterName: me.name,
      createTime: now,
      updateTime: now,
    } as OwnedKinds[Kind]
    // Submitting comes before the partner joins the list, so if it fails, no unsubmitted partner
    // is left there.
    if (approver) submit(world, me, kind, partner, approver)
    world.owned[kind].unshift(partner)

    // Each is put in front of the others.
    const { addrs = [], demands = [] } = sent
    // Going backwards keeps the sent order: for A, B, C the calls save C, then B, then A, which
    // ends up in front.
    for (const address of addrs.toReversed()) saveAddress(world, kind, partner, address)
    if (kind === 'Customer') {
      for (const demand of demands.toReversed()) addDemand(world, me, id, demand)
    }
    // A contact without a name is dropped silently. One with a name gets the partner's department,
    // unless its own fields bring another.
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
    const sent = await body(c, form)
    const partner = find(world.owned[kind], sent.id, `该${word}已不存在`, outOfReach)
    refuseGone(kind, partner, outOfReach)
    const role = roleOf(world, me, kind, partner)
    // The right checked above is about the kind in general; this role is about the one partner,
    // and both are needed.
    if (role !== 'ADMIN' && role !== 'EDITOR') refuse(`您已不能修改该${word}`, outOfReach)
    if (partner.locked === '1') refuse(`${word}已被锁定`)
    const { view } = approvalView(partner)
    const submits = sent.submitType === 1
    // View '2' is under approval and '4' is approved. Neither can be submitted again. A plain save
    // is still possible in '4', within the limits below, and in '2' for an admin only.
    if (submits && view === '2') refuse(`该${word}已提交审批`, outOfReach)
    if (submits && view === '4') refuse(`该${word}已审批通过，请直接保存`) // what is still open may be changed
    if (view === '2' && !me.isAdmin) refuse(`审批中的${word}不能修改`)

    const registered = Object.entries(await body(c, untilApproved))
    // Before the approval every registered field is taken over; afterwards only those that stay
    // open for this partner.
    const open = registered.filter(([field]) => view !== '4' || staysOpen(partner, field))
    // A form may have been open since before the approval.
    if (view === '4' && hasSettledChange(partner, sent, registered)) {
      refuse(`该${word}已审批通过，名称、资质等登记资料不能再修改`)
    }
    const changes: Partial<Partner> = {
      ...(await body(c, changeable)),
      ...Object.fromEntries(open),
    }
    // Name and credentials are written only before the approval. The stored partner goes into the
    // name check with the new name on top, so its own id and pool are part of the question.
    if (view !== '4') {
      const fullName = (sent.fullName ?? '').trim()
      if (!fullName) refuseForm(`请填写${word}名称`)
      const problem = whyTaken(world, kind, { ...partner, fullName })
      if (problem) refuseForm(problem)
      changes.fullName = fullName
      // A form that doesn't send credentials leaves the held ones alone.
      if (sent.credentials !== undefined) {
        changes.credentials = filesToKeep(world, me, sent.credentials, partner.credentials)
      }
    }
    // Only the first sent address counts, and it must be one of this partner's. Without an id no
    // address is touched.
    const [chosen] = sent.addrs ?? []
    const address = addressesOf(world, kind, partner.id).find(({ id }) => id === chosen?.id)
    if (chosen?.id && !address) refuse('所选地址已被删除，请重新选择')
    // This compares the time the form sent with the stored one, so it has to run before the
    // assignment below sets a new updateTime.
    refuseOutdated(sent.updateTime, partner.updateTime)
    // Without a choice in the form, the partner's previous approver is asked again.
    const chosenApprover = sent.approver || partner.approver
    const approver = submits && approverFrom(world, me, chosenApprover, partner.ownerId)
    // The checks above have passed by now, so a refusal among them leaves the partner as it was.
    Object.assign(partner, changes, { updateTime: Date.now(), updaterName: me.name })
    if (approver) submit(world, me, kind, partner, approver)
    if (me.isAdmin && sent.deptId) partner.deptId = sent.deptId

    if (address) saveAddress(world, kind, partner, { ...address, def: '1' }, address)
    tell(world, me, kind, partner.id, `修改了${word}资料`)
    return ok(c, null, `${word}修改成功`)
  })
}

export const partnerFormRoutes: Routes = (api, world) => {
  addForms(api, world, 'Customer')
  addForms(api, world, 'Supplier')
}
