// What a road trip does to a half-filled form: lost answers, the back key at the wrong moment, a session that ends.
import { expect, test } from 'vitest'
import '@/pages/shell/Settings.vue' // opens at once, before a short delay is over
import { notices } from '@/platform/alerts'
import { getLocVal, setLocVal } from '@/platform/store'
import { waiting } from '@/platform/windows'
import { settings } from '../server/settings'
import {
  back,
  front,
  gone,
  onTop,
  open,
  see,
  sent,
  server,
  start,
  tap,
  type,
  windows,
} from './screen'

/**
 * Looks in the front window only, so a field of the same name in a window below is not found. The
 * result is null if the front window has no such field.
 */
const field = (name: string) =>
  front().querySelector<HTMLTextAreaElement>(`[placeholder="${name}"]`)

/**
 * Works only on a form that has been changed, because an untouched one closes without the
 * question. It doesn't wait for the window below; the caller has to.
 */
async function leaveForm() {
  back()
  await see('是否返回上一页面')
  await tap('确定')
}

const contact = { id: 2001, code: 'Customer', resourceType: 'Customer', enpId: 2001 }

/**
 * Leaves the windows CRMLogin, Home, Contact and AddContact on each other, with a name and a
 * department typed and nothing sent. ContactObj has to be stored before Contact opens, as it says
 * whose contacts are listed. The post stays empty, which a later test relies on.
 */
async function fillContact() {
  start('CRMLogin', 'CRMLogin', { userCode: 'car', noLoginTime: '1' })
  await onTop('Home')
  setLocVal('ContactObj', JSON.stringify({ ...contact, pageName: 'CustomerDetail' }))
  open('Contact', 'Contact/Contact')
  await see('姓名：李明')
  await tap('新建联系人')
  await type('请输入姓名（必填）', '宋雅')
  await type('请输入对接部门', '技术部')
}

// The delay of 50 ms leaves time to go back before the answer is there. The trouble is set for one
// call only, so the second tap on 完成 goes through.
test.each([
  ['lost', { drop: true, delay: 50 }, '网络不给力，请稍后重试！'],
  ['refused', { status: 1, message: '联系人已存在', delay: 50 }, '联系人已存在'],
])(
  'a form that was left while it was sent comes back when that is %s',
  async (_, trouble, word) => {
    await fillContact()
    server.nextCall('contact/create', trouble)
    await tap('完成')
    await sent('POST contact/create')
    back()
    await onTop('Contact')
    await see(word)
    await onTop('AddContact')
    expect(field('请输入姓名（必填）')!.value).toBe('宋雅')
    await tap('完成')
    await onTop('Contact')
    await see('姓名：宋雅')
    // No form may be left waiting for an answer once the second attempt has succeeded.
    expect(waiting).toHaveLength(0)
  },
)

// Here the contact is stored and only the reading afterwards fails, so the list lacks the new
// name. Opening the form and going back, which asks nothing as nothing was typed, is enough to
// make the list read again.
test('a list that could not be read after a change is read when it is seen again', async () => {
  await fillContact()
  server.nextCall('member/res_link/targets', { drop: true })
  await tap('完成')
  await see('网络不给力')
  await gone('姓名：宋雅')
  await tap('新建联系人')
  await onTop('AddContact')
  back()
  await see('姓名：宋雅')
})

test('a form takes nothing while it is being sent', async () => {
  await fillContact()
  const isShut = () => Boolean(field('请输入职务')!.closest('[inert]'))
  // Holding the call instead of delaying it keeps the form in the sending state until fail() is
  // called, so the check for inert can't come too late.
  const fail = server.holdNextCall('contact/create', { drop: true })
  await tap('完成')
  await sent('POST contact/create')
  expect(isShut()).toBe(true)
  fail()
  // Polled, because the form opens up again only after the failure has travelled back to it.
  await expect.poll(isShut).toBe(false)
})

// With drop set to 'answer' the server does its work and only the reply is lost, so the form can't
// know that the contact exists. Two equal attempts must leave one contact; a changed one is first
// answered with a notice and is stored as a second contact when it is sent once more.
test('what is sent again after its answer was lost is stored once, unless it has been changed since', async () => {
  const stored = () =>
    server.world.contacts.filter(({ name }) => name === '宋雅').map(({ post }) => post)
  await fillContact()
  for (const times of [1, 2]) {
    server.nextCall('contact/create', { drop: 'answer' })
    await tap('完成')
    await sent('POST contact/create', times)
    await see('网络不给力，请稍后重试！')
    // The tap clears the notice. Otherwise the next round would find the old one and go on before
    // its own answer had been lost.
    await tap('姓名')
    await gone('网络不给力，请稍后重试！')
  }
  await type('请输入职务', '工程师')
  await tap('完成')
  await see('先前提交的内容已保存')
  // Still only the contact with the empty post: the changed form has been answered but not stored.
  expect(stored()).toEqual([''])

  await tap('完成')
  await onTop('Contact')
  // Sorted, so that the order in which the server keeps its contacts doesn't matter.
  expect(stored().sort()).toEqual(['', '工程师'])
})

// The contact is stored though its answer was lost, so the list below is out of date without
// having been told of a success. Its second reading is dropped as well, and coming back from
// Settings has to cause another one.
test('a list that may have changed is read again until that has worked', async () => {
  await fillContact()
  server.nextCall('contact/create', { drop: 'answer' })
  await tap('完成')
  await see('网络不给力，请稍后重试！')
  server.nextCall('contact/queryContactIdList', { drop: true })
  await leaveForm()
  await sent('POST contact/queryContactIdList', 2)
  await gone('宋雅')
  open('Settings', 'Settings')
  await see('退出登录')
  back()
  await see('姓名：宋雅')
})

// A form that fails comes back to save what was typed, but a list has nothing to save. Only the
// message may appear, and the new form has to stay on top.
test('a list that was left while it deleted stays away when that fails, and covers no form', async () => {
  await fillContact()
  await leaveForm()
  await onTop('Contact')
  await tap('删除')
  server.nextCall('contact/delete', { drop: true, delay: 50 })
  await tap('确定')
  await sent('POST contact/delete')
  back()
  open('AddContact', 'Contact/AddContact')
  await see('网络不给力，请稍后重试！')
  // The windows are compared only after nothing is waiting any more; before that, a list that
  // wrongly returned could still be on its way.
  await expect.poll(() => waiting).toHaveLength(0)
  expect(windows()).toEqual(['CRMLogin', 'Home', 'AddContact'])
})

test('a form that was left while it was sent closes with the success, which is told', async () => {
  await fillContact()
  server.nextCall('contact/create', { delay: 50 })
  await tap('完成')
  await sent('POST contact/create')
  back()
  await see('新建联系人成功')
  await see('姓名：宋雅')
  // The form must neither come back over the list nor stay among the waiting windows.
  expect([windows().at(-1), waiting.length]).toEqual(['Contact', 0])
})

test('whoever opens another window while a change is on its way reads there how it ended', async () => {
  start('ClientPoolList', 'ConsumerPool/ClientPoolList')
  server.nextCall('custocean/receive', { status: 1, message: '您的客户数已满', delay: 200 })
  await tap('领取')
  setLocVal('clientID', '2005')
  open('ClientPoolDetail', 'ConsumerPool/ClientPoolDetail')
  await see('您的客户数已满') // it doesn't stand for long
  await see('基础信息')
  expect(windows().at(-1)).toBe('ClientPoolDetail')
})

async function signIn(account: string) {
  await type('账号', account)
  await type('密码', settings.demoPassword)
  await tap('登录')
}

// The first request is refused for want of a session and the second is the same one, repeated
// after signing in, without another tap on 完成. That makes two requests and one contact. However
// many calls fail, the user is told once.
test('whose session ends goes on where they were, and what they had sent arrives', async () => {
  await fillContact()
  server.endSessions()
  await tap('完成')
  await see('用户凭证已过期，请重新登录')
  expect(notices.alerts).toHaveLength(1)
  await onTop('CRMLogin')
  await signIn('car')
  await onTop('Contact')
  await see('姓名：宋雅')
  await sent('POST contact/create', 2)
})

// The count stays at one: what the first user had sent must not be repeated in the name of the
// second. The stored ContactObj and the open windows go as well.
test('another user finds nothing of the one whose session has ended', async () => {
  await fillContact()
  server.endSessions()
  await tap('完成')
  await onTop('CRMLogin')
  await signIn('engineering')
  await onTop('Home')
  expect(windows()).toEqual(['CRMLogin', 'Home'])
  expect(getLocVal('ContactObj')).toBe('')
  await gone('宋雅')
  await sent('POST contact/create', 1)
})

// The request to sign out meets a session that has already ended. This must raise no alert, and
// the request must not be repeated after the next sign-in, which would end the new session at
// once.
test('whoever signs out after the session has ended stays signed out, and can sign in again', async () => {
  start('CRMLogin', 'CRMLogin', { userCode: 'car', noLoginTime: '1' })
  await onTop('Home')
  open('Settings', 'Settings')
  await see('退出登录')
  server.endSessions()
  await tap('退出登录')
  await tap('确定')
  await onTop('CRMLogin')
  expect([notices.alerts.length, windows().length, getLocVal('userCode')]).toEqual([0, 1, ''])
  await signIn('car')
  await onTop('Home')
  await sent('PATCH member/login/out', 1)
})

// The contact request reaches the server before the sessions end, so it gets its own refusal. The
// deletion is what runs into the ended session. Its taps have to fit into the 300 ms, or the form
// would be back before the sign-in opens.
test('what comes back while the user has to sign in again waits below that question', async () => {
  await fillContact()
  server.nextCall('contact/create', { delay: 300, status: 1, message: '请稍后再试' })
  await tap('完成')
  await sent('POST contact/create')
  back()
  await onTop('Contact')
  server.endSessions()
  await tap('删除')
  await tap('确定')
  await onTop('CRMLogin')
  // The returning form is put directly below the sign-in, so it is on top as soon as that closes.
  await expect.poll(windows).toEqual(['Home', 'Contact', 'AddContact', 'CRMLogin'])
  await signIn('car')
  await onTop('AddContact')
})

// The first attempt to sign out is given up because the refused form comes back, and signing out
// would lose it. In the second the request succeeds, and only then comes the question.
test('a sign-out waits for what is on its way, and for what could not be sent', async () => {
  await fillContact()
  server.nextCall('contact/create', { delay: 300, status: 1, message: '请稍后再试' })
  await tap('完成')
  await sent('POST contact/create')
  back()
  open('Settings', 'Settings')
  await tap('退出登录')
  await see('正在提交中，请稍候！')
  await onTop('AddContact')
  await gone('您确定退出登录吗？')
  server.nextCall('contact/create', { delay: 300 })
  await tap('完成')
  await sent('POST contact/create', 2)
  back()
  await onTop('Settings')
  await tap('退出登录')
  await see('您确定退出登录吗？')
  await tap('确定')
  await onTop('CRMLogin')
  expect(server.world.contacts.some(({ name }) => name === '宋雅')).toBe(true)
})

// Both details open under the same window name, so closing by name would hit the wrong one. The
// answer takes 500 ms, time enough to go back twice and open the second record.
test('a record that is handed on closes its own detail, not the one that was opened since', async () => {
  start('SalesOpportunity', 'SalesOpportunity/SalesOpportunity')
  const { id: me } = server.world.staff.find(({ account }) => account === 'car')!
  const own = server.world.opportunities.filter(({ ownerId }) => ownerId === me)
  const [first, second] = own.map(({ id }) => String(id))
  setLocVal('opportunityId', first)
  open('SalesOpportunityDetail', 'SalesOpportunity/SalesOpportunityDetail')
  await tap('更多')
  await tap('转移给其他人')
  server.nextCall('chance/chanceTransform', { delay: 500 })
  await tap('选择王伟')
  await tap('确定')
  await sent('POST chance/chanceTransform')
  back()
  back()
  setLocVal('opportunityId', second)
  open('SalesOpportunityDetail', 'SalesOpportunity/SalesOpportunityDetail')
  await type('快速记录', '明天再谈')
  await see('销售机会转移成功！')
  // A window that closed wrongly would do so shortly after the message. Without this pause the
  // next check could pass before that happens.
  await new Promise(later => setTimeout(later, 100))
  await onTop('SalesOpportunityDetail')
  expect(field('快速记录')!.value).toBe('明天再谈')
})

test('a record that has come back over another one closes alone as it is handed on', async () => {
  start('SalesOpportunity', 'SalesOpportunity/SalesOpportunity')
  const { id: me } = server.world.staff.find(({ account }) => account === 'car')!
  const own = server.world.opportunities.filter(({ ownerId }) => ownerId === me)
  const show = (nth: number) => {
    setLocVal('opportunityId', own[nth].id)
    open('SalesOpportunityDetail', 'SalesOpportunity/SalesOpportunityDetail')
  }
  show(0)
  await type('快速记录', '今天谈过')
  server.nextCall('DynamicNote/Create', { delay: 500, drop: true })
  await tap('发送')
  await sent('POST DynamicNote/Create')
  show(1)
  await type('快速记录', '明天再谈')
  // The first record is back on top once its old note is seen. Both windows have the same name, so
  // only the text tells them apart.
  await expect.poll(() => field('快速记录')?.value).toBe('今天谈过')
  await tap('更多')
  await tap('转移给其他人')
  await tap('选择王伟')
  await tap('确定')
  await see('销售机会转移成功！')
  await expect.poll(() => field('快速记录')?.value).toBe('明天再谈')
})

test('what is added to a record that has come back never goes to the one that was open meanwhile', async () => {
  start('CustomerList', 'Customer/CustomerList')
  function show(customer: number) {
    setLocVal('CusID', customer)
    open('CustomerDetail', 'Customer/CustomerDetail')
  }
  async function writeAddress(street: string) {
    await tap('详细资料')
    await tap('编辑')
    await tap('新增地址')
    await type('点击填写', street)
  }
  show(2001)
  await type('快速记录', '今天谈过')
  // Held until the address form of customer 2009 is open, so that customer 2001 comes back over a
  // half-written address.
  const fail = server.holdNextCall('DynamicNote/Create', { drop: true })
  await tap('发送')
  await sent('POST DynamicNote/Create')
  back()
  show(2009)
  await writeAddress('二号路')
  fail()
  await onTop('CustomerDetail')
  await writeAddress('一号路')
  await tap('保存')
  // CusID was last set to 2009 by show(), so the id has to come from the window that is being used
  // and not from the store.
  expect(await sent('POST deliveryaddr')).toMatchObject({
    resourceId: 2001,
    locations: '一号路',
  })

  back()
  await leaveForm() // the note is still there
  await onTop('Addaddress')
  await tap('保存')
  expect(await sent('POST deliveryaddr', 2)).toMatchObject({
    resourceId: 2009,
    locations: '二号路',
  })
})

// The records are reached through functions, as the server's world is to be read when the test
// runs and not when the table is built.
test.each([
  ['Leave/LeaveList', () => server.world.absences.Leave],
  ['VisitReport/VisitReport', () => server.world.visitReports],
  ['WorkReport/WorkReport', () => server.world.workReports],
] as const)('a draft that was deleted on another phone leaves %s, too', async (list, records) => {
  const name = list.split('/')[1]
  start(name, list)
  await see('#草稿#')
  // Empties the server's own array in place, while the list on the screen still shows the draft.
  records().length = 0
  const row = [...front().querySelectorAll('li')].find(one => one.textContent!.includes('#草稿#'))!
  row.querySelector('button')!.click()
  await see('该数据不存在')
  back()
  await onTop(name)
  await gone('#草稿#')
})
