// What waits for each member: pending items, notices, reminders to follow up a customer, and the approvals of the office workflow.
import type {
  ApprovalItem,
  FollowedCustomerRow,
  MessageCategoryCount,
  MessageCounts,
  MessageRecord,
} from '../src/records/message.ts'
import type { Staff } from './people.ts'
import { body, ok, pageOf, type Family } from './server.ts'
import type { World } from './world.ts'

/**
 * A message as the inbox keeps it. The category is what the lists and counts filter by; customers
 * is set on reminders alone and holds the ids of the customers that the reminder counts.
 */
interface Filed extends MessageRecord {
  category: string
  customers?: number[]
}
interface Inbox {
  pending: Filed[]
  notices: Filed[]
  reminders: Filed[]
}

/**
 * The code picks the records through recordsFor and goes out as resourceCode; the $ in the text
 * gives way to the name of the record. The category has to be a key of the matching table below,
 * or count never reports the message.
 */
type Topic = [category: string, code: string, text: string]

const pendingCategories = {
  101: '客户审批',
  102: '订单审批',
  103: '产品与试模审批',
  104: '报告批阅',
}
const pendingTopics: Topic[] = [
  ['101', '0', '提交了客户$，请您审批'],
  ['102', 'X', '提交了汽车料订单$，请您审批'],
  ['102', '4', '提交了工程料订单$，请您审批'],
  ['102', 'W', '提交了预订单$，请您审批'],
  ['103', 'E', '提交了产品$，请您审批'],
  ['103', 'V', '提交了试模申请$，请您审批'],
  ['104', 'G', '提交了工作报告，请您批阅'],
  ['104', 'a', '提交了客户拜访报告，请您批阅'],
]
const noticeCategories = {
  201: '客户',
  202: '销售机会',
  203: '订单',
  204: '产品与供应商',
  205: '日程',
  206: '请假与出差',
  207: '报告',
}
const noticeTopics: Topic[] = [
  ['201', '0', '审批通过了客户$'],
  ['201', 'S', '将客户$退回了公海'],
  ['202', '2', '推进了销售机会$的阶段'],
  ['202', 'V', '填写了试模申请$的结果'],
  ['203', 'X', '审批通过了汽车料订单$'],
  ['203', '4', '审批通过了工程料订单$'],
  ['203', 'W', '转化了预订单$'],
  ['204', 'E', '更新了产品$的物性表'],
  ['204', 'J', '审批通过了供应商$'],
  ['205', '6', '邀请您参加日程$'],
  ['206', 'R', '抄送给您一份请假申请'],
  ['206', 'T', '抄送给您一份出差申请'],
  ['207', 'G', '批阅了您的工作报告'],
  ['207', 'a', '批阅了您的客户拜访报告'],
]

/**
 * By bizType: the code that picks the records, and the words for the list. '0405' has a leading
 * zero, so it is no integer key, and the entries keep this order, on which the times in the list
 * depend.
 */
const approvals = {
  E02: ['E', '新产品审批'],
  '0405': ['4', '订单创建审批'],
  '0406': ['4', '订单变更审批'],
  '0407': ['4', '订单作废审批'],
}

const hour = 3_600_000

/**
 * Starts empty. inboxOf fills it member by member, and what has been read is remembered only here,
 * in memory.
 */
export const createInboxes = () => ({ inboxes: new Map<number, Inbox>() })

interface Named {
  id: number
  ownerId?: number
  fullName?: string
  name?: string
  mark?: string
  title?: string
  no?: string
  custType?: number | string
  createTime?: number
}
/**
 * The first field that is there wins, so a record with both a number and a title goes by its
 * number. An empty text counts as there.
 */
const nameOf = ({ fullName, no, mark, title, name }: Named) =>
  fullName ?? no ?? mark ?? title ?? name

/** The records of a kind that a member's messages are about: his own and those of his people, where there are any. */
function recordsFor(world: World, me: Staff, code: string): Named[] {
  const { customers, owned, products, schedule, suppliers } = world
  // A code that is not in this table, such as G, R or V, gives an empty list. Its messages then
  // name no record, and their $ is simply removed.
  const all: Named[] =
    {
      0: customers.filter(({ pooled }) => !pooled),
      S: customers.filter(({ pooled }) => pooled),
      2: owned.Chance,
      4: owned.Orders,
      X: owned.CarOrder,
      W: owned.PreOrder,
      E: products,
      J: suppliers,
      6: schedule,
    }[code] ?? []
  // Only those whom he leads directly; the people of his people are not followed.
  const people = world.staff
    .filter(member => member === me || member.leaderId === me.id)
    .map(({ id }) => id)
  const own = all.filter(({ ownerId = 0 }) => people.includes(ownerId))
  // With nothing of his own he gets all records of the kind, so a caller can't take the result as
  // proof that they belong to him.
  return own.length ? own : all
}

/** A member's messages; they are written when he first asks, so that they tell of records that exist. */
function inboxOf(world: World, me: Staff) {
  // The same object has to come back each time, because markRead changes its messages in place.
  const known = world.inboxes.get(me.id)
  if (known) return known
  // Whoever may appear as the sender: anyone else for a member of both lines, otherwise only
  // people of his own centre. There has to be at least one, since the sender is chosen by a
  // remainder of their number.
  const colleagues = world.staff.filter(
    ({ id, deptCenterId }) =>
      id !== me.id && (me.deptType === '' || deptCenterId === me.deptCenterId),
  )
  // Car people get no messages about engineering orders and the other way round. For the empty
  // deptType this is undefined, and no topic is dropped.
  const otherLine = { 1: '4', 2: 'X' }[me.deptType]
  // One counter runs through pending items, notices and reminders, so an id is unique within the
  // inbox. Member 1001 starts at 1001001; at most 96 + 168 + 8 = 272 ids are used, which stays
  // below the first id of member 1002.
  let id = me.id * 1000
  // Writes a number of messages for each topic, the first few of them unread, and sorts them
  // newest first. Here t counts the topics left after the filter: the second message (i = 1) of
  // the third topic (t = 2) is 19 + 6 + 1 = 26 hours old.
  const write = (topics: Topic[], each: number, open: number) =>
    topics
      .filter(([, code]) => code !== otherLine)
      .flatMap(([category, code, text], t) => {
        const records = recordsFor(world, me, code)
        return Array.from({ length: each }, (_, i): Filed => {
          // Goes round when there are fewer records than messages: with 5 records the sixth
          // message takes the first again. Without records the remainder is NaN, at() reads it as
          // 0 and finds nothing, and resourceId falls back to i + 1.
          const record = records.at(i % records.length)
          const name = record && nameOf(record)
          return {
            id: ++id,
            category,
            creatorName: colleagues[(i * 5 + t) % colleagues.length].name,
            eventDesc: text.replace('$', name ? `“${name}”` : ''),
            time: Date.now() - (i * 19 + t * 3 + 1) * hour,
            status: i >= open,
            resourceCode: code,
            resourceId: record?.id ?? i + 1,
          }
        })
      })
      .sort((one, other) => other.time - one.time)

  const customers = recordsFor(world, me, '0').map(customer => customer.id)
  const inbox: Inbox = {
    pending: write(pendingTopics, 12, 1),
    notices: write(noticeTopics, 12, 1),
    reminders: Array.from({ length: 8 }, (_, i) => {
      // The slice doesn't go round at the end. With 10 customers, the reminder for i = 3 starts at
      // 9 and wants 5 but gets 1; the text therefore counts what was really taken. Without
      // customers it is empty.
      const first = (i * 3) % customers.length
      const named = customers.slice(first, first + 2 + (i % 4))
      return {
        id: ++id,
        category: i % 2 ? 'visit' : 'order',
        creatorName: '',
        customers: named,
        time: Date.now() - (i * 24 + 2) * hour,
        status: i > 2,
        eventDesc: `您有${named.length}个客户超过${i % 2 ? '15天未拜访' : '30天未下单'}，请及时跟进`,
        resourceCode: '0',
        resourceId: '',
      }
    }),
  }
  world.inboxes.set(me.id, inbox)
  return inbox
}

/**
 * A false status means unread or still to be done. Without a category, messages of every category
 * count.
 */
const open = (messages: Filed[], category?: string) =>
  messages.filter(message => !message.status && (!category || message.category === category))
/**
 * Categories with nothing open are listed too, with a count of 0.
 */
const count = (categories: Record<string, string>, messages: Filed[]): MessageCategoryCount[] =>
  Object.entries(categories).map(([code, name]) => ({
    code,
    name,
    count: open(messages, code).length,
  }))

export const messageApi: Family = (api, world) => {
  api.get('/message/query/app/:category/:size/:page', c => {
    const { category, size, page } = c.req.param()
    const { pending, notices, reminders } = inboxOf(world, c.var.me)
    const counts: MessageCounts = {
      pendingMsgCount: open(pending).length,
      systemMsgCount: open(notices).length,
      followedOrderCount: open(reminders, 'order').length,
      followedVistiCount: open(reminders, 'visit').length,
      pendingMsgCategoryCount: count(pendingCategories, pending),
      systemMsgCategoryCount: count(noticeCategories, notices),
      pendingMsg: pageOf(open(pending, category), page, size),
    }
    // The counts go out as a list with a single entry.
    return ok(c, [counts])
  })
  api.get('/message/queryWorkFinishedMsg/app/:category/:size/:page', c => {
    const { category, size, page } = c.req.param()
    return ok(
      c,
      pageOf(
        inboxOf(world, c.var.me).pending.filter(
          message => message.status && message.category === category,
        ),
        page,
        size,
      ),
    )
  })
  api.get('/message/querySystem/app/:category/:size/:page', c => {
    const { category, size, page } = c.req.param()
    // Read and unread notices alike, still in the order of the inbox, newest first.
    const rows = inboxOf(world, c.var.me).notices.filter(notice => notice.category === category)
    return c.json({ status: '0', message: '', data: pageOf(rows, page, size) }) // the status is a text here
  })
  api.get('/message/getFollowedupNoticeApp/app/:size/:page', c =>
    ok(c, pageOf(inboxOf(world, c.var.me).reminders, c.req.param('page'), c.req.param('size'))),
  )

  /** Answers how many it has marked. */
  const markRead = (messages: Filed[]) => {
    // Filtering copies the list but not the messages, so setting the status here changes the inbox
    // itself. Messages that were read before are not counted.
    const unread = open(messages)
    for (const message of unread) message.status = true
    return unread.length
  }
  api.put('/message/updateBatch', async c => {
    // The body is a bare list of ids. Pending items are not searched, so their ids change nothing
    // and don't add to the answer.
    const ids: number[] = JSON.parse(await c.req.text())
    const { notices, reminders } = inboxOf(world, c.var.me)
    return ok(c, markRead([...notices, ...reminders].filter(({ id }) => ids.includes(id))))
  })
  // An empty messageType marks the notices of all categories; reminders stay as they are.
  api.post('/message/updateBatchApp', async c => {
    const { messageType } = await body<{ messageType: string }>(c)
    return ok(
      c,
      markRead(
        inboxOf(world, c.var.me).notices.filter(
          ({ category }) => !messageType || category === messageType,
        ),
      ),
    )
  })

  api.post('/message/getCustomerListApp/app/:size/:page', async c => {
    const {
      id,
      customerOwnerIds = [],
      customerTypes = [],
    } = await body<{ id: number; customerOwnerIds: string[]; customerTypes: string[] }>(c)
    // Looked for only in the member's own inbox. An unknown id finds no reminder, and the list
    // stays empty.
    const reminder = inboxOf(world, c.var.me).reminders.find(one => one.id === id)
    // Customers are read afresh, so one that has gone to the pool since the reminder was written
    // drops out. An empty filter sets no limit; owner and type are compared as text, as the
    // filters arrive that way.
    const rows = recordsFor(world, c.var.me, '0')
      .filter(
        customer =>
          reminder?.customers?.includes(customer.id) &&
          (!customerOwnerIds.length || customerOwnerIds.includes(String(customer.ownerId))) &&
          (!customerTypes.length || customerTypes.includes(String(customer.custType))),
      )
      .map((customer): FollowedCustomerRow => ({
        name: nameOf(customer)!,
        date: customer.createTime!,
        stitchingUrl: String(customer.id),
      }))
    return ok(c, pageOf(rows, c.req.param('page'), c.req.param('size')))
  })

  // "1" asks for what the member has submitted, "2" for what waits for him.
  api.post('/oa/list/:page/:size', async c => {
    const { listType } = await body<{ listType: string }>(c)
    // Both list types hold the same records, at most 12 for each bizType; only the name in front
    // differs. The times are reckoned from now at each request, and the twelfth record has none,
    // so sorting puts it last.
    const rows = Object.entries(approvals).flatMap(([bizType, [code, what]], kind) =>
      recordsFor(world, c.var.me, code)
        .slice(0, 12)
        .map((record, i): ApprovalItem => ({
          bizType,
          sourceId: record.id,
          createTime: i % 12 === 11 ? null : Date.now() - (i * 31 + kind * 7) * hour,
          info: `${listType === '1' ? c.var.me.name : world.staff[i % world.staff.length].name}：${what} ${nameOf(record)}`,
        })),
    )
    return ok(
      c,
      pageOf(
        rows.sort((one, other) => (other.createTime ?? 0) - (one.createTime ?? 0)),
        c.req.param('page'),
        c.req.param('size'),
      ),
    )
  })
}
