/*
 * Walks through creating, submitting, reviewing and editing a product as a user does, by tapping
 * and typing into the front window. What the form has sent is read back with sent, and what the
 * server holds is found in server.world, which some tests also change directly to play a
 * colleague. A reply that is to be late, lost or different is arranged with server.nextCall before
 * the tap that causes the request. Windows get their input from list, become or detail, so these
 * come before the first tap.
 */
import { describe, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { subscribe } from '@/platform/channels'
import { getLocVal } from '@/platform/store'
import { closeAllBut } from '@/platform/windows'
import { describeProduct, list, photograph, pictures, texts } from './newProduct'
import {
  back,
  become,
  front,
  gone,
  onTop,
  open,
  see,
  sent,
  server,
  tap,
  tapTwice,
  type,
  windows,
  type Account,
} from './screen'

// Vitest moves these calls above the imports, so the windows load ./pictures instead of the real
// camera and transfers.
vi.mock('@/platform/camera', () => import('./pictures'))
vi.mock('@/platform/transfers', () => import('./pictures'))

/**
 * Looks in the front window alone, for an exact text or aria-label. Without a match the result is
 * undefined, which the tests for withheld buttons rely on.
 */
const button = (label: string) =>
  [...front().querySelectorAll('button')].find(
    one => one.textContent!.trim() === label || one.getAttribute('aria-label') === label,
  )

/** The time that a finger takes. */
const pause = () => new Promise(done => setTimeout(done, 20))

/** Opens the detail of a product of the demo, with what the server is to say differently. */
async function detail(account: Account, mark: string, answer?: object) {
  // Takes the first product with this mark. A mark that the demo lacks fails right here, at the
  // destructuring.
  const { id } = server.world.products.find(product => product.mark === mark)!
  // The window learns from ProductDetailID which product to show, so this has to be set before it
  // opens.
  become(account, { ProductDetailID: id })
  if (answer) {
    // The answer is spread last and may therefore replace the id, mark or name given before it.
    const reply = { status: 0, data: { id, mark, name: mark, ...answer } }
    server.nextCall(`product/getDetail/${id}`, reply)
  }
  open('ProductDetail', 'Product/ProductDetail')
  // Waits for the loaded detail, so that callers may look for buttons at once without polling.
  await see('系统信息')
}

test('a product is created once, with its own pictures and no danger class of another one', async () => {
  // D01 stands for a danger class left behind by another product. The new form must ask for a
  // class all the same.
  list('car', { productGoodsTypeId: 'D01', openOrderType: '1' })
  await describeProduct()
  await tap('下一步')
  await see('请选择危险品类别！')
  await tap('危险品类别')
  await tap('易燃液体')
  await onTop('AddProduct')
  // Answering no after a class was picked has to drop that class: the request at the end carries
  // dangerousStr '0' and an empty dangerType.
  await tap('否')
  // The demo holds PP T20, so the lower-case spelling shows that case does not make a mark unique.
  await type('商品牌号', 'pp t20')
  await tap('下一步')
  await see('商品牌号已存在')
  await type('商品牌号', texts.商品牌号)
  // A check without an answer must not count as passed. The form stays, and the next tap checks
  // again.
  server.nextCall('product/dupliMarkCkeck', { drop: true })
  await tap('下一步')
  await see('网络不给力，请稍后重试！')
  await tap('下一步')
  await see('点击拍照')

  // The size limit is 1,048,576 bytes, 1024 times 1024. b.png is one byte over it and is refused,
  // while c.JPG below has exactly that size and passes. a.jpeg is tiny, so its ending alone can be
  // the reason.
  for (const [name, size, problem] of [
    ['a.jpeg', 1, '请选择格式为png或者jpg的图片！'],
    ['b.png', 1_048_577, '请选择大小小于1M的图片！'],
  ] as const) {
    await photograph(name, size)
    await see(problem)
  }
  // Both pictures must be turned down before an upload starts, not after it.
  expect(server.received.filter(({ path }) => path.startsWith('Attach'))).toEqual([])
  await photograph('c.JPG', 1_048_576)
  await expect.poll(pictures).toBe(1)
  await photograph('d.png')
  await expect.poll(pictures).toBe(2)

  back()
  await onTop('AddProduct')
  await tap('下一步')
  await expect.poll(pictures).toBe(2) // a way back loses nothing
  server.nextCall('product/create', { status: 1, message: '产品库维护中' })
  await tap('保存')
  await see('产品库维护中')
  tapTwice('保存')
  await onTop('ProductManagement')
  await see('PP X1')

  // Two requests in all: the refused one, and a single one for the double tap. A third would mean
  // that the product had been created twice.
  const product = await sent('POST product/create', 2)
  expect(product).toEqual({
    name: '聚丙烯 PP',
    mark: 'PP X1',
    catagory: 302,
    unitCode: 'U02',
    unitName: '千克',
    productPlace: '宁波',
    supplierId: 6002,
    supplyName: '上海瑞丰新材料有限公司',
    dangerousStr: '0',
    dangerType: '',
    companyType: 'pd',
    resourceDeptId: 11,
    resourceDeptPath: '/1/10/11',
    colorCode: '',
    desc: '',
    useFlagStr: 0,
    imgUrls: [expect.stringMatching(/^\/files\/.*\.jpg$/), expect.stringMatching(/\.png$/)],
  })
  // The windows of the form must be closed as well, or the back key would lead into a form that
  // has been saved.
  expect(windows()).toEqual(['ProductManagement'])
})

test('what is typed while the mark is checked belongs to the product, and another mark is checked, too', async () => {
  list()
  await describeProduct()
  await tap('否')
  // The check of PP X1 is held up for 200 ms, while the description and the mark are changed. Its
  // good answer says nothing about PP T20, so the form has to ask again and then finds the
  // duplicate.
  server.nextCall('product/dupliMarkCkeck', { delay: 200 })
  await tap('下一步')
  await type('产品描述', '耐热')
  await type('商品牌号', 'PP T20')
  await see('商品牌号已存在')
  await type('商品牌号', 'PP X2')
  await tap('下一步')
  await tap('保存')
  await onTop('ProductManagement')
  expect(await sent('POST product/create')).toMatchObject({
    mark: 'PP X2',
    desc: '耐热',
    companyType: 'pd', // their only one
  })
})

test('one submits a product, another refuses it with an opinion, and it is submitted again', async () => {
  list()
  await describeProduct()
  await tap('危险品类别')
  await tap('腐蚀性物质')
  await onTop('AddProduct')
  await tap('下一步')
  await tap('保存并提交')
  await see('周建国')
  // Clicks the first radio button shown at that moment. After the search for 建国 this is the person
  // with id 1003.
  const choose = () => front().querySelector<HTMLElement>('[type=radio]')!.click()
  choose()
  await type('按商务人员名称', '建国')
  await tap('搜索')
  await gone('赵敏')
  await tap('确定') // whoever had been chosen may be hidden now
  await see('请选择审批人！')
  await pause()
  choose()
  await tap('确定')
  await onTop('ProductManagement')
  // Submitting sends catagory and supplierId as strings, whereas plain creation sends the numbers
  // 302 and 6002.
  expect(await sent('POST product/pendingApprove')).toMatchObject({
    catagory: '302',
    supplierId: '6002',
    dangerType: 'D06',
    auditPerson: '1003',
    imgUrls: [],
  })

  // The manager is person 1003, who was chosen above, so the request waits in this account's
  // backlog.
  become('manager', { openBacklogListType: '103' })
  closeAllBut('')
  open('backlogList', 'News/backlogList')
  await tap('提交了产品“PP X1”，请您审批')
  await see('危险品类别：腐蚀性物质')
  await tap('拒绝')
  await tap('确定')
  await see('请输入审批意见！')
  // One character over the limit of 100.
  await type('审批意见', '一'.repeat(101))
  await tap('确定')
  await see('审批意见不能超过100字符！')
  await type('审批意见', '缺少检测报告')
  back() // the box keeps what was typed, and so does the product
  await tap('同意')
  await type('审批意见', '好')
  await tap('取消') // which drops this opinion alone
  // Vue removes the box on the next tick. Without the wait, back could still be meant for the box
  // and not for the window, which is to ask before the refusal typed earlier is lost.
  await nextTick()
  back()
  await see('是否返回上一页面')
  await tap('取消')
  await tap('拒绝')
  tapTwice('确定')
  await onTop('backlogList')
  await gone('PP X1')
  // Of the three texts typed, the one kept from the closed box is sent, neither the overlong one
  // nor the dropped consent.
  expect(await sent('PUT product/reCall')).toEqual({
    id: expect.stringMatching(/^\d+$/),
    name: '聚丙烯 PP',
    mark: 'PP X1',
    reviewOpinion: '缺少检测报告',
    updateTime: expect.any(Number),
  })

  closeAllBut('')
  await detail('car', 'PP X1')
  await see('拒绝：缺少检测报告')
  await tap('更多')
  await tap('编辑')
  await tap('保存并提交')
  await see('周建国')
  choose()
  // Here the server carries out the change and only its answer is lost. The form cannot know that
  // and reports a bad connection, so the second tap submits what is already submitted and must
  // still end well.
  server.nextCall('product/updateAndapprove', { drop: 'answer' })
  await tap('确定')
  await see('网络不给力，请稍后重试！')
  await tap('确定') // it has been submitted
  await expect.poll(windows).toEqual([])
  expect(await sent('PUT product/updateAndapprove', 2)).toMatchObject({ auditPerson: '1003' })

  await detail('manager', 'PP X1')
  await tap('同意')
  await tap('确定') // an opinion is not asked for
  await expect.poll(windows).toEqual([])
  expect(server.world.products[0]).toMatchObject({ audited: '1', useFlagStr: '启用' })
})

test('the first thing that is missing or too long is told', async () => {
  list()
  await describeProduct()
  await tap('否')
  // Nothing is put right between the rows, so the mistakes pile up from the bottom of the form to
  // its top, and the topmost one has to be told. In the last row the place is blank and the mark
  // is empty, yet the name is reported. The long texts exceed their limits by one character, and
  // the word 必填 counts as no name.
  for (const [label, text, problem] of [
    ['产品描述', '一'.repeat(201), '产品描述不能超过200个字符！'],
    ['色号代码', '1'.repeat(21), '色号代码不能超过20个字符！'],
    ['产地', '宁'.repeat(21), '产地不能超过20个字符！'],
    ['产地', ' ', '请填写产地！'],
    ['商品牌号', 'x'.repeat(65), '商品牌号不能超过64个字符！'],
    ['商品牌号', '', '请填写商品牌号！'],
    ['商品名称', 'x'.repeat(256), '商品名称不能超过255个字符！'],
    ['商品名称', '必填', '请填写商品名称！'],
  ]) {
    await type(label, text)
    await tap('下一步')
    await see(problem)
  }
  // The server is not asked about a mark while the form itself still finds something wrong.
  await sent('POST product/dupliMarkCkeck', 0)
})

test('a class is searched here, a supplier on the server, and only the form that asked takes the choice', async () => {
  list()
  await tap('新建产品')
  await tap('商品分类')
  await see('改性ABS')
  // Lower-case abs has to find 改性ABS.
  await type('请输入商品分类名称', 'abs')
  await tap('搜索')
  await gone('聚甲醛')
  await see('改性ABS')
  await type('请输入商品分类名称', '没有')
  await tap('搜索')
  await see('暂无相关数据')
  // The two searches filtered rows that had been loaded already, so they add no request for the
  // classes.
  await sent('GET productcategory/querySecondCategory')
  back()

  await tap('供应商')
  await see('宁波恒泰新材料有限公司')
  server.nextCall('supplier/list/all/fullname', { status: 0, data: [{ id: 9, fullName: '甲&乙' }] })
  await type('请输入供应商名称', '乙')
  await tap('搜索')
  await tap('甲&乙')
  // Unlike the classes, suppliers are asked for again with each search: once on opening and once
  // with the typed text.
  expect(await sent('POST supplier/list/all/fullname/1/15', 2)).toEqual({ fullName: '乙' })
  await onTop('AddProduct')
  await see('甲&乙')

  open('ProductModify', 'Product/ProductModify') // another form, opened over the first one
  open('SupplierSearch', 'Product/SupplierSearch')
  await tap('宁波恒泰新材料有限公司')
  back()
  // The second choice was meant for ProductModify. AddProduct lies below it and must not take the
  // supplier over, though it is still open.
  await onTop('AddProduct')
  await see('甲&乙')
})

test('a customs code is searched by its number or its name', async () => {
  list()
  const heard = vi.fn()
  const stop = subscribe('checkCustomsCodeName', heard)
  open('CustomsCode', 'Product/CustomsCode')
  await see('3902100090:初级形状的聚丙烯')
  // The doubled backslash is a single one in the label.
  await type('请输入海关编码\\海关商品名称', '3908')
  await tap('搜索')
  await gone('聚丙烯')
  expect(await sent('POST codeDetail/query', 2)).toEqual({
    ctCode: 'DATA.CIQCode',
    pageNumber: 1,
    pageSize: 20,
    keyWord: '3908',
  })
  await type('请输入海关编码\\海关商品名称', '聚甲醛')
  await tap('搜索')
  await tap('3907101000:初级形状的聚甲醛')
  await onTop('ProductManagement')
  stop()
  // The choice travels two ways: the name goes over the channel, once, and the number is left in
  // the store.
  expect(heard).toHaveBeenCalledExactlyOnceWith('初级形状的聚甲醛')
  expect(getLocVal('productCustomsCodeId')).toBe('3907101000')
})

test('an administrator gives a new product to a company and a department, others to their own', async () => {
  const isFixed = (label: string) => button(label)!.hasAttribute('disabled')
  list('car')
  // A copy of the profile, so that the other sector below does not change the staff of the demo.
  const profile = { ...server.world.staff.find(({ account }) => account === 'car') }
  become('car', { userInfo: { ...profile, secondarySector: 62 } })
  await tap('新建产品')
  await see('汽车料华东组')
  await expect.poll(() => [isFixed('所属公司'), isFixed('所属部门')]).toEqual([true, true])

  list('admin')
  await describeProduct()
  await tap('否')
  const company = { id: 1, name: '华东材料贸易', idPath: '', code: 'HQ' }
  server.nextCall('member/dept/select/all/json', { status: 0, data: company })
  await tap('所属部门')
  await tap('选择华东材料贸易')
  await tap('确定')
  await onTop('AddProduct')
  await tap('所属公司')
  await tap('精品材料公海')
  await onTop('AddProduct')
  await tap('下一步')
  await tap('保存')
  // The chosen pool is sent as the code jp, and the department with a path that ends in its own
  // id, 1.
  expect(await sent('POST product/create')).toMatchObject({
    companyType: 'jp',
    resourceDeptId: 1,
    resourceDeptPath: '1/',
  })
})

test('no product lacks its company, and its owner corrects a wrong one until it is approved', async () => {
  list('manager')
  // With the pools lost, the form cannot fill in the company by itself, so the user has to be
  // asked for it.
  server.nextCall('custpool/list/filteruser', { drop: true })
  await describeProduct()
  await tap('否')
  await tap('下一步')
  await see('请选择所属公司！')
  await tap('所属公司')
  await tap('汽车材料公海')
  await onTop('AddProduct')
  await tap('下一步')
  await tap('保存')
  await tap('PP X1')
  await see('所属公司：汽车料')

  await tap('更多')
  await tap('编辑')
  await tap('所属公司')
  await tap('工程材料公海')
  await onTop('ProductModify')
  await tap('保存')
  await onTop('ProductDetail')
  await see('所属公司：工程料')
})

test('a company that has been chosen stays, however late the pools arrive', async () => {
  list('admin')
  server.nextCall('custpool/list/filteruser', { delay: 600 })
  await tap('新建产品')
  await tap('所属公司')
  await tap('精品材料公海')
  await onTop('AddProduct')
  // The pools were requested before the choice, so after another 600 ms their answer is in and has
  // had its chance to overwrite the company.
  await new Promise(done => setTimeout(done, 600))
  await see('精品材料公海')
})

test('an approved product keeps what its approval has settled', async () => {
  list()
  // This is the server's own object, not a copy: the changes below reach the server, and what is
  // saved shows up in it.
  const product = server.world.products[0]
  // A dangerous product without a class would be stopped in the new form. Here it must not keep
  // the owner from saving.
  Object.assign(product, { desc: null, dangerousStr: '1', dangerType: '' }) // from before there were classes
  const [path] = product.imgUrls
  await detail('car', 'PP T20')
  await tap('更多')
  await tap('编辑')
  await see('产品编辑')
  await see('聚丙烯')
  expect(button('保存并提交')).toBeUndefined()
  expect(button('基本计量单位')!.hasAttribute('disabled')).toBe(true)
  await type('产地', '苏州')
  await photograph('e.png')
  await expect.poll(pictures).toBe(2)
  server.nextCall('product/update', { drop: 'answer' })
  await tap('保存')
  await see('网络不给力，请稍后重试！')
  // The save went through although its answer was lost, so the new picture already stands second
  // in the server's list.
  const [, own] = product.imgUrls
  product.imgUrls.push('/files/theirs.png') // a colleague has added one, too
  await tap('保存')
  await onTop('ProductDetail')
  await see('苏州')
  // The second save has to merge three lists: sending only the form's two pictures would delete
  // the colleague's, and adding the new one again would double it. The request puts /web before
  // each path, while the server stores the paths without it.
  expect(await sent('PUT product/update', 2)).toMatchObject({
    id: 4001,
    unitCode: 'U01',
    unitName: '公吨',
    catagory: 301,
    supplierId: 6001,
    ciqCodeCode: '3902100090',
    productPlace: '苏州',
    useFlagStr: '启用',
    imgUrls: [path, own, '/files/theirs.png'].map(picture => `/web${picture}`),
  })
  expect(product.imgUrls).toEqual([path, own, '/files/theirs.png'])
})

describe('the detail', () => {
  // All flags are off, so each row below turns on just what it is about. Inside this block the
  // name hides the imported open, which detail still uses.
  const open = { approveFlag: false, refuseFlag: false, recallFlag: false }
  // A row holds the case, the account, what the server answers, and the buttons offered and
  // withheld. car is person 1001 and manager is 1003, so ownerId decides whether the account owns
  // the product. With audited '0' ownership is not enough: the manager gets 更多 and car does not.
  test.each<[string, Account, object, string[], string[]]>([
    ['its reviewer', 'manager', { approveFlag: true }, ['同意'], ['拒绝', '更多']],
    ['who looks on', 'manager', { recallFlag: true }, [], ['同意', '拒绝']],
    ['who lost the right', 'car', { approveFlag: true, refuseFlag: true }, [], ['同意', '拒绝']],
    ['its owner', 'car', { audited: '1', ownerId: 1001 }, ['更多'], ['同意']],
    ['a colleague', 'car', { audited: '1', ownerId: 1003 }, [], ['更多']],
    ['an administrator', 'admin', { audited: '2', ownerId: 1001 }, ['更多'], []],
    ['an administrator, once closed', 'admin', { audited: '5', ownerId: 1004 }, [], ['更多']],
    ['an owner who may withdraw', 'manager', { audited: '0', ownerId: 1003 }, ['更多'], []],
    ['an owner who may not', 'car', { audited: '0', ownerId: 1001 }, [], ['更多']],
  ])('offers %s what they may do', async (_, account, answer, offered, withheld) => {
    list(account)
    await detail(account, 'PP T20', { ...open, ...answer })
    for (const label of offered) expect(button(label)).toBeDefined()
    for (const label of withheld) expect(button(label)).toBeUndefined()
    // The answer has few fields, and those without a value must not be printed as a word.
    expect(front().textContent).not.toContain('null')
  })

  test('tells why a product cannot be withdrawn any more, and shows what has become of it', async () => {
    list('manager')
    const product = server.world.products.find(
      ({ ownerId, audited }) => ownerId === 1003 && audited === '0',
    )!
    await detail('manager', product.mark)
    // The product is approved behind the back of the open window, which still offers to withdraw
    // it. The refusal has to bring the new state onto the screen.
    product.audited = '1'
    await tap('更多')
    await tap('撤回')
    await see('该产品不在审批中')
    await see('审批通过')
  })

  test('keeps the opinion that was being sent when the back key closed its box', async () => {
    list('manager')
    await detail('manager', 'PP T20', { ...open, approveFlag: true, refuseFlag: true })
    await tap('拒绝')
    await type('审批意见', '缺少检测报告')
    // The request fails only after 100 ms, when both the box and the window have been closed.
    server.nextCall('product/reCall', { drop: true, delay: 100 })
    await tap('确定')
    back()
    await nextTick()
    back()
    expect(windows()).toEqual(['ProductManagement'])
    // Nobody opens the detail here: it returns by itself once the request has failed, with the
    // opinion still in its box.
    await onTop('ProductDetail')
    await tap('拒绝')
    await expect.poll(() => front().querySelector('textarea')?.value).toBe('缺少检测报告')
  })

  test('leads to the people behind a product', async () => {
    list()
    await detail('car', 'PP T20')
    await tap('陈晓')
    await see('个人信息')
    expect(JSON.parse(getLocVal('PersonalInformationObj'))).toEqual({
      operId: 1001,
      operClass: 'E',
    })
  })
})
