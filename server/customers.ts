// Customers: who sees them, how they are found, and what becomes of them.
import type { Context } from 'hono'
import { partnerTypes } from '../src/records/codes.ts'
import type { CustomerRecord, CustomerRow } from '../src/records/customer.ts'
import type { NewCustomer } from '../src/records/newCustomer.ts'
import { linkTo } from './activities.ts'
import { defaultAddress, saveAddress } from './addresses.ts'
import { filesOf } from './attachments.ts'
import { codeName } from './codes.ts'
import { addContact } from './contacts.ts'
import { addDemand } from './demands.ts'
import type { Staff } from './people.ts'
import {
  body,
  invalid,
  need,
  nextId,
  ok,
  pageOf,
  refuse,
  Refusal,
  type Env,
  type Family,
} from './server.ts'
import { deptName, involves, roleOf, sees } from './team.ts'
import { daysAgo, inSpan, type TimeQuery } from './time.ts'
import type { World } from './world.ts'

/** Where the texts that stand for the codes are found. */
const tables = {
  region: 'region',
  kind: 'kind',
  resClass: 'DATA.PRoleClass',
  nature: 'DATA.PartnerNature',
  trade: 'DATA.Business',
  payMode: 'DATA.PayMode',
  country: 'DATA.CountryCode',
} as const
/**
 * Each key is both a field of the customer and the stem of its text: region gives regionName. A
 * new key here leaves its Name field out of Customer and makes detailOf look it up.
 */
type Coded = keyof typeof tables

/** A customer as he is kept; everything else is looked up when he is read. */
export type Customer = Omit<
  CustomerRecord,
  | `${Coded | 'custType' | 'enable' | 'approvalViewStatus' | 'dept' | 'pool'}Name`
  | 'enable'
  | 'approvalViewStatus'
  | 'custPool'
  | 'hold'
  | 'deadLine'
  | 'defAddr'
> & { pooled: boolean }

/**
 * By approvalStatus: what the app shows, and its text. A refused customer (3) shares view 1 with
 * one never submitted, which opens the registered fields to changes again. Each status that is
 * kept needs an entry, since detailOf and the saving route destructure the result.
 */
const approvals: Record<string, [view: string, name: string]> = {
  1: ['1', '未提交'],
  2: ['2', '审批中'],
  3: ['1', '审批未通过'],
  4: ['4', '审批通过'],
}
const isActive = ({ approvalStatus }: Customer) => approvalStatus === '4'

/**
 * 180 days in milliseconds, the unit of holdTime.
 */
const claimTime = 180 * 86_400_000

/**
 * Builds the full record for reading, without changing the kept one. The customer's poolId has to
 * name a pool in world.pools, because the pool is read without a check.
 */
export function detailOf(world: World, c: Context, customer: Customer): CustomerRecord {
  const { approvalStatus, custType, deptId, holdTime, poolId, pooled } = customer
  const [approvalViewStatus, approvalViewStatusName] = approvals[approvalStatus]
  const pool = world.pools.find(({ id }) => id === poolId)!
  // Looks up one text for each entry of tables, so payMode becomes payModeName with the text found
  // in DATA.PayMode.
  const names = Object.fromEntries(
    Object.entries(tables).map(([field, table]) => [
      `${field}Name`,
      codeName(table, customer[field as Coded]),
    ]),
  )
  // The kept fields come first, so the derived ones win where names meet, as credentialsList does
  // over nothing kept but credentials. A holdTime of null or 0 passes through as the deadline;
  // otherwise 180 days are added.
  return {
    ...customer,
    ...(names as Record<`${Coded}Name`, string>),
    approvalViewStatus,
    approvalViewStatusName,
    custTypeName: partnerTypes.find(({ code }) => code === custType)?.desc ?? '',
    enable: isActive(customer) ? '1' : '0',
    enableName: isActive(customer) ? '启用' : '未启用',
    deptName: deptName(world, deptId),
    poolName: pool.poolName,
    custPool: { code: pool.code, deptId: pool.code === 'pd' ? 10 : 20 },
    hold: !pooled,
    deadLine: holdTime && holdTime + claimTime,
    defAddr: defaultAddress(world, '0', customer.id),
    credentialsList: filesOf(world, c, customer.credentials),
  }
}

/**
 * Ids may arrive as numbers or as texts; matching brings them to one form.
 */
export interface CustomerQuery extends TimeQuery {
  ptype: string | number
  fullName: string
  ownerIdArray: (string | number)[]
  custTypeArray: (string | number)[]
  poolIds: (string | number)[]
}

/** Tells the customers that the conditions of a list let through. */
export function matching({
  fullName = '',
  ownerIdArray = [],
  custTypeArray = [],
  poolIds = [],
  ...time
}: Partial<CustomerQuery>) {
  // An empty name is contained in every name, so leaving it out lets all customers through.
  const name = fullName.trim().toLowerCase()
  // Sets of texts make 7 and "7" the same id. An empty set means that the condition was not given,
  // not that nothing fits.
  const [owners, types, pools] = [ownerIdArray, custTypeArray, poolIds].map(
    ids => new Set(ids.map(String)),
  )
  const inTime = inSpan(time)
  // The sets and the time test are made once per query; this function then runs for each customer.
  // custType is kept as a text already, while the ids have to be turned into one.
  return ({ fullName, ownerId, custType, poolId, createTime }: Customer) =>
    fullName.toLowerCase().includes(name) &&
    inTime(createTime) &&
    (!owners.size || owners.has(String(ownerId))) &&
    (!types.size || types.has(custType)) &&
    (!pools.size || pools.has(String(poolId)))
}

/** What the forms change at any time, and what only an open record takes. */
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
] as const
/**
 * Taken when a customer is created, and later only while the record is open: not submitted,
 * refused, or in approval with an administrator saving. For an approved customer the saving route
 * passes over them silently.
 */
const registered = [
  'fullName',
  'resClass',
  'nature',
  'country',
  'addressCode',
  'locations',
  'trade',
  'payMode',
  'credentials',
] as const

/**
 * Copies the named fields that were sent. Undefined ones are left out so that Object.assign keeps
 * the old value, while null and "" are copied and so clear a field. Anything not named, such as
 * ownerId or approvalStatus, is dropped.
 */
const pick = <Fields extends object>(from: Fields, names: readonly (keyof Fields)[]) =>
  Object.fromEntries(
    names.flatMap(name => (from[name] === undefined ? [] : [[name, from[name]]])),
  ) as Partial<Fields>

export const customerApi: Family = (api, world) => {
  // Keyed by the ptype of the query. Each entry takes the member first and returns the test for a
  // customer, so costly preparation is done once per request. A ptype without an entry, such as 2,
  // falls back to 0.
  const scopes: Record<string, (me: Staff) => (customer: Customer) => boolean> = {
    0: me => customer => sees(world, me, 'Customer', customer),
    1: me => customer => customer.ownerId === me.id,
    3: me => customer =>
      world.matesOf('Customer', customer.id).some(({ league }) => league === me.id),
    // The member's own customers that have had no activity in the last seven days. Notes without a
    // recordType don't count as activity.
    4(me) {
      const since = daysAgo(7)
      // Gathered before the filter runs; otherwise all notes would be searched again for each
      // customer.
      const followed = new Set(
        world.notes
          .filter(note => note.kind === 'Customer' && note.recordType && note.createTime > since)
          .map(note => note.of),
      )
      return customer => customer.ownerId === me.id && !followed.has(customer.id)
    },
    5: me => customer => involves(world, me, 'Customer', customer),
  }
  // Lists carry these eight fields instead of the whole kept record, and no codes are looked up
  // for them.
  const row = ({
    id,
    fullName,
    deptId,
    ownerName,
    createTime,
    approvalStatus,
    developState,
    custType,
  }: Customer): CustomerRow => ({
    id,
    fullName,
    deptId,
    ownerName,
    createTime,
    approvalStatus,
    developState,
    custType,
  })

  for (const path of [
    '/customer/list/:page/:size',
    '/customer/list/fullname/:page/:size',
  ] as const) {
    api.post(path, async c => {
      need(c, 1010)
      const query = await body<CustomerQuery>(c)
      const matches = matching(query)
      // Calling the scope with the member here prepares its test once, before the filter starts.
      const inScope = (scopes[query.ptype ?? 0] ?? scopes[0])(c.var.me)
      // The scope is tested last, because it may have to look through teams, and the conditions
      // before it rule out many customers cheaply.
      const found = world.customers.filter(
        customer =>
          !customer.pooled && customer.delFlag !== '1' && matches(customer) && inScope(customer),
      )
      return ok(c, pageOf(found.map(row), c.req.param('page'), c.req.param('size')))
    })
  }

  // Searches one pool for names that contain the text, minding upper and lower case. Customers
  // returned to the pool still count, deleted ones don't.
  const namesakes = (fullName: string, poolId: unknown) =>
    world.customers.filter(
      customer =>
        customer.poolId === Number(poolId) &&
        customer.delFlag !== '1' &&
        customer.fullName.includes(fullName.trim()),
    )
  api.post('/customer/fullname/poolId/:page/:size', async c => {
    const { fullName = '', poolId } = await body<CustomerRecord>(c)
    return ok(
      c,
      pageOf(namesakes(fullName, poolId).map(row), c.req.param('page'), c.req.param('size')),
    )
  })
  // Narrows the namesakes to an exact match. The id is that of the customer being edited, who may
  // keep his own name; without an id, Number gives NaN, which equals no id, so nobody is left out.
  const isTaken = (fullName: string, poolId: unknown, id?: unknown) =>
    namesakes(fullName, poolId).some(
      customer => customer.fullName === fullName.trim() && customer.id !== Number(id),
    )
  api.post('/customer/exist', async c => {
    const { fullName = '', poolId, id } = await body<CustomerRecord>(c)
    return isTaken(fullName, poolId, id) ? refuse(c, '客户名称已存在') : ok(c)
  })

  /** The customer, for somebody who may see him; for a change also in his own right. */
  function customerFor(me: Staff, id: unknown) {
    // Number is needed because an id from the path is a text. A customer marked as deleted still
    // passes this function; own is what turns him away.
    const customer = world.customers.find(one => one.id === Number(id))
    if (!customer) throw new Refusal('该客户不存在', 600)
    if (customer.pooled) throw new Refusal('该客户已退回公海', 600)
    if (!sees(world, me, 'Customer', customer)) throw new Refusal('您无权查看该客户', 600)
    return customer
  }
  // Checks the right first, then that the customer can be seen, is not deleted, and has this
  // member as ADMIN. Each failure throws, so a route can change what it gets back. The id comes
  // from the path unless the route passes one from the body.
  function own(c: Context<Env>, right: number, id: unknown = c.req.param('id')) {
    need(c, right)
    const customer = customerFor(c.var.me, id)
    if (customer.delFlag === '1') throw new Refusal('该客户已被删除')
    if (roleOf(world, c.var.me, 'Customer', customer) !== 'ADMIN')
      throw new Refusal('只有客户所有人可以操作')
    return customer
  }
  api.get('/customer/:id', c => ok(c, detailOf(world, c, customerFor(c.var.me, c.req.param('id')))))

  // Both routes differ only in these values: the state to set, the status and text if it is set
  // already, and the text on success.
  for (const [path, locked, status, done, before] of [
    ['/customer/lock/:id', '1', '601', '锁定成功', '客户已被锁定'],
    ['/customer/unLock/:id', '0', '602', '解锁成功', '客户已被解锁'],
  ] as const) {
    api.put(path, c => {
      const customer = own(c, 1015)
      // Repeating a lock is refused before world.tell, so it isn't reported twice.
      if (customer.locked === locked) return refuse(c, before, status)
      customer.locked = locked
      world.tell(c.var.me, 'Customer', customer.id, locked === '1' ? '锁定了客户' : '解锁了客户')
      return ok(c, null, done)
    })
  }
  api.post('/customer/withdraw/:id', c => {
    const customer = own(c, 1023)
    if (customer.approvalStatus !== '2') return refuse(c, '该客户不在审批中')
    customer.approvalStatus = '1'
    // Drops the entry that submit put in, recognised by its text, and keeps the decisions of
    // earlier rounds. The text has to stay the same in both places.
    customer.audits = customer.audits?.filter(({ statusStr }) => statusStr !== '待审批')
    world.tell(c.var.me, 'Customer', customer.id, '撤回了客户的审批')
    return ok(c, null, '撤回成功')
  })
  api.delete('/customer/:id', c => {
    const customer = own(c, 1013)
    if (customer.locked === '1' || customer.approvalStatus === '2')
      return refuse(c, '锁定或审批中的客户不能删除')
    // The record stays in world.customers and is only marked. Lists pass over it, and its name can
    // be used again in the pool.
    Object.assign(customer, { delFlag: '1', delFlagName: `该客户已被${c.var.me.name}删除` })
    return ok(c, null, '删除成功')
  })
  api.put('/customer/returnocean', async c => {
    const { id, rejReason } = await body<CustomerRecord>(c)
    const customer = own(c, 1026, id)
    if (!isActive(customer)) return refuse(c, '未启用的客户不能退回公海')
    // From here on customerFor refuses him and the lists leave him out, though ownerId still names
    // the last owner. The count starts from 0 if missing, so the first return makes it 1.
    Object.assign(customer, {
      pooled: true,
      rejReason,
      rejTotalCount: (customer.rejTotalCount ?? 0) + 1,
    })
    // Setting the length empties the very array that matesOf returns; assigning a new one would
    // not reach it.
    world.matesOf('Customer', customer.id).length = 0
    world.tell(c.var.me, 'Customer', customer.id, `将客户退回了公海：${rejReason}`)
    return ok(c, null, '退回成功')
  })

  // Puts a customer into approval. The approver has to be one of the staff with busiFlag set;
  // otherwise it throws before anything is changed.
  function submit(customer: Customer, approver: unknown) {
    const auditer = world.staff.find(({ id, busiFlag }) => id === Number(approver) && busiFlag)
    if (!auditer) throw new Refusal('请选择审批人')
    Object.assign(customer, {
      approvalStatus: '2',
      approver: auditer.id,
      approverName: auditer.name,
    })
    // The newest entry goes first and earlier rounds stay behind it. updateTime is null while no
    // decision has been made.
    customer.audits = [
      {
        status: '0',
        statusStr: '待审批',
        auditerName: auditer.name,
        updateTime: null,
        bizTypeStr: '客户审批',
      },
      ...(customer.audits ?? []),
    ]
  }

  api.post('/customer', async c => {
    need(c, 1011)
    const me = c.var.me
    const sent = await body<NewCustomer>(c)
    const {
      fullName = '',
      poolId,
      regTime,
      addrs = [],
      demands = [],
      contact,
      submitType,
      approver,
    } = sent
    if (!fullName.trim()) return invalid(c, '请填写客户名称')
    if (!me.pools.includes(Number(poolId))) return invalid(c, '请选择所属公海')
    if (isTaken(fullName, poolId)) return invalid(c, '客户名称已存在,请重新输入')
    const now = Date.now()
    const id = nextId(world.customers)
    // Later entries win: defaults, then what the form sent, then what the server decides. So
    // fullName ends up trimmed, and regTime turns from a day into the milliseconds of its local
    // midnight. With id 12, enpId is 80012. Only an administrator chooses the department; others
    // get their own.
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
      ...pick(sent as Partial<Customer>, [...always, ...registered, 'contactDept']),
      id,
      enpId: 80_000 + id,
      fullName: fullName.trim(),
      regTime: regTime ? new Date(`${regTime}T00:00`).getTime() : null,
      approvalStatus: '1',
      locked: '0',
      pooled: false,
      poolId: Number(poolId),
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
    // Submitted before it is stored, so that a missing approver ends the request without leaving a
    // half-made customer behind.
    if (Number(submitType) === 1) submit(customer, approver)
    world.customers.unshift(customer)
    for (const address of addrs.toReversed()) saveAddress(world, '0', customer, address)
    // addDemand puts each demand in front, so going backwards keeps the order of the form: for A,
    // B it adds B, then A, and the list reads A, B.
    for (const demand of demands.toReversed()) addDemand(world, me, id, demand)
    if (contact?.name)
      addContact(
        world,
        me,
        { ...contact, contactDept: sent.contactDept, deptId: customer.deptId },
        { resourceType: 'Customer', customerId: id },
      )
    world.tell(me, 'Customer', id, `新建了客户 ${linkTo('Customer', id, customer.fullName)}`)
    return ok(c, id, '客户创建成功')
  })

  /** Both ways to save a changed customer; with an approver he is submitted. */
  api.on('PUT', ['/customer', '/customer/modify'], async c => {
    need(c, 1012)
    const me = c.var.me
    const sent = await body<
      CustomerRecord & { addrs: { id: number }[]; submitType: number | string }
    >(c)
    // Looked up here rather than through own, because an EDITOR may save too, not just the ADMIN.
    const customer = world.customers.find(({ id }) => id === Number(sent.id))
    if (!customer || customer.pooled || customer.delFlag === '1')
      return refuse(c, '该客户已被删除或退回公海', 9999)
    if (!['ADMIN', 'EDITOR'].includes(roleOf(world, me, 'Customer', customer)))
      return refuse(c, '您已不能修改该客户', 9999)
    if (customer.locked === '1') return refuse(c, '客户已被锁定')
    const [view] = approvals[customer.approvalStatus]
    if (view === '2' && !me.isAdmin) return refuse(c, '审批中的客户不能修改')
    // Decided from the status before submit changes it, so a save that also submits still takes
    // the registered fields.
    const isOpen = view === '1' || (view === '2' && me.isAdmin)
    const { fullName = '' } = sent
    if (isOpen && !fullName.trim()) return invalid(c, '请填写客户名称')
    if (isOpen && isTaken(fullName, customer.poolId, customer.id))
      return invalid(c, '客户名称已存在,请重新输入')
    // Comes before the fields are written: if no approver is found, nothing has changed. Without a
    // new choice the last approver is asked again.
    if (Number(sent.submitType) === 1) submit(customer, sent.approver || customer.approver)
    Object.assign(
      customer,
      pick<Partial<Customer>>(sent, isOpen ? [...always, ...registered] : always),
      { updateTime: Date.now(), updaterName: me.name },
    )
    if (me.isAdmin && sent.deptId) customer.deptId = Number(sent.deptId)
    // Only the id of the first address sent is used, and it must belong to this customer. The kept
    // address is then saved again as the default, with its other fields as they were.
    const address = world.addresses.find(
      ({ id, resourceId }) => id === sent.addrs?.[0]?.id && resourceId === customer.id,
    )
    if (address) saveAddress(world, '0', customer, { ...address, def: '1' }, address)
    world.tell(me, 'Customer', customer.id, '修改了客户资料')
    return ok(c, null, '客户修改成功')
  })
}
