/*
 * Checks how price lists are queried, searched, opened and paged, by the bodies of the requests
 * and the texts of the front window. Several tests go down through a few windows and back, so the
 * order of taps and calls of `back` decides which window is read.
 */
import { expect, test } from 'vitest'
import { evaluate, stack } from '@/platform/windows'
import { back, found, front, gone, see, sent, server, start, tap, type } from './screen'

const query = (times: number) => sent('POST pricelist/commonSearch', times)
const rows = () => front().querySelectorAll('li').length
/**
 * Waits until a row with a button is there, and then opens the first one.
 */
async function openFirst() {
  const row = await found(() => front().querySelector<HTMLElement>('li button'))
  row.click()
}

test('price lists are queried by scope, searched by name, and opened under the scope that was left', async () => {
  start('PriceListQuery', 'PriceList/PriceListQuery')
  await see('恒泰聚丙烯 PP价格表')
  expect(await query(1)).toEqual({ priceQueryEnum: 'all', pageNum: 1, pageSize: 10 })
  await tap('全部价格表')
  await tap('我负责的价格表')
  expect(await query(2)).toEqual({ priceQueryEnum: 'charge', pageNum: 1, pageSize: 10 })

  await tap('搜索')
  await type('请在输入框内输入关键词', '瑞丰')
  await tap('搜索')
  await gone('恒泰')
  // Request 3 came from opening the search and 4 from the typed name. The search covers the scope
  // 'all', although the list beneath is narrowed to 'charge'.
  expect(await query(4)).toEqual({
    priceQueryEnum: 'all',
    priceListName: '瑞丰',
    pageNum: 1,
    pageSize: 10,
  })
  await openFirst()
  await see('商品牌号：PP T20')
  await see('全部价格表')
  // The first step leaves the detail and the second the search, so the next row is opened from the
  // list, with its own scope.
  back()
  back()
  await openFirst()
  await see('商品牌号：PP T20')
  await see('我负责的价格表')
})

test('a price list shows its lines and its origin, and its lines are searched', async () => {
  const id = 5003
  start('PriceListDetail', 'PriceList/PriceListDetail', { PriceListDetailID: id }, 'manager')
  // Queued right after the start, so that the first load fails and the message can be tapped.
  server.nextCall(`pricelist/getPriceListDetail/${id}`, { drop: true })
  await tap('网络不给力，请点击重试!')
  await see('成本价格：8940')
  await tap('资料')
  await gone('成本价格')
  await tap('周建国')
  await see('个人信息')
  back()
  await tap('搜索')
  await type('请输入商品牌号', 'K8003')
  await tap('搜索')
  await expect.poll(rows).toBe(6)
  // The search has a window of its own over the detail, which stays open beneath it.
  expect(stack.map(({ name }) => name)).toEqual(['PriceListDetail', 'CommonSearch'])
})

test('a price list without lines, or of another department, says so', async () => {
  start('PriceListDetail', 'PriceList/PriceListDetail', { PriceListDetailID: 5024 })
  await see('暂无相关数据')
  await see('盛达')
  start('PriceListDetail', 'PriceList/PriceListDetail', { PriceListDetailID: 5002 })
  await see('您无权查看该价格表')
})

test('the lines of a price list are also listed in pages', async () => {
  start('PriceListDetail', 'PriceList/PriceListDetail', {
    PriceListDetailID: 5003,
    selectDropDownID: '2',
  })
  await see('商品牌号：PP T20')
  // Runs the function by its name in the window called 'PriceListDetail'; no key on the screen is
  // tapped for it.
  evaluate('PriceListDetail', 'showDetailList()')
  await see('PL5003-1')
  await see('启用状态：启用')
  await see('我负责的价格表明细')
  // The id was stored as the number 5003 and is sent as text.
  expect(await sent('POST pricelist/queryAllPriceDetail')).toEqual({
    priceListId: '5003',
    pageNum: 1,
    pageSize: 20,
  })
  await tap('拖动加载')
  await expect.poll(rows).toBeGreaterThan(20)
})
