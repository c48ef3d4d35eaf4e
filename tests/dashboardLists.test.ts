/*
 * Follows the lists behind the dashboard figures down to a customer or a visit report and back
 * again. Each list takes its conditions from a stored object whose calldata becomes the request,
 * so that object has to be in the store when the page opens. The tests pick or rearrange records
 * in server.world to know the expected rows, then change the data and check that the lists and
 * counts follow.
 */
import { expect, test } from 'vitest'
import { setLocVal } from '@/platform/store'
import { evaluate, type Address } from '@/platform/windows'
import {
  back,
  endBusiness,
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
} from './screen'

const span = { deptPath: '', timeSearchType: '' }
const heading = () => front()?.querySelector('h1')?.textContent.trim()
/**
 * Looked up on each call, so that it can be polled and sees the window now in front.
 */
const rows = () => [...front().querySelectorAll<HTMLElement>('.record .row')]
const nameOf = (id: number | null) => server.world.customers.find(one => one.id === id)!.fullName

test.each<[string, Address, Record<string, unknown>]>([
  [
    'won',
    'Instrument/CustomerList',
    { Cumlistdata: { pageName: 'Customerdevelopment', calldata: { ...span, salesMan: 1001 } } },
  ],
  [
    'visited',
    'Instrument/CustomerVisitList',
    {
      Visitsticslistdata: {
        pageName: 'openCumList',
        calldata: { ...span, searchType: 2, salesMan: 1001 },
      },
    },
  ],
])(
  'a customer that was %s leads to its detail, and leaves the list when it is deleted',
  async (_, address, keys) => {
    // The window bears the second part of its address: Instrument/CustomerList opens as
    // CustomerList.
    const name = address.split('/')[1]
    start(name, address, keys)
    await expect.poll(rows).not.toHaveLength(0)
    expect(front().querySelector('footer')).toBeNull()
    // Customers under approval or locked are passed over, because the test needs one whose menu
    // offers 删除.
    const shown = server.world.customers.find(
      ({ fullName, approvalStatus, locked }) =>
        approvalStatus !== '2' && locked === '0' && front().textContent!.includes(fullName),
    )!
    endBusiness(shown)
    await tap(shown.fullName)
    await onTop('CustomerDetail')
    await tap('更多')
    await tap('删除')
    await tap('确定')
    await onTop(name)
    // No reload is called here: the list has to drop the customer by itself.
    await gone(shown.fullName)
  },
)

test('a stage leads over its customers to their visits, which are counted anew after a review', async () => {
  start('Home', 'CommonUnopen', {}, 'manager')
  const { customers, visitReports } = server.world
  const customerOf = (customId: number | null) => customers.find(({ id }) => id === customId)!
  // The report must await a review by 1003, who has to be the manager signed in above, and belong
  // to a customer outside the pools.
  const report = visitReports.find(
    ({ states, reviewId, developStage, customId }) =>
      states === '1' && reviewId === 1003 && developStage && !customerOf(customId).pooled,
  )!
  const { custType } = customerOf(report.customId)
  // The server keeps custType as a string, but the request carries a number.
  const calldata = { deptPath: '', custType: Number(custType), developStage: report.developStage }
  const Cumlistdata = { pageName: 'Developmentstage', calldata, stageName: '送样试模' }
  setLocVal('Cumlistdata', JSON.stringify(Cumlistdata))
  open('CustomerList', 'Instrument/CustomerList')
  expect(await sent('POST customer/developStageList/10/1')).toEqual(calldata)
  // stageName serves this heading alone; the request before it equals calldata without the name.
  expect(heading()).toBe('进展至【送样试模】阶段客户')

  await tap(nameOf(report.customId))
  await onTop('Visitingstatistics')
  await see('被拜访0次')
  const visited = rows().find(row => row.textContent!.includes('被拜访1次'))!
  visited.click()
  await onTop('VisitReport')
  await expect.poll(rows).toHaveLength(1)
  rows()[0].click()
  await type('审批意见', '很好')
  await tap('批阅')
  await onTop('VisitReport')
  back()
  // The second request for the same count shows that the review made the page ask again.
  await sent(`GET customer/statistics/customNums/${report.customId}`, 2)
})

test('visits are summed up once all customers are listed, and each customer leads to its own', async () => {
  const calldata = {
    ...span,
    timeSearchType: '5',
    beginTime: '2020-01-01',
    endTime: '2999-01-01',
    searchType: 3,
    salesMan: 1001,
  }
  const Visitsticslistdata = { pageName: 'openCumList', calldata }
  start('CustomerVisitList', 'Instrument/CustomerVisitList', { Visitsticslistdata }, 'manager')
  const reports = server.world.visitReports
    .filter(({ creator, submitTime }) => creator === 1001 && submitTime)
    .sort((one, other) => other.submitTime! - one.submitTime!)
    .slice(0, 12)
  const [latest, next] = reports
  // Two of the twelve reports now share a customer, so the list has eleven rows and the newest
  // customer has two visits.
  next.customId = latest.customId
  server.world.visitReports = reports
  await expect.poll(rows).toHaveLength(10)
  // Ten of the eleven customers are listed, so a sum would still be incomplete and must not show.
  await gone('共计')
  await tap('拖动加载')
  await see('共计11名客户，12份拜访报告')

  expect(rows()[0].textContent).toContain('2次拜访记录')
  rows()[0].click()
  await onTop('VisitReport')
  await expect.poll(rows).toHaveLength(2)
  // The times travel under other names: beginTime becomes submitDateStart and endTime
  // submitDateEnd. customId is added, and searchType is left out.
  expect(await sent('POST visit/getCustomVistList/10/1')).toEqual({
    deptPath: '',
    timeSearchType: '5',
    submitDateStart: '2020-01-01',
    submitDateEnd: '2999-01-01',
    customId: latest.customId,
    salesMan: 1001,
  })

  back()
  // Empties the very array that the server now holds, so the reload finds no visits and the former
  // sum has to vanish.
  server.world.visitReports.length = 0
  evaluate('CustomerVisitList', 'reloadData()')
  await see('暂无相关数据')
  await gone('共计')
})
