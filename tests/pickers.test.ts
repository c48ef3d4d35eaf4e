/*
 * Drives the picker and search screens through what the front window shows, as a user would, and
 * checks what comes back. The usual path is a form at the bottom of the window stack, a request
 * left in the store under the key of the picker, the picker opened over the form, and an answer
 * given through the function that the form offers. Requests are checked by path, body and their
 * number among equal requests, so an earlier step that asks once more shifts the later counts.
 * Failures are queued with `server.nextCall` before the step that has to meet them.
 */
import { expect, test, vi } from 'vitest'
import { pySort } from '@/pages/pickers/colleagues'
import { getLocVal, setLocVal } from '@/platform/store'
import { stack, type Address } from '@/platform/windows'
import { back, front, gone, onTop, open, see, sent, server, start, tap, type } from './screen'

/**
 * Shared by the pick helpers and cleared at each pick, so its calls are those since the latest
 * picker was opened.
 */
const answer = vi.fn()
/**
 * Reads the front window anew at each call, which lets `expect.poll` take the function itself and
 * repeat it until the rows fit.
 */
const rows = () => [...front().querySelectorAll('li')].map(row => row.textContent)

/** Opens a picker from a form that takes the answer. */
function pick(name: string, path: Address, key: string, request: object) {
  // Without this, a test that picks twice would find the answer of its first pick and pass too
  // early.
  answer.mockClear()
  start('Form', 'CommonUnopen')
  stack[0].offers.set('take', answer)
  // The store holds text, hence the JSON, and it has to be there before the picker opens. The
  // request is spread last, so it may replace the page and function names.
  setLocVal(key, JSON.stringify({ PageName: 'Form', FunName: 'take', ...request }))
  open(name, path)
}
const choose = (request: object) => pick('CommonChoose', 'CommonChoose', 'CommonChooseObj', request)
const chooseCode = (request: object) =>
  pick('CodeChoose', 'CommonPage/CodeChoose', 'CodeChooseObj', request)
const chooseDept = (request: object) =>
  pick('ChooseSubDept', 'ChooseSubDept', 'ChooseDeptObj', request)
const search = (request: object) => pick('CommonSearch', 'CommonSearch', 'CommonSearchObj', request)

test('a dictionary entry goes back to the form, once', async () => {
  choose({ Title: '所属区域', Code: 'region' })
  await see('华南')
  // The button is looked up by its exact text and clicked twice with no await between, so the
  // second click comes before any awaited work of the first can go on.
  const row = [...front().querySelectorAll('button')].find(button => button.textContent === '华南')!
  row.click()
  row.click()
  await onTop('Form')
  // Comparing the whole list of calls proves both the argument and that the second click gave no
  // second answer.
  expect(answer.mock.calls).toEqual([[{ code: '2', desc: '华南' }]])
})

test('known lists are shown without asking, and a pool stands by its name', async () => {
  choose({ Title: '客户类型', Code: 'custType' })
  await see('贸易商')
  // The entries come along in `obj`, so the picker has what it needs without the server.
  choose({ Title: '所属公海', Code: 'CustomerPool', obj: [{ code: '501', desc: '汽车材料公海' }] })
  await see('汽车材料公海')
  expect(server.received).toEqual([])

  choose({ Title: '所属公海', Code: 'pools' })
  // Queued without an await after the picker was opened, to be in place for its request.
  server.nextCall('dict/list/cn/pools', {
    status: 0,
    data: [{ id: 502, poolName: '工程材料公海', code: 'proj' }],
  })
  await tap('工程材料公海')
  // The answer is built from `id` and `poolName`: the number 502 becomes the text '502', and the
  // entry's own code 'proj' is not used.
  await expect.poll(() => answer).toHaveBeenCalledWith({ code: '502', desc: '工程材料公海' })
})

test('an empty list says so, whoever has it', async () => {
  choose({ Title: '客户类别', Code: 'nature' })
  server.nextCall('dict/list/cn/nature', { status: 0, data: [] })
  await see('暂无相关数据')
  // An empty `obj` is a list too, and shows the same text as an empty reply of the server.
  choose({ Title: '选择商务人员', Code: '', obj: [] })
  await see('暂无相关数据')
})

test('a code table is narrowed by what is typed, as plain text', async () => {
  chooseCode({ Title: '国家', Code: 'DATA.CountryCode' })
  await see('DE德国')
  // Trailing space, full-width letters and case make no difference, and words parted by a space
  // may stand in either order: '国 de' finds 'DE德国'.
  for (const text of ['德国 ', 'ｄｅ', '国 de']) {
    await type('请输入关键字', text)
    await expect.poll(rows).toEqual(['DE德国'])
  }
  // 'cn德' has no space, so it must occur as it stands and doesn't. The other three are no valid
  // regular expressions, and would throw if the text were used as a pattern.
  for (const text of ['cn德', '(', '[中', '\\']) {
    await type('请输入关键字', text)
    await see('暂无相关数据')
  }
  // 'N中' runs from the end of the code into the name, so the match is made on both joined, 'CN中国'.
  await type('请输入关键字', 'N中')
  await tap('CN中国')
  await expect.poll(() => answer).toHaveBeenCalledWith({ cvCode: 'CN', cvName: '中国' })
})

// Just '1222' leads to a group here. For `undefined`, `JSON.stringify` leaves `nsCode` out of the
// stored request, so that row stands for a request without the key.
test.each([
  ['1222', 'SP5'],
  ['9', ''],
  [undefined, ''],
])('region code %s asks for the industries of group "%s"', async (nsCode, cvParm1) => {
  chooseCode({ Title: '行业', Code: 'DATA.Business', nsCode })
  expect(await sent('POST codeDetail/getCodeDetails')).toEqual({ ctCode: 'DATA.Business', cvParm1 })
})

// There are two ways to ask again: the search button and the message itself.
test.each(['搜索', '网络不给力，请点击重试!'])(
  'a lost code table is asked for again by "%s"',
  async key => {
    chooseCode({ Title: '付款方式', Code: 'DATA.PayMode' })
    // Only the next matching call is lost, so the second request gets the usual rows.
    server.nextCall('codeDetail', { drop: true })
    await see('网络不给力，请点击重试!')
    await tap(key)
    await see('月结30天')
  },
)

test('a car model is searched, paged and handed back whole', async () => {
  search({ title: 'searchCar' })
  await see('东江A3 轿车')
  await type('请输入车型名称', '启明')
  await tap('拖动加载') // what is typed counts once it has been searched for
  // The second request of this path; opening the screen sent the first. `name` is still empty
  // although '启明' stands in the field.
  expect(await sent('POST carmodel/queryAll', 2)).toEqual({
    pageNum: 2,
    pageSize: 20,
    ptype: 0,
    name: '',
  })
  await expect.poll(rows).toHaveLength(40)

  await tap('搜索')
  // A new search replaces the 40 rows instead of adding to them.
  await expect.poll(rows).toHaveLength(7)
  front().querySelector<HTMLElement>('li button')!.click()
  await expect.poll(() => answer).toHaveBeenCalledOnce()
  // Looks at some fields of the first argument, among them ones that a bare id and name would
  // lack.
  expect(answer.mock.calls[0][0]).toMatchObject({
    name: '启明A3 轿车',
    projectCycle: expect.any(Number),
    createTime: expect.stringMatching(/^\d{4}-\d\d-\d\d /),
  })
  await onTop('Form')
})

test('a search that is refused or lost leaves the rows and the page that is missing', async () => {
  start('Search', 'Search/Search', {
    searchObj: { pageName: 'SearchProduct_content', placeholder: '关键词', ptype: 'all' },
  })
  await see('PP T20')
  for (const trouble of [{ status: 1, message: '服务器忙' }, { drop: true }]) {
    server.nextCall('product/query', trouble)
    await tap('拖动加载')
    // A lost request has no message of its own, so the fallback is the end of the text for a lost
    // network.
    await see(trouble.message ?? '请点击重试!')
  }
  expect(rows()).toHaveLength(20)
  await tap('网络不给力，请点击重试!')
  // Request 1 opened the list, 2 was refused, 3 was lost and 4 is the retry. It asks for page 2
  // still, because a failure must not move the page on.
  expect(await sent('POST product/query', 4)).toMatchObject({
    channel: 'app',
    productQueryEnum: 'all',
    pageNum: 2,
  })
  await expect.poll(rows).toHaveLength(40)
})

test.each<[string, Address, Record<string, unknown>, string, string, number]>([
  [
    'a search',
    'Search/Search',
    { searchObj: { pageName: 'SearchSupplier_content' } },
    'supplier/list',
    '暂无相关数据',
    20,
  ],
  ['a picker', 'Product/SupplierSearch', {}, 'supplier/list/all/fullname', '没有更多数据了', 15],
])(
  'the end of %s is told to whoever pulls for more, not when the list looks ahead',
  async (_, page, keys, path, text, size) => {
    start('List', page, keys)
    // Both pages are empty, so the rows stay at one page whichever of the two is asked for. Inside
    // this loop `page` is the number and hides the address of the same name.
    for (const page of [2, 3]) server.nextCall(`${path}/${page}/${size}`, { status: 0, data: [] })
    await see('上海恒泰')
    expect(rows()).toHaveLength(size)
    await tap('拖动加载')
    await sent(`POST ${path}/2/${size}`)
    // The check below is for texts that are absent. It would pass at once while the list is still
    // loading, hence the wait.
    await gone('正在加载')
    expect(front().textContent).not.toMatch(/暂无相关数据|没有更多数据了|拖动加载/)
    await tap('加载下一页')
    await see(text)
    expect(rows()).toHaveLength(size)
  },
)

// After a lost request the message itself is tapped to try again, after a refusal the search
// button.
test.each([
  ['lost', { drop: true }, '网络不给力，请点击重试!', '网络不给力，请点击重试!'],
  ['refused', { status: 1, message: '服务器繁忙' }, '服务器繁忙', '搜索'],
])('a search that is %s leaves no other rows to pick from', async (_, trouble, text, retry) => {
  search({ title: 'customer' })
  await see('上海恒泰')
  server.nextCall('customer/list/fullname', trouble)
  await type('请在输入框内输入关键词', '苏州')
  await tap('搜索')
  await see(text)
  // The rows of the former search must go, or somebody could pick one that doesn't match '苏州'.
  expect(rows()).toEqual([])
  await tap(retry)
  await see('苏州')
  // Opening, failed search and retry make three, and the retry carries the typed word again.
  expect(await sent('POST customer/list/fullname/1/20', 3)).toMatchObject({ fullName: '苏州' })
})

test('a duplicate check looks in the chosen pool, asks nothing without a name, and opens no record', async () => {
  const request = {
    source: 'duplicate',
    poolId: 501,
    placeholder: '请在输入框内输入关键词',
    pageName: 'SearchSupplier_content',
  }
  start('Duplicate', 'Search/Duplicate', { searchObj: { ...request, fullname: '' } })
  await see('暂无相关数据')
  // Checked after the empty text has appeared, when the screen has settled without asking.
  expect(server.received).toEqual([])
  await type('请在输入框内输入关键词', '恒泰')
  await tap('搜索')
  await see('供应商名称：上海恒泰新材料有限公司')
  expect(await sent('POST supplier/fullname/poolId/1/20')).toEqual({
    fullName: '恒泰',
    poolId: 501,
  })
  // Rows of a duplicate check hold no button, so there is nothing to open a record with.
  expect(front().querySelector('li button')).toBeNull()

  // With a name in the request the search runs by itself; nothing is typed or tapped here.
  start('Duplicate', 'Search/Duplicate', { searchObj: { ...request, fullname: '瑞丰' } })
  await see('供应商名称：宁波瑞丰新材料有限公司')
})

/**
 * Store entries shared by the pool tests below; 501 is the one pool that their searches may cover.
 */
const poolSearch = {
  searchObj: { pageName: 'SearchClientPool_content', placeholder: '关键词' },
  poolData: { poolIds: [501] },
}

test('the pool search keeps to the chosen pools, and gives a customer to the user or to a colleague', async () => {
  start('ClientPoolList', 'CommonUnopen', poolSearch, 'manager')
  const reloadData = vi.fn()
  // The list under the search offers this function, which lets the test count how often it is told
  // to reload.
  stack[0].offers.set('reloadData', reloadData)
  const { id, fullName, ownerId, ownerName } = server.world.customers.find(({ pooled }) => pooled)!
  open('Search', 'Search/Search')
  expect(await sent('POST custocean/list/1/15')).toEqual({ fullName: '', poolIds: [501] })
  await type('关键词', fullName)
  await tap('搜索')
  await expect.poll(rows).toHaveLength(1)

  await tap('分配')
  await onTop('ChooseWorkmate')
  // What the choice of a colleague starts from is left in the store under `ownerObj`, with the
  // present owner.
  expect(JSON.parse(getLocVal('ownerObj'))).toEqual({
    custId: id,
    fullName,
    ownerId,
    ownerName,
    source: 'consumerPoolList',
  })
  // Leaving without a choice allocates nothing, so the customer can still be claimed from the same
  // row.
  back()
  await tap('领取')
  await see('领取成功')
  await see('暂无相关数据')
  expect(reloadData).toHaveBeenCalledOnce()
  expect(server.world.customers.find(customer => customer.id === id)).toMatchObject({
    pooled: false,
    ownerName: '周建国',
  })
})

test('the pool search goes on to the next page', async () => {
  start('Search', 'Search/Search', poolSearch)
  // Fifteen customers fill a page of 15 exactly, so the list can't take the first page for the
  // last one.
  const customers = Array.from({ length: 15 }, (_, i) => ({ id: 9000 + i, fullName: `客户${i}` }))
  server.nextCall('custocean/list', { status: 0, data: customers })
  await tap('拖动加载')
  await sent('POST custocean/list/2/15')
})

test('whoever may neither receive nor allocate still opens a pool customer', async () => {
  start('Search', 'Search/Search', { ...poolSearch, UserRole: [1010] })
  await see('退回次数')
  // As many buttons as rows: with one to open each customer, none is left over for claiming or
  // allocating.
  expect(front().querySelectorAll('li button')).toHaveLength(rows().length)
  front().querySelector<HTMLElement>('li button')!.click()
  // The store gives back text, so the id is compared as '2005'.
  expect(getLocVal('clientID')).toBe('2005')
  expect(stack.at(-1)!.name).toBe('ClientPoolDetail')
})

test('a contact joins the opportunity; a lost request leaves the search open', async () => {
  search({ title: 'chance', id: 40_001 })
  // Matched by its path, so the request for the list of contacts goes through and the loss waits
  // for the tap.
  server.nextCall('contact/addContact', { drop: true })
  await see('周涛上海恒泰汽车零部件有限公司') // others have the same name
  await tap('周涛')
  await see('添加联系人失败，请重试！')
  await tap('周涛')
  await see('添加成功！')
  // The lost attempt counts as well, which makes the repeated one the second.
  await sent('POST contact/addContact/40001/20008', 2)
  await onTop('Form')
  expect(server.world.contacts.find(({ id }) => id === 20_008)!.chanceIds).toContain(40_001)
})

/**
 * Used by the next two tests, which both expect it under id 2001.
 */
const fullName = '上海恒泰汽车零部件有限公司'

test('a customer goes to the form that asked for it', async () => {
  search({ title: 'customer' })
  await tap(fullName)
  expect(await sent('POST customer/list/fullname/1/20')).toEqual({ fullName: '', ptype: 5 })
  // The form gets four fields and not the whole record, with `fullName` renamed to `name`.
  await expect
    .poll(() => answer.mock.calls)
    .toEqual([[{ id: 2001, name: fullName, developState: 1, custType: '0' }]])
})

test('customers are searched in the scope of their list, and open with what their forms read', async () => {
  start('Search', 'Search/Search', {
    searchObj: { pageName: 'SearchCustomer_content', ptype: '0' },
    CustomerListFiltrate: { ptype: '1' },
  })
  await see(fullName)
  // The scope comes from the filter of the list, '1', and not from the '0' in the search request.
  expect(await sent('POST customer/list/1/20')).toEqual({ fullName: '', ptype: '1' })
  await tap(fullName)
  expect(stack.at(-1)!.name).toBe('CustomerDetail')
  expect(getLocVal('CusID')).toBe('2001')
  // Besides the id, the record itself is stored as JSON for the screens that follow.
  expect(JSON.parse(getLocVal('cusData'))).toMatchObject({ id: 2001, fullName, deptId: 11 })
})

test.each<[string, Address, string, string]>([
  ['我负责的客户', 'Customer/CustomerList', '全部客户', '请在输入框内输入关键词'],
  ['我负责的产品', 'Product/ProductManagement', '全部产品', '请在输入框内输入关键词'],
  ['我负责的车型', 'CarModel/CarModel', '全部的车型', '请输入车型名称'],
])('a search in %s says where it has found nothing', async (scope, list, whole, field) => {
  start('List', list)
  await tap(whole)
  await tap(scope)
  // The first tap opens the search, and the one after typing runs it.
  await tap('搜索')
  await type(field, '查无此名')
  await tap('搜索')
  await see(`在“${scope}”中没有找到相关数据`)
})

test('departments stand under their initial as it is spoken', () => {
  const depts = ['上海分公司', '阿拉善办事处', 'Beijing Office', 'IT部', '成都', '*临时'].map(
    name => ({ name }),
  )
  // Each text is the letter of the group followed by its names, so 'Beijing Office' under B reads
  // 'BBeijing Office'. The group '*' comes before the letters.
  expect(pySort(depts).map(({ letter, data }) => letter + data.map(({ name }) => name))).toEqual([
    '**临时',
    'A阿拉善办事处',
    'BBeijing Office',
    'C成都',
    'S上海分公司',
  ])
})

test('a department is found in the tree or by its name; without a mark the present one stays', async () => {
  chooseDept({})
  await see('华东材料贸易')
  // No department is marked and the request names none, so confirming is refused with a message.
  await tap('确定')
  await see('请选择部门！')
  await tap('华东材料贸易')
  await see('综合管理部')
  await type('请输入关键字', '没有')
  await tap('搜索')
  await see('暂无相关数据')
  await type('请输入关键字', '华南')
  await tap('搜索')
  await tap('选择汽车料华南组')
  // A blank search brings the tree back, and the department marked among the results stays marked.
  await type('请输入关键字', ' ')
  await tap('搜索')
  await see('综合管理部')
  await tap('确定')
  await onTop('Form')
  expect(answer.mock.calls).toEqual([
    [{ id: 12, name: '汽车料华南组', idPath: '/1/10/12', code: 'CAR-S' }],
  ])
  // One request fewer than the opening and the three searches would make if each of them asked.
  expect(server.received.filter(({ path }) => path.includes('dept'))).toHaveLength(3)

  chooseDept({ deptId: 11, deptName: '汽车料华东组' })
  await tap('确定')
  await onTop('Form')
  // A department that is merely kept goes back as id and name, without the path and code that a
  // marked one has.
  expect(answer).toHaveBeenCalledWith({ id: 11, name: '汽车料华东组' })
})

test('an entry of a dictionary, and a typed address, go back to whoever asked', async () => {
  const take = vi.fn()
  // Like `pick`, but the request goes into the store through `start`, as an object. `take` isn't
  // cleared between the two screens, so the checks look at its last call.
  const ask = (name: string, address: Address, key: string, request: object) => {
    start('Form', 'CommonUnopen', { [key]: { PageName: 'Form', FunName: 'take', ...request } })
    stack[0].offers.set('take', take)
    open(name, address)
  }
  ask('Dictionary', 'Customer/Dictionary', 'DictionaryObj', { Title: '客户级别', Code: 'kind' })
  await tap('重点客户')
  await expect.poll(() => take).toHaveBeenLastCalledWith({ code: 'B', desc: '重点客户' })

  ask('AddAddress', 'Customer/AddAddress', 'AddAddressObj', {})
  // Saving checks the region first and the street after it, so each message shows once the earlier
  // gap is filled.
  await tap('保存')
  await see('请选择省市区')
  await tap('省份、市、区')
  // Confirmed without turning to another region, so the one that the chooser opens with is taken.
  await tap('确定')
  await tap('保存')
  await see('请输入具体地址')
  await type('地址', '星湖街328号')
  await tap('保存')
  await expect
    .poll(() => take)
    .toHaveBeenLastCalledWith({
      addrCode: expect.stringMatching(/^\d{6},\d{6},\d{6}$/),
      locations: '星湖街328号',
      def: '0',
    })
})
