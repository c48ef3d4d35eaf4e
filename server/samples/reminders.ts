// Reminders to follow customers up.
import { kinds } from '../../src/records/kinds.ts'
import type { Message, Staff } from '../kept.ts'
import { day } from '../time.ts'
import type { World } from '../world.ts'
import type { Subject } from './subjects.ts'

/** When something was done with which customer. */
type Deed = [customer: number | null | undefined, time: number | null]

/**
 * The reminders take these in turn, so even ones are about orders and odd ones about visits.
 */
const topics = [
  {
    category: 'order',
    word: '下单',
    days: 30,
    deeds: ({ carOrders, orders }: World) =>
      [...carOrders, ...orders].map((order): Deed => [order.customerId, order.createTime]),
  },
  {
    category: 'visit',
    word: '拜访',
    days: 5,
    deeds: ({ visitReports }: World) =>
      visitReports.map((report): Deed => [report.customId, report.visitDate]),
  },
]

/** One for each of the last eight days on which customers were missed; the newest three are unread. */
export function remindersFor(world: World, me: Staff, customers: Subject[]) {
  const reminders: Message[] = []
  // Being created counts as a deed, so that a new customer is not reported as neglected at once.
  const arrivals = world.customers.map(({ id, createTime }): Deed => [id, createTime])
  for (let i = 0; i < 8; i++) {
    const { category, word, days, deeds } = topics[i % topics.length]
    const time = Date.now() - (i + 0.1) * day
    // A deed without a time drops out here, because null compares as 0.
    const recent = [...arrivals, ...deeds(world)].filter(([, at]) => at! > time - days * day)
    const known = new Set(recent.map(([customer]) => customer))
    const missed = customers.filter(({ id }) => !known.has(id))
    // A day without missed customers yields nothing, so there can be fewer than eight reminders.
    if (!missed.length) continue
    // The id joins member and day: member 1003 and i = 2 give 1003502. The length is read before
    // the push, so the first three that are really added are unread, whatever days were skipped.
    reminders.push({
      id: me.id * 1000 + 500 + i,
      category,
      creatorName: '',
      customers: missed.map(({ id }) => id),
      time,
      status: reminders.length > 2,
      eventDesc: `您有${missed.length}个客户超过${days}天未${word}，请及时跟进`,
      resourceCode: kinds.Customer.code,
      resourceId: '',
    })
  }
  return reminders
}
