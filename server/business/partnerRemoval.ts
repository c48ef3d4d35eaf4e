// What keeps a customer or a supplier from being deleted.
import { partners } from '../../src/records/partner.ts'
import { refuse } from '../http.ts'
import type { Order, Partner, PartnerKind } from '../kept.ts'
import type { World } from '../world.ts'
import { isOpen } from './opportunities.ts'
import { stands } from './orderSearch.ts'

/** Nobody deletes a partner that business is being done with, or has been. */
export function refuseInBusiness(world: World, kind: PartnerKind, { id }: Partner) {
  const thisOne = `该${partners[kind].word}`
  const isCustomer = kind === 'Customer'
  const isOf = ({ customerId, supplierId, items }: Order) =>
    isCustomer
      ? customerId === id
      : supplierId === id || items.some(item => Number(item.supplierId) === id)
  const { opportunities, orders, carOrders } = world

  const hasChance = opportunities.some(
    one => one.customerId === id && one.delFlag !== '1' && isOpen(one),
  )
  if (isCustomer && hasChance) refuse(`${thisOne}有进行中的销售机会，不能删除`)
  const hasOrder = [...orders, ...carOrders].some(
    order => isOf(order) && stands(order) && order.delFlg !== '1',
  )
  if (hasOrder) refuse(`${thisOne}已有订单，不能删除`)
}
