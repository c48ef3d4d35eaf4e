// A customer, and what becomes of it.
import type { Context } from 'hono'
import { partnerTypes } from '../../src/records/codes.ts'
import type { CustomerRecord } from '../../src/records/customer.ts'
import { kindOf } from '../../src/records/kinds.ts'
import type { Right } from '../../src/records/rights.ts'
import { need, roleOf, sees } from '../access.ts'
import { approvalView, isApproved, isInApproval, withdraw } from '../approvals.ts'
import { codeName, dictName } from '../codes.ts'
import { body, find, ok, refuse, type Routes } from '../http.ts'
import type { Customer, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { tell, typed } from './activities.ts'
import { defaultAddress } from './addresses.ts'
import { filesOf } from './files.ts'
import { deptName } from './members.ts'
import { handOver, partsOf } from './teams.ts'

/** How long a member may hold a customer. */
const claimTime = 180 * 86_400_000

/** A customer as its detail shows it. */
export function detailOf(world: World, c: Context, customer: Customer): CustomerRecord {
  const { custType, deptId, holdTime, pooled } = customer
  const pool = find(world.pools, customer.poolId)
  const { view, name } = approvalView(customer)
  const isActive = isApproved(customer)
  return {
    ...customer,
    regionName: dictName('region', customer.region),
    kindName: dictName('kind', customer.kind),
    resClassName: codeName('DATA.PRoleClass', customer.resClass),
    natureName: codeName('DATA.PartnerNature', customer.nature),
    tradeName: codeName('DATA.Business', customer.trade),
    payModeName: codeName('DATA.PayMode', customer.payMode),
    countryName: codeName('DATA.CountryCode', customer.country),
    custTypeName: partnerTypes.find(({ code }) => code === custType)?.desc ?? '',
    approvalViewStatus: view,
    approvalViewStatusName: name,
    enable: isActive ? '1' : '0',
    enableName: isActive ? '启用' : '未启用',
    deptName: deptName(world, deptId),
    poolName: pool.poolName,
    custPool: { code: pool.code, deptId: pool.code === 'pd' ? 10 : 20 },
    hold: !pooled,
    deadLine: holdTime && holdTime + claimTime,
    defAddr: defaultAddress(world, 'Customer', customer.id),
    credentialsList: filesOf(world, c, customer.credentials),
  }
}

export const customerRoutes: Routes = (api, world) => {
  function customerSeenBy(me: Staff, id: unknown) {
    const customer = find(world.customers, id, '该客户不存在', 600)
    if (customer.pooled) refuse('该客户已退回公海', 600)
    if (!sees(world, me, 'Customer', customer)) refuse('您无权查看该客户', 600)
    return customer
  }
  /** A customer for a change that only its owner may make, and only with this right. */
  function customerOwnedBy(me: Staff, id: unknown, right: Right) {
    need(me, right)
    const customer = customerSeenBy(me, id)
    if (customer.delFlag === '1') refuse('该客户已被删除')
    if (roleOf(world, me, 'Customer', customer) !== 'ADMIN') refuse('只有客户所有人可以操作')
    return customer
  }

  api.get('/customer/:id', c => {
    const customer = customerSeenBy(c.var.me, c.req.param('id'))
    return ok(c, detailOf(world, c, customer))
  })

  api.put('/customer/lock/:id', c => {
    const customer = customerOwnedBy(c.var.me, c.req.param('id'), 'lockCustomer')
    if (customer.locked === '1') refuse('客户已被锁定', '601')
    // The app offers only active customers to be unlocked again.
    if (!isApproved(customer)) refuse('未启用的客户不能锁定')
    customer.locked = '1'
    tell(world, c.var.me, 'Customer', customer.id, '锁定了客户')
    return ok(c, null, '锁定成功')
  })
  api.put('/customer/unLock/:id', c => {
    const customer = customerOwnedBy(c.var.me, c.req.param('id'), 'lockCustomer')
    if (customer.locked === '0') refuse('客户已被解锁', '602')
    customer.locked = '0'
    tell(world, c.var.me, 'Customer', customer.id, '解锁了客户')
    return ok(c, null, '解锁成功')
  })

  api.post('/customer/withdraw/:id', c => {
    const customer = customerOwnedBy(c.var.me, c.req.param('id'), 'withdrawCustomer')
    withdraw(customer)
    tell(world, c.var.me, 'Customer', customer.id, '撤回了客户的审批')
    return ok(c, null, '撤回成功')
  })

  api.delete('/customer/:id', c => {
    const customer = customerOwnedBy(c.var.me, c.req.param('id'), 'deleteCustomer')
    if (customer.locked === '1' || isInApproval(customer)) refuse('锁定或审批中的客户不能删除')
    customer.delFlag = '1'
    customer.delFlagName = `该客户已被${c.var.me.name}删除`
    return ok(c, null, '删除成功')
  })

  api.put('/customer/returnocean', async c => {
    const { id, rejReason = '' } = await body<CustomerRecord>(c)
    const customer = customerOwnedBy(c.var.me, id, 'returnCustomer')
    if (!isApproved(customer)) refuse('未启用的客户不能退回公海')
    customer.pooled = true
    customer.rejReason = rejReason
    customer.rejTotalCount = (customer.rejTotalCount ?? 0) + 1
    world.matesOf('Customer', customer.id).length = 0
    tell(world, c.var.me, 'Customer', customer.id, `将客户退回了公海：${typed(rejReason)}`)
    return ok(c, null, '退回成功')
  })

  api.post('/customer/changeowner', async c => {
    const { me } = c.var
    need(me, 'transferCustomer')
    const transfer = await body<{
      custId: number
      destOwnerId: number
      /** The letters of the kinds that move with the customer. */
      resTypeLimts: string[]
      isMber: number
    }>(c)
    const formerOwner = find(world.customers, transfer.custId).ownerId
    const { id, ownerId, ownerName } = handOver(world, me, {
      kind: 'Customer',
      id: transfer.custId,
      heirId: transfer.destOwnerId,
      keepOwner: transfer.isMber === 1,
    })
    for (const letter of transfer.resTypeLimts ?? []) {
      for (const { row } of partsOf(world, kindOf(letter) ?? '', id)) {
        if (row.ownerId === formerOwner) Object.assign(row, { ownerId, ownerName })
      }
    }
    return ok(c)
  })
}
