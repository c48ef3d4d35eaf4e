// Orders of both business lines. Everybody's orders run through all states, kinds, currencies and ways of delivery.
import { isApproved } from '../business/approvals.ts'
import { currencies, currencyOf } from '../business/codes.ts'
import { join } from '../business/teams.ts'
import { find } from '../http.ts'
import type { Customer, Order, Supplier } from '../kept.ts'
import { dayStamp, daysAgo, dayText } from '../time.ts'
import type { World } from '../world.ts'
import { linesFor, type Deal } from './orderLines.ts'
import { towns } from './words.ts'

const day = 86_400_000
/**
 * Keeps times that are reckoned forward from lying in the future.
 */
const past = (time: number) => Math.min(Date.now(), time)
/**
 * One digit for each order in turn, starting over after ten: an owner's first order is in state 3,
 * the second in 0, the seventh in 4. All states from 0 to 6 occur, and 3 most often.
 */
const states = '3013024536'
const opinions: Record<string, string | undefined> = {
  2: '单价低于指导价，请重新核价',
  3: '同意',
  4: '同意',
  5: '同意',
  6: '同意',
}

/** Every third deal or so is in a foreign currency. */
function currencyFor(n: number, isForCars: boolean) {
  // Of seven deals in a row, the third takes the second currency and the fifth takes the third.
  // Car orders store the code of a currency, the others its number; currencyOf is asked with
  // either.
  const { code, number } = currencies[[0, 0, 1, 0, 2, 0, 0][n % 7]]
  return isForCars ? code : number
}

/** What only car orders know: invoices, shipping and credit. */
function carFields({ n, isSale, createTime }: Deal, isThrough: boolean): Partial<Order> {
  const isCredited = n % 2 === 0
  // The fourteen days match the latest of the billing dates below, sendTicketDate, so neither it
  // nor billingDate lies ahead of now.
  const isBilled = isThrough && createTime < Date.now() - 14 * day
  const shared: Partial<Order> = {
    sapSalesNo: isThrough ? `45${String(createTime).slice(-8)}` : '',
    creditConditions: isCredited ? '发票日后30天内付清' : null,
    advanceCharge: isCredited ? null : 50_000,
    paymentTermsValue: isCredited ? '月结30天' : '款到发货',
    payModeValue: '银行转账',
    priceListName: '汽车料标准价格表',
  }
  if (isSale) {
    return {
      ...shared,
      orderCategoryValue: '标准订单',
      tradeTypeStr: '国内贸易',
      paymentDueDate: isBilled ? createTime + 45 * day : null,
      invoiceNo: isBilled ? `0${String(createTime).slice(-7)}` : '',
      billingDate: isBilled ? createTime + 12 * day : null,
      sendTicketDate: isBilled ? createTime + 14 * day : null,
      deliveryCost: 1200 + n * 50,
      expressNo: isBilled ? `SF10${String(createTime).slice(-8)}` : '',
    }
  }
  return {
    ...shared,
    supplierOrderNo: `SO-${n + 1}-${String(createTime).slice(-5)}`,
    profitCenterStr: '改性塑料中心',
    destinationPort: '上海港',
    producingArea: '韩国',
    startPlace: '釜山港',
    etd: createTime + 10 * day,
    eta: createTime + 16 * day,
  }
}

/**
 * Builds one order, adds it to the list of its line and updates what hangs on it: the customer's
 * state and the colleagues who help. Nearly every choice is a remainder of n, the number of orders
 * the owner had before, so the same n gives the same mix.
 */
function addOrder(world: World, deal: Deal, partner: Customer | Supplier, chanceId?: number) {
  const { owner, n, isForCars, isSale, createTime, currencyKey, address } = deal
  const list = isForCars ? world.carOrders : world.orders
  const statusKey = states[n % states.length]
  // Only orders that are through get SAP numbers, and only they can be billed.
  const isThrough = '3456'.includes(statusKey)
  const updateTime = past(createTime + 3_600_000)
  const commerce = world.staff.filter(({ busiFlag }) => busiFlag)
  // Some sellers look after an order themselves.
  const business = n % 4 === 3 ? owner : commerce[n % commerce.length]
  const company = currencyOf(currencyKey).rate === 1 ? '1000' : '2000'
  // Counted over the whole list before the push and not restarted with the year: the third car
  // order, if made in 2030, is QC203000003. The id is drawn from the same length, so nothing may
  // be removed from the list in between.
  const number = `${new Date(createTime).getFullYear()}${String(list.length + 1).padStart(5, '0')}`

  // For n = 7 the state is 5, the trade clause EXW and the delivery mode 1 with a place to fetch
  // the goods, and the owner looks after the order. EXW, mode 1 and selfPlace go together, as all
  // three hang on n % 3 being 1.
  const order: Order = {
    id: (isForCars ? 51_001 : 52_001) + list.length,
    no: `${isForCars ? 'QC' : 'GC'}${number}`,
    typeKey: isSale ? '0' : '1',
    statusKey,
    orderBizType: isForCars ? '1' : '2',
    approvingParty: n % 3 === 0 ? '0' : '1',
    ownerId: owner.id,
    ownerName: owner.name,
    businessId: business.id,
    creator: owner.id,
    deptId: owner.deptId,
    createTime,
    updateTime,
    orderTime: createTime,
    customerId: isSale ? partner.id : undefined,
    supplierId: isSale ? undefined : partner.id,
    chanceIds: chanceId ? [chanceId] : [],
    currencyKey,
    exchangeRate: currencyOf(currencyKey).rate,
    creditedKey: n % 2 ? '0' : '1',
    paymentTermsStr: n % 2 ? '款到发货' : '货到验收合格后30天内付清',
    tradeClauseKey: ['DDP', 'EXW', 'CIF'][n % 3],
    sellerCompanyKey: isSale ? company : '',
    buyerCompanyKey: isSale ? '' : company,
    sapOrderNo: isThrough ? `45${String(createTime).slice(-8)}` : '',
    sapContactNO: isThrough && n % 4 ? `HT-${number}` : '',
    deliveryModeKey: n % 3 === 1 ? '1' : '2',
    deliveryTime: dayStamp(dayText(createTime + 20 * day)),
    selfPlace: n % 3 === 1 ? `${towns[n % towns.length]}市保税仓库3号门` : '',
    deliveryAddressStr: isSale ? address : '',
    takeDeliveryAddress: isSale ? '' : address,
    memo: n % 4 ? '' : '请提前一天通知仓库',
    opinion: opinions[statusKey],
    applyTime: opinions[statusKey] ? updateTime : null,
    items: linesFor(world, deal),
    ...(isForCars && carFields(deal, isThrough)),
  }
  // The seventeenth order of an owner is marked as deleted but stays in the list, so ids and
  // numbers run on.
  if (n % 17 === 16) {
    order.delFlg = '1'
    order.delFlgStr = `该订单已被${owner.name}删除`
  }
  list.push(order)
  // Only customers have a custType, which is how they are told from suppliers here and in the
  // deals.
  if (isThrough && 'custType' in partner) partner.developState = 1
  const kind = isForCars ? 'CarOrder' : 'Orders'
  // A colleague of the same line helps with some orders, and may edit every second one of them.
  const colleague = world.staff.find(
    ({ id, pools }) => id !== owner.id && pools[0] === partner.poolId,
  )
  // This ends the function for most orders, so whatever concerns all of them belongs above. Orders
  // 2, 7, 12 and 17 go on, and of these 7 and 17 let the colleague edit.
  if (n % 5 !== 2 || !colleague) return
  join(world, kind, order, colleague.id)
  // The last mate is taken to be the one that join has just added, so nothing may come between the
  // two.
  if (n % 2) world.matesOf(kind, order.id).at(-1)!.level = 2
}

/** The engineering teams have sold and bought in every currency today and on the two days before: dashboards are never empty. */
function addLatestOrders(world: World) {
  const { customers, products, staff, suppliers } = world
  const isOfTeams = (partner: Customer | Supplier) =>
    partner.poolId === 502 && partner.ownerId !== 1002 && isApproved(partner) && !partner.pooled
  for (const partners of [customers.filter(isOfTeams), suppliers.filter(isOfTeams)]) {
    // Five orders a day: 0 to 4 today, 5 to 9 yesterday, 10 to 14 the day before, though none
    // older than its partner. This n is separate from the counts in addOrders. Orders 6, 7 and 8
    // are in states 4, 5 and 3 and cover the three currencies.
    for (let n = 0; n < 15; n++) {
      const partner = partners[n % partners.length]
      const deal = {
        owner: find(staff, partner.ownerId),
        n,
        isForCars: false,
        isSale: 'custType' in partner,
        createTime: past(Math.max(partner.createTime, daysAgo(Math.floor(n / 5)))),
        currencyKey: currencies[[0, 0, 1, 2, 0][n % 5]].number, // those that go through have all of them
        address: partner.locations,
        products: products.filter(({ useFlagStr }) => useFlagStr === '启用'),
      }
      addOrder(world, deal, partner)
    }
  }
}

/**
 * Trades for each opportunity first, then for each approved supplier, and adds the latest orders
 * at the end.
 */
export function addOrders(world: World) {
  const { customers, opportunities, staff, suppliers } = world
  /** How many orders everybody has had. */
  const counts = new Map<number, number>()

  /** Two orders of a customer, or to a supplier. */
  function trade(partner: Customer | Supplier, since: number, chanceId?: number) {
    const { ownerId, poolId } = partner
    const isForCars = poolId === 501
    for (let i = 0; i < 2; i++) {
      // The count runs on over all partners of an owner, customers and suppliers alike, so that
      // their orders together pass through the states.
      const n = counts.get(ownerId) ?? 0
      counts.set(ownerId, n + 1)
      // Each further order lies four days deeper in the past, but not before the opportunity or
      // supplier existed: for n = 5 that is 20 days ago, or the start of an opportunity that is
      // only 8 days old.
      const deal = {
        owner: find(staff, ownerId),
        n,
        isForCars,
        isSale: 'custType' in partner,
        createTime: past(Math.max(since, daysAgo(n * 4))),
        currencyKey: currencyFor(n, isForCars),
        address: partner.locations,
      }
      addOrder(world, deal, partner, chanceId)
    }
  }

  // A customer with two opportunities gets four orders, each tied to the opportunity it came from.
  // Orders to suppliers have none.
  for (const { id, customerId, createTime } of opportunities) {
    trade(find(customers, customerId), createTime, id)
  }
  for (const supplier of suppliers) {
    if (isApproved(supplier)) trade(supplier, supplier.createTime)
  }
  addLatestOrders(world)
  // Sorted once all orders are in, since addOrder appends at the end. Ids follow the order of
  // creation here, not the dates.
  for (const list of [world.carOrders, world.orders]) {
    list.sort((one, other) => other.createTime - one.createTime)
  }
}
