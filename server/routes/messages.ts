// What waits for each member: pending items, notices, reminders to follow up a customer, and the approvals of the office workflow.
import { kinds } from '../../src/records/kinds.ts'
import type {
  FollowedCustomerRow,
  MessageCategoryCount,
  MessageCounts,
} from '../../src/records/message.ts'
import { sees } from '../business/access.ts'
import { body, ok, okPage, pageOf, type Routes } from '../http.ts'
import type { Customer, Inbox, Message, Staff } from '../kept.ts'

/**
 * Object.entries hands these keys out as texts, in ascending order. Messages must therefore carry
 * their category as '101' and not as 101, or the strict comparison in unread never matches and the
 * count stays 0.
 */
const pendingCategories = {
  101: '客户与供应商审批',
  102: '订单审批',
  103: '产品与试模审批',
  104: '报告批阅',
}
/**
 * The categories of the notices, counted in the same way. A code added to messages but not here is
 * still part of the total of notices, yet has no count of its own.
 */
const noticeCategories = {
  201: '客户',
  202: '销售机会',
  203: '订单',
  204: '产品与供应商',
  205: '日程',
  206: '请假与出差',
  207: '报告',
}

/** The messages that wait, of one category or of all. */
const unread = (messages: Message[], category = '') =>
  messages.filter(message => !message.status && (!category || message.category === category))

const countEach = (categories: Record<string, string>, messages: Message[]) =>
  Object.entries(categories).map(([code, name]): MessageCategoryCount => {
    // A category with nothing unread is still listed, with a count of 0. Two unread messages of
    // '102' and one of '104' give the counts 0, 2, 0, 1.
    return { code, name, count: unread(messages, code).length }
  })

/** Answers how many have been marked. */
function markRead(messages: Message[]) {
  // Messages with waits set stay unread, whatever the app asks. Those already read are not counted
  // again, so repeating a request answers 0.
  const found = unread(messages).filter(({ waits }) => !waits)
  // These are the same objects that the inbox holds, so setting the status here is what stores it.
  for (const message of found) message.status = true
  return found.length
}

export const messageRoutes: Routes = (api, world) => {
  // One object shared by all members without an inbox. It is for reading only: a message pushed
  // into it would show up for each of them.
  const empty: Inbox = { pending: [], notices: [], reminders: [], submitted: [], toApprove: [] }
  const inboxOf = (me: Staff) => world.inboxes.get(me.id) ?? empty

  api.get('/message/query/app/:category/:size/:page', c => {
    // The path names the size before the page, while pageOf takes the page first; swapping them
    // would still compile, as both are texts.
    const { category, size, page } = c.req.param()
    const { pending, notices, reminders } = inboxOf(c.var.me)
    // The counts ignore the category in the path and cover everything unread. Only pendingMsg, the
    // list itself, is limited to that category and cut to a page.
    const counts: MessageCounts = {
      pendingMsgCount: unread(pending).length,
      systemMsgCount: unread(notices).length,
      followedOrderCount: unread(reminders, 'order').length,
      followedVistiCount: unread(reminders, 'visit').length,
      pendingMsgCategoryCount: countEach(pendingCategories, pending),
      systemMsgCategoryCount: countEach(noticeCategories, notices),
      pendingMsg: pageOf(unread(pending, category), page, size),
    }
    // The app gets the counts as a list with a single entry.
    return ok(c, [counts])
  })

  // The counterpart of the pending list above: the same messages once their status is set.
  api.get('/message/queryWorkFinishedMsg/app/:category/:size/:page', c => {
    const { pending } = inboxOf(c.var.me)
    const category = c.req.param('category')
    return okPage(
      c,
      pending.filter(message => message.status && message.category === category),
    )
  })

  /** A notice about a customer opens it where it is by now: with its owner, or in the pool. */
  function upToDate(notice: Message): Message {
    // The order matters, because pooled is used as the index further down: false gives 0, the code
    // of an owned customer, and true gives 1, that of the pool.
    const letters: string[] = [kinds.Customer.code, kinds.PoolCustomer.code]
    const customer = world.customers.find(({ id }) => id === notice.resourceId)
    // The code is checked as well as the id, since a notice about another kind of record may carry
    // a number that some customer has too. Such notices pass unchanged, as do those whose customer
    // is not found.
    if (!customer || !letters.includes(notice.resourceCode)) return notice
    // A copy, so that the stored notice keeps the code it was written with and the place is worked
    // out anew at each request.
    return { ...notice, resourceCode: letters[Number(customer.pooled)] }
  }

  api.get('/message/querySystem/app/:category/:size/:page', c => {
    const { category, size, page } = c.req.param()
    const found = inboxOf(c.var.me).notices.filter(notice => notice.category === category)
    // Cutting the page first means that customers are looked up only for the notices shown.
    const data = pageOf(found, page, size).map(upToDate)
    return c.json({ status: '0', message: '', data }) // the status is a text here
  })

  api.get('/message/getFollowedupNoticeApp/app/:size/:page', c =>
    okPage(c, inboxOf(c.var.me).reminders),
  )

  api.put('/message/updateBatch', async c => {
    // The body is a bare list of ids, not an object.
    const ids = await body(c, [Number])
    const { pending, notices, reminders } = inboxOf(c.var.me)
    // Only the member's own inbox is searched, so ids of other people's messages have no effect.
    // The submitted and toApprove lists are not touched by this route.
    const named = [...pending, ...notices, ...reminders].filter(({ id }) => ids.includes(id))
    return ok(c, markRead(named))
  })

  api.post('/message/updateBatchApp', async c => {
    const { messageType } = await body(c, { messageType: String })
    const { notices } = inboxOf(c.var.me)
    // An empty or missing type stands for all notices.
    const named = notices.filter(({ category }) => !messageType || category === messageType)
    return ok(c, markRead(named))
  })

  api.post('/message/getCustomerListApp/app/:size/:page', async c => {
    const { me } = c.var
    const query = await body(c, {
      id: Number,
      customerOwnerIds: [Number],
      customerTypes: [String],
    })
    const { customerOwnerIds: owners = [], customerTypes: types = [] } = query
    // Looked up among the asker's own reminders. An id that is not there leaves reminder
    // undefined, and the filter below then lets no customer through: the answer is an empty page.
    const reminder = inboxOf(me).reminders.find(({ id }) => id === query.id)
    // An empty list of owners or types sets no condition. Owners [4, 9] with no types accept the
    // customers of either owner, whatever their type.
    const isWanted = ({ ownerId, custType }: Customer) =>
      (!owners.length || owners.includes(ownerId)) && (!types.length || types.includes(custType))
    // A reminder keeps only the ids of its customers, so each is checked as it is now: one that
    // has gone to the pool since, or that the member may not see, is left out.
    const found = world.customers.filter(
      customer =>
        reminder?.customers?.includes(customer.id) &&
        !customer.pooled &&
        sees(world, me, 'Customer', customer) &&
        isWanted(customer),
    )
    return okPage(
      c,
      found.map(({ id, fullName, createTime }): FollowedCustomerRow => {
        // The id of the customer travels as text in stitchingUrl.
        return { name: fullName, date: createTime, stitchingUrl: String(id) }
      }),
    )
  })

  api.post('/oa/list/:page/:size', async c => {
    const { listType } = await body(c, { listType: String })
    const { submitted, toApprove } = inboxOf(c.var.me)
    // Anything other than '1', a missing type included, gives the items to approve.
    return okPage(c, listType === '1' ? submitted : toApprove)
  })
}
