/*
 * Creates pre-orders for trial material from the opportunities whose customers are in pool 501,
 * and ties some of them to existing car orders. The link goes both ways: a pre-order counts as
 * ordered only if a car order names its opportunity, and that order then gets the number of the
 * pre-order. Customers, suppliers, opportunities and car orders must therefore be in the world
 * beforehand.
 */
import { amountOf } from '../../src/records/money.ts'
import type { PreOrderItem } from '../../src/records/preOrder.ts'
import { currencies } from '../business/codes.ts'
import { find } from '../http.ts'
import type { Opportunity } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'
import { materials, towns } from './words.ts'

const quantities = [0.2, 0.5, 1.25]

function itemsFor(n: number, rate: number): PreOrderItem[] {
  // An even n gives one item, an odd n two with neighbouring materials.
  return Array.from({ length: 1 + (n % 2) }, (_, i) => {
    const { short, price: yuan } = materials[(n + i) % materials.length]
    // The list price is in yuan; it is converted and rounded to a whole number before the amount
    // is computed, so price times quantity agrees with what is shown.
    const price = Math.round(yuan / rate)
    const num = quantities[(n + i) % quantities.length]
    return {
      id: i + 1,
      pMark: `${short} T20`,
      price,
      num,
      unitName: '公吨',
      amount: amountOf(price, num),
      wareHouse: i ? '' : '上海外高桥一号仓',
      outLibraryMode: i ? '' : '整包出库',
      memo: i ? '' : '试模用，请附物性表',
    }
  })
}

/** Material for trials of moulds: one for every opportunity in car material. Every second one has become an order. */
export function addPreOrders({ carOrders, customers, opportunities, preOrders, suppliers }: World) {
  const isForCars = ({ customerId }: Opportunity) => find(customers, customerId).poolId === 501

  opportunities.filter(isForCars).forEach((opportunity, n) => {
    const { id: chanceId, customerId, ownerId, ownerName, title } = opportunity
    const order = carOrders.find(({ chanceIds }) => chanceIds?.includes(chanceId))
    // An odd n stays open even if an order for the opportunity exists.
    const isOrdered = n % 2 === 0 && order !== undefined
    const latest = isOrdered ? order.createTime : Date.now()
    // The date lies neither before the opportunity nor after its order. For n = 2 the wish is four
    // days ago, but an order made ten days ago pulls it back to that day.
    const createTime = Math.min(latest, Math.max(opportunity.createTime, daysAgo(n * 2)))
    const orderNo = `YD${new Date(createTime).getFullYear()}${String(n + 1).padStart(5, '0')}`
    if (isOrdered) order.preOrderNo = orderNo
    const currency = currencies[n % 5 === 4 ? 1 : 0]
    preOrders.push({
      id: 53_001 + n,
      orderNo,
      customerId,
      supplierId: suppliers[n % suppliers.length].id,
      ownerId,
      ownerName,
      chanceIds: n % 7 === 6 ? [] : [chanceId],
      currencyKey: currency.code,
      isOrdered,
      isWrittenOff: n % 3 === 0,
      orderType: '试模料预订单',
      itemName: title,
      deliveryModeKey: n % 3 === 1 ? '1' : '2',
      selfPlace: `${towns[n % towns.length]}市保税仓库3号门`,
      deliveryAddress: find(customers, customerId).locations,
      isMoldStock: '是',
      trialMoldTime: createTime + 12 * 86_400_000,
      materialCostUnder: n % 2 ? '客户' : '供应商',
      freight: 260 + n * 10,
      freightUnder: '本公司',
      costCompensation: '量产订单中返还',
      createTime,
      items: itemsFor(n, currency.rate),
      ...(n === 8 && { delFlg: '1', delFlgStr: `该预订单已被${ownerName}删除` }),
    })
  })
  // Ids and numbers followed the opportunities, so the list is put in order of time, newest first,
  // only at the end.
  preOrders.sort((one, other) => other.createTime - one.createTime)
}
