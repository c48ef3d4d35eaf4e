/*
 * Walks through the supplier pages as a member would, and checks both what the screen shows and
 * what the test server received. Tests begin at the list, either on a record prepared by visit()
 * or with a new supplier that describe() and finish() carry through the steps of its form. Trouble
 * is queued with server.nextCall before the tap that causes the call, and is used up by the first
 * call whose path begins with the given one. Where the same request goes out twice, sent() gets a
 * 2 to look at the second.
 */
import { expect, test, vi } from 'vitest'
import { received } from '@/core/handOff'
import type { Supplier } from '../server/kept.ts'
import {
  back,
  front,
  gone,
  onTop,
  see,
  sent,
  server,
  start,
  tap,
  type,
  windows,
  type Account,
} from './screen'

// Vitest moves these calls above the imports, so the pages load the replacements from the start.
// One module serves for both the camera and the transfers.
vi.mock('@/platform/camera', () => import('./pictures'))
vi.mock('@/platform/transfers', () => import('./pictures'))

const list = (account?: Account) => start('SupplierList', 'Supplier/SupplierList', {}, account)

/** Opens one of the member's own suppliers. */
async function visit(change: Partial<Supplier> = {}, account: Account = 'engineering') {
  list(account)
  const { id } = server.world.staff.find(one => one.account === account)!
  const supplier = server.world.suppliers.find(({ ownerId }) => ownerId === id)!
  // The defaults describe an approved, unlocked supplier, and change is applied after them, so it
  // wins. The object belongs to the server's world and is returned as it is: a test that sets a
  // field on it later changes what the server holds.
  Object.assign(supplier, { locked: '0', approvalStatus: '4' }, change)
  await tap(supplier.fullName)
  await see('状态：')
  return supplier
}

test('suppliers are asked for by all conditions, and are found by name', async () => {
  list('manager')
  const nothing = {
    ptype: 0,
    ownerIdArray: [],
    supTypeArray: [],
    beginDate: '',
    timeType: '',
    endDate: '',
    poolIds: [],
  }
  expect(await sent('POST supplier/list/1/15')).toEqual(nothing)
  await tap('供应商类型')
  await tap('工厂')
  await tap('确定')
  // The new condition goes out together with all the others, which keep their empty values.
  expect(await sent('POST supplier/list/1/15', 2)).toEqual({ ...nothing, supTypeArray: [1] })
  await tap('搜索')
  await type('请在输入框内输入关键词', '宁波瑞丰')
  // requestSubmit() fires the submit event that the page listens for; submit() would skip it.
  front().querySelector('form')!.requestSubmit()
  await tap('宁波瑞丰新材料有限公司')
  await onTop('SupplierDetail')
})

/** Fills the first two steps. */
async function describe() {
  list()
  await tap('新建供应商')
  await type('必填', ' 苏州新源改性材料')
  for (const [label, choice] of [
    ['供应商类型', '工厂'],
    ['所属区域', '华东'],
  ]) {
    await tap(label)
    await tap(choice)
    // The choice is made away from the form, so the next label can be tapped only once the form is
    // in front again.
    await onTop('AddSupplier')
  }
}

test('a supplier is created in three steps, and none loses anything on the way back', async () => {
  await describe()
  await tap('交提货地址')
  await tap('新增地址')
  await type('地址', '星湖街328号')
  await tap('保存')
  await onTop('AddressList')
  back() // an only address is the default one
  await onTop('AddSupplier')
  await see('星湖街328号')
  // The letter makes the number invalid, so the form has to stay in front until the field is
  // corrected.
  await type('电话', '0512x6288')
  await tap('下一步')
  await see('请填写正确的座机号')
  await type('电话', '0512-6288')
  await tap('下一步')

  await see('上传供应商资质')
  await tap('点击拍照')
  await tap('相机')
  await expect.poll(() => front().querySelectorAll('img')).toHaveLength(1)
  await tap('下一步')
  await tap('保存')
  await see('请输入联系人姓名')
  await type('请输入姓名（必填）', '宋雅')
  // Two steps back lead to the first form. The name is changed there, and the picture and the
  // contact's name must still be in place on the way forward, as neither is entered again.
  for (const step of ['Upload', 'AddSupplier']) {
    back()
    await onTop(step)
  }
  await type('必填', '苏州新源改性材料二厂')
  await tap('下一步')
  await see('上传供应商资质')
  expect(front().querySelectorAll('img')).toHaveLength(1)
  await tap('下一步')
  await see('苏州新源改性材料二厂')
  await tap('保存')
  await tap('保存')
  await onTop('SupplierList')
  await see('苏州新源改性材料二厂')

  const body = await sent('POST supplier')
  // toMatchObject ignores fields that are not listed, so credentials and country are checked on
  // their own below. The type goes out as the text '1' here, while the condition of the list sends
  // the number 1.
  expect(body).toMatchObject({
    supType: '1',
    fullName: '苏州新源改性材料二厂',
    enFullName: '',
    region: '1',
    deptId: 11,
    tel: '0512-6288',
    addrs: [{ addressCode: '', def: '1', locations: '星湖街328号' }],
    contact: {
      srcType: 'Supplier',
      resourceType: 'Supplier',
      name: '宋雅',
      gender: '0',
      deptId: 11,
    },
    submitType: 0,
  })
  // One picture was taken, so this is a single id, with no separator.
  expect(body.credentials).toMatch(/^\d+$/)
  expect(body).not.toHaveProperty('country')
  expect(windows()).toEqual(['SupplierList'])
})

/** Gives the supplier in front an address and goes to the last step. */
async function finish(name: string, street: string) {
  await tap('交提货地址')
  await onTop('AddressList')
  // A new supplier starts without addresses; one left over from an earlier supplier would show up
  // here.
  expect(front().querySelectorAll('li')).toHaveLength(0)
  await tap('新增地址')
  await type('地址', street)
  await tap('保存')
  await onTop('AddressList')
  back()
  await onTop('AddSupplier')
  await type('必填', name)
  await tap('下一步')
  await onTop('Upload')
  await tap('下一步')
  await onTop('AddContact')
  await type('请输入姓名（必填）', '宋雅')
}

test('a supplier that comes back while the next one is written keeps its addresses, and so does that', async () => {
  await describe()
  await finish('甲', '一号路')
  // This has to come after finish(): the path also matches supplier/exist and supplier/list, and
  // an earlier call would use the trouble up. The refusal arrives 1.5 seconds late, when the
  // second supplier is already being written, and nothing is stored.
  server.nextCall('supplier', { delay: 1500, status: 1, message: '请稍后再试' })
  await tap('保存')
  back()
  await tap('取消')
  await onTop('SupplierList')
  await tap('新建供应商')
  await onTop('AddSupplier')
  await tap('交提货地址')
  await onTop('AddressList')
  // The first supplier is still on its way to the server, and its address must not turn up in the
  // second one.
  expect(front().querySelectorAll('li')).toHaveLength(0)
  await tap('新增地址')
  await type('地址', '二号路')
  await tap('保存')
  await see('请稍后再试')
  await onTop('AddContact')
  for (const step of ['Upload', 'AddSupplier']) {
    back()
    await onTop(step)
  }
  // The refused supplier is in front again, so its own address has to be here, and not the one
  // entered meanwhile for the other.
  await tap('交提货地址')
  await see('一号路')
  await gone('二号路')
})

test('a picture that is stored or deleted after a step back counts all the same', async () => {
  const pictures = (count: number) =>
    expect.poll(() => front().querySelectorAll('img')).toHaveLength(count)
  // Leaves the pictures and opens them again while a call about them is still running.
  async function goBackAndForth() {
    back()
    await onTop('AddSupplier')
    await tap('下一步')
    await see('上传供应商资质')
  }
  await describe()
  await tap('下一步')
  server.nextCall('Attach/createByApp', { delay: 100 })
  await tap('点击拍照')
  await tap('相机')
  // The server notes a call before it waits out the delay, so the step back falls within those 100
  // milliseconds.
  await sent('POST Attach/createByApp/A/0')
  await goBackAndForth()
  await pictures(1)

  // The picture is on screen by now, so the upload is finished and its file is the last one kept.
  const { id } = server.world.files.at(-1)!
  server.nextCall('Attach/Del', { delay: 100 })
  await tap('删除图片1')
  await tap('确定')
  await sent(`POST Attach/Del/${id}`)
  await goBackAndForth()
  await pictures(0)
})

test('a name that is typed while another one is checked is checked, too', async () => {
  await describe()
  // No status is given, so the call is only slow and then gets its real answer. The name changes
  // within that time, and the answer about the old name must not let the new one pass unchecked.
  server.nextCall('supplier/exist', { delay: 200 })
  await tap('下一步')
  await sent('POST supplier/exist')
  await type('必填', '苏州新源塑业')
  await see('上传供应商资质')
  expect(await sent('POST supplier/exist', 2)).toMatchObject({ fullName: '苏州新源塑业' })
})

test('a new supplier goes to the chosen approver', async () => {
  await describe()
  await tap('下一步')
  await see('上传供应商资质')
  await tap('下一步')
  await type('请输入姓名（必填）', '宋雅')
  await tap('保存并提交')
  await tap('韩冰')
  await tap('确定')
  await onTop('SupplierList')
  // Submitting sends the text '1', where plain saving sends the number 0.
  expect(await sent('POST supplier')).toMatchObject({ submitType: '1', approver: 1202 })
  expect(windows()).toEqual(['SupplierList'])
  expect(server.world.suppliers[0]).toMatchObject({ approvalStatus: '2', approverName: '韩冰' })
})

// Each change is laid over the defaults of visit(). With approvalStatus '1' alone the menu holds
// 锁定 and 删除; with locked '1' as well, only 解锁 is left. The last column tells whether the details
// offer editing.
test.each<[string, Partial<Supplier>, string[], boolean]>([
  ['active', {}, ['锁定', '新建采购订单', '删除'], true],
  ['new', { approvalStatus: '1' }, ['锁定', '删除'], true],
  ['locked and new', { approvalStatus: '1', locked: '1' }, ['解锁'], false],
  ['in approval', { approvalStatus: '2' }, ['锁定', '撤回'], false],
])(
  'a supplier that is %s offers its owner what its state allows',
  async (_, change, menu, edits) => {
    await visit(change)
    await tap('更多')
    const entries = () => [...front().querySelectorAll('[role=menuitem]')]
    await expect.poll(() => entries().map(entry => entry.textContent?.trim())).toEqual(menu)
    back()
    await tap('详细资料')
    // Waits until the details are drawn; before that, a missing 编辑资料 would prove nothing.
    await see('供应商英文名称')
    expect(front().textContent!.includes('编辑资料')).toBe(edits)
  },
)

test('an order is begun for the supplier, whatever the server answers about the department', async () => {
  const { id, fullName } = await visit()
  // A lost call stops the order with a message, and the member can try again. An answer lets it
  // begin, even one with status 1.
  server.nextCall('order/queryDept', { drop: true })
  await tap('更多')
  await tap('新建采购订单')
  await see('网络不给力，请稍后重试！')
  server.nextCall('order/queryDept', { status: 1, message: '' })
  await tap('更多')
  await tap('新建采购订单')
  await onTop('AddPurchaseOrder')
  expect(received('goToOrderList')).toEqual({
    id: String(id),
    SupplierName: fullName,
    code: 'supplierId',
  })
})

test('a changed supplier is sent whole, with files that its form doesn’t show', async () => {
  const supplier = await visit({ approvalStatus: '1', city: '苏州市' })
  // No picture of this file appears in the form, so its id can reach the request only if the form
  // hands on what it was given.
  const drawing = server.world.keepFile('plan.dwg', '', new Uint8Array())
  supplier.credentials = String(drawing.id)
  await tap('详细资料')
  await tap('编辑资料')
  await type('工商执照', '9131')
  await tap('保存')
  await onTop('SupplierDetail')
  await see('9131')
  const body = await sent('PUT supplier/modify')
  // The registration time is expected as local midnight of the stored day, in milliseconds.
  expect(body).toMatchObject({
    id: supplier.id,
    city: '苏州市',
    licenseNo: '9131',
    credentials: String(drawing.id),
    regTime: new Date(supplier.regTime!).setHours(0, 0, 0, 0),
    submitType: 0,
    haveMdm: '',
  })
  // Prompts of the form, such as those that begin with 点击, must not be sent as values.
  expect(JSON.stringify(body)).not.toContain('点击')
})

test('a rejected supplier is laid before an approver again', async () => {
  const supplier = await visit({ approvalStatus: '3' })
  await tap('详细资料')
  await tap('编辑资料')
  await tap('保存并提交')
  await tap('沈悦')
  await tap('确定')
  await onTop('SupplierDetail')
  await see('审批中')
  // Submitting uses this request, whereas plain saving goes to supplier/modify.
  expect(await sent('PUT supplier')).toMatchObject({ id: supplier.id, submitType: '1' })
})

test('a supplier on screen is approved as soon as it is seen again', async () => {
  const supplier = await visit({ approvalStatus: '2' })
  await see('审批中')
  // Changes the server's record behind the page's back; only the event below gives the page a
  // reason to ask again.
  supplier.approvalStatus = '4'
  document.dispatchEvent(new Event('visibilitychange'))
  await see('审批通过')
})
