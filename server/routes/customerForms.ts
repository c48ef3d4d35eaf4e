// How customers are entered and changed.
import type { CustomerRecord } from '../../src/records/customer.ts'
import type { NewCustomer } from '../../src/records/newCustomer.ts'
import { need, roleOf } from '../access.ts'
import { approvalView, submit } from '../approvals.ts'
import { body, ok, refuse, refuseForm, type Routes } from '../http.ts'
import type { Customer } from '../kept.ts'
import { linkTo, tell } from './activities.ts'
import { saveAddress } from './addresses.ts'
import { addContact } from './contacts.ts'
import { isTaken } from './customerLists.ts'
import { addDemand } from './demands.ts'
import { filesToKeep } from './files.ts'

/** What the forms change at any time. */
const always = [
  'custType',
  'region',
  'scope',
  'regTime',
  'regCapital',
  'coveredArea',
  'employees',
  'tel',
  'faxNo',
  'webSite',
  'inventoryOfDay',
  'kind',
  'procurementMode',
  'coverArea',
  'injeMachNum',
  'extrMachSnum',
  'extrMachDnum',
  'category',
  'purpose',
  'lowPeakSeason',
  'salesRate',
  'downTrend',
  'deliveryMode',
  'intro',
] as const satisfies (keyof Customer)[]

/** What only a customer takes that is not approved yet. */
const untilApproved = [
  'fullName',
  'resClass',
  'nature',
  'country',
  'addressCode',
  'locations',
  'trade',
  'payMode',
] as const satisfies (keyof Customer)[]

/** The fields of these names that were sent. */
function pick(sent: Partial<Customer>, names: readonly (keyof Customer)[]): Partial<Customer> {
  // A field that was not sent stays out of the result, so spreading or assigning it leaves the
  // value beneath alone. An empty string or null counts as sent and overwrites: of `{ tel: '',
  // region: undefined }` only `tel` remains.
  const fields = names.filter(name => sent[name] !== undefined).map(name => [name, sent[name]])
  return Object.fromEntries(fields)
}

export const customerFormRoutes: Routes = (api, world) => {
  api.post('/customer', async c => {
    const { me } = c.var
    need(me, 'addCustomer')
    const sent = await body<NewCustomer>(c)
    const fullName = (sent.fullName ?? '').trim()
    // The pool may come as text, while `includes` below compares without conversion, so '3' has to
    // become 3 first.
    const poolId = Number(sent.poolId)
    if (!fullName) refuseForm('请填写客户名称')
    if (!me.pools.includes(poolId)) refuseForm('请选择所属公海')
    // No id is passed, as the customer has none yet, so a namesake in the pool is enough to
    // refuse.
    if (isTaken(world, fullName, poolId)) refuseForm('客户名称已存在,请重新输入')

    const now = Date.now()
    const id = world.newId()
    // The order of the entries matters. Defaults come first, the picked fields replace them, and
    // what the server decides comes last, so that a form cannot set its own id, owner or approval
    // state. `fullName` and `regTime` are picked too, then replaced by the trimmed name and by
    // local midnight of the day in milliseconds.
    const customer: Customer = {
      kind: '',
      resClass: '',
      trade: '',
      nature: '',
      payMode: '',
      region: '',
      custType: '0',
      addressCode: '',
      locations: '',
      country: 'CN',
      ...pick(sent as Partial<Customer>, [...always, ...untilApproved, 'contactDept']),
      id,
      enpId: world.newId(),
      fullName,
      regTime: sent.regTime ? new Date(`${sent.regTime}T00:00`).getTime() : null,
      credentials: filesToKeep(world, me, sent.credentials),
      approvalStatus: '1',
      locked: '0',
      pooled: false,
      poolId,
      deptId: me.isAdmin ? Number(sent.deptId) : me.deptId,
      ownerId: me.id,
      ownerName: me.name,
      creatorName: me.name,
      updaterName: me.name,
      createTime: now,
      updateTime: now,
      holdTime: now,
      developState: '1',
    }
    // The type may be sent as 1 or '1'. This runs before the customer joins the list, so an error
    // thrown here leaves no half-entered customer behind.
    if (Number(sent.submitType) === 1) submit(world, customer, sent.approver, '客户审批')
    // New customers go to the front. The lists filter in this order without sorting, so it is also
    // the order that members see.
    world.customers.unshift(customer)

    // Each is put in front of the others.
    for (const address of (sent.addrs ?? []).toReversed())
      saveAddress(world, 'Customer', customer, address)
    // Demands are walked backwards for the same reason as the addresses: A, B, C are added as C,
    // B, A, which leaves A in front.
    for (const demand of (sent.demands ?? []).toReversed()) addDemand(world, me, id, demand)
    // A contact without a name is skipped and the customer is still created. The department comes
    // after the spread, so the customer's own wins over one sent with the contact.
    if (sent.contact?.name) {
      const { contactDept } = sent
      const place = { resourceType: 'Customer', customerId: id } as const
      addContact(world, me, { ...sent.contact, contactDept, deptId: customer.deptId }, place)
    }
    tell(world, me, 'Customer', id, `新建了客户 ${linkTo('Customer', id, fullName)}`)
    return ok(c, id, '客户创建成功')
  })

  // Both ways to save a changed customer; with an approver it is submitted.
  api.on('PUT', ['/customer', '/customer/modify'], async c => {
    const { me } = c.var
    need(me, 'editCustomer')
    const sent = await body<
      CustomerRecord & { addrs: { id: number }[]; submitType: number | string }
    >(c)
    const customer = world.customers.find(({ id }) => id === Number(sent.id))
    // A missing, a pooled and a deleted customer get the same answer. The lines below use
    // `customer` without another check and so rely on `refuse` not returning.
    if (!customer || customer.pooled || customer.delFlag === '1') {
      refuse('该客户已被删除或退回公海', 9999)
    }
    // The right checked above is general; this role is the member's standing with this one
    // customer, and both are needed.
    const role = roleOf(world, me, 'Customer', customer)
    if (role !== 'ADMIN' && role !== 'EDITOR') refuse('您已不能修改该客户', 9999)
    if (customer.locked === '1') refuse('客户已被锁定')
    // The view is taken from the stored customer before anything changes. It decides twice: '2'
    // closes the form to all but admins, and '4' further down narrows the fields that can change.
    const { view } = approvalView(customer)
    if (view === '2' && !me.isAdmin) refuse('审批中的客户不能修改')

    const changes = pick(sent, always)
    // In view '4' a sent name, the fields of `untilApproved` and the credentials are passed over
    // without a message, while the other changes are still saved.
    if (view !== '4') {
      const fullName = (sent.fullName ?? '').trim()
      if (!fullName) refuseForm('请填写客户名称')
      // The customer's own id is left out of the search, or saving with an unchanged name would be
      // refused. The pool is the stored one, whatever the form sends.
      if (isTaken(world, fullName, customer.poolId, customer.id)) {
        refuseForm('客户名称已存在,请重新输入')
      }
      // The trimmed name comes last because `pick` has also copied it as it was typed.
      Object.assign(changes, pick(sent, untilApproved), { fullName })
      // Credentials that were not sent stay as they are. An empty list does count as sent and goes
      // through `filesToKeep` together with the present files.
      if (sent.credentials !== undefined) {
        changes.credentials = filesToKeep(world, me, sent.credentials, customer.credentials)
      }
    }
    // This follows the checks of the name, so a form refused there is not submitted. Without a
    // chosen approver the one stored with the customer is used.
    if (Number(sent.submitType) === 1) {
      submit(world, customer, sent.approver || customer.approver, '客户审批')
    }
    // The stored object itself is changed, so the lists show the new values at once. The refusals
    // above come earlier and leave these fields untouched.
    Object.assign(customer, changes, { updateTime: Date.now(), updaterName: me.name })
    if (me.isAdmin && sent.deptId) customer.deptId = Number(sent.deptId)

    // Just the first address sent is looked at, and it must belong to this customer, so the id of
    // somebody else's address finds nothing. The id is compared strictly and has to be a number.
    const address = world.addresses.find(
      ({ id, resourceType, resourceId }) =>
        id === sent.addrs?.[0]?.id && resourceType === '0' && resourceId === customer.id,
    )
    // From the form only the id counts here: the stored address is saved again as a copy with
    // `def` set to '1'.
    if (address) saveAddress(world, 'Customer', customer, { ...address, def: '1' }, address)
    tell(world, me, 'Customer', customer.id, '修改了客户资料')
    return ok(c, null, '客户修改成功')
  })
}
