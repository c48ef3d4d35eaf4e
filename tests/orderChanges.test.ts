// What becomes of an order between the member who sells and the one who approves.
import { expect, it } from 'vitest'
import { closeAllBut } from '@/platform/windows'
import { decide as decideFor } from '../server/orderApprovals.ts'
import { become, open, see, sent, server, start, tap, type } from './screen.ts'

const orderOf = (id: number) => server.world.orders.find(order => order.id === id)!

function look(account: 'engineering' | 'manager', id: number) {
  closeAllBut('')
  become(account, { orderListID: id })
  open('OrderDetail', 'Order/OrderDetail')
}

/** Decides about an order as whoever leads its owner. */
function decide(id: number, approves: boolean, opinion = '') {
  const manager = server.world.staff.find(({ account }) => account === 'manager')!
  decideFor(server.world, manager, id, approves, opinion)
}

it('cancels an approved order once the manager agrees', async () => {
  start('OrderDetail', 'Order/OrderDetail', { orderListID: 52_051 }, 'engineering')
  await tap('订单作废申请')
  await tap('新建订单作废申请')
  await type('作废原因', '  ')
  await tap('提交')
  await see('请输入作废原因！')

  await type('作废原因', ' 项目延期')
  server.nextCall('member/member/select/busiDept/byUser', { drop: true })
  await tap('商务人员')
  await see('网络不给力，请稍后重试！')
  await tap('提交')
  await tap('提交')
  const { no, businessId, deptId } = orderOf(52_051)
  expect(await sent('POST orderInvalidApply/saveSubmit')).toEqual({
    orderNo: no,
    orderType: '1',
    invalidReason: ' 项目延期',
    orderId: 52_051,
    businessId,
    deptId,
  })
  await see('审批中')
  await tap('新建订单作废申请')
  await see('该订单不能进行作废申请操作！')

  decide(52_051, true)
  look('engineering', 52_051)
  await see('已作废')
  await tap('动态')
  await see('审批通过了订单作废申请')
})
