// What happened with a record, and what its people note down about it.
import type { ActivityKind, ActivityRecord } from '../src/records/activity.ts'
import { attachList } from '../src/records/attach.ts'
import type { LinkResourceType } from '../src/records/team.ts'
import { fileHost, type createAttachments } from './attachments.ts'
import type { Opportunity } from './opportunities.ts'
import type { Staff } from './people.ts'
import { body, ok, refuse, Refusal, type Family } from './server.ts'
import { involves, type Owned } from './team.ts'
import { daysAgo } from './time.ts'

/** The one-letter codes that activities and links name the kinds of records by. */
const codes = {
  Customer: '0',
  Chance: '2',
  Orders: '4',
  CarOrder: 'X',
  PreOrder: 'W',
  Supplier: 'J',
} satisfies Partial<Record<LinkResourceType, string>>
/**
 * Because of satisfies, these are just the six kinds listed in codes, not every LinkResourceType.
 */
type Kind = keyof typeof codes
/**
 * Looks the code up backwards: "X" gives CarOrder. The number 0 and the text "0" both give
 * Customer, and a code that isn't listed gives undefined, which recordOf turns into a refusal.
 */
const kindOf = (code: unknown) =>
  (Object.keys(codes) as Kind[]).find(kind => codes[kind] === String(code))

/**
 * Leaves out the two fields that GetList works out for each answer; the host depends on the
 * address of the request.
 */
interface Note extends Omit<ActivityRecord, 'host' | 'recordTypeTxt'> {
  kind: LinkResourceType
  /**
   * The id of the record. It names one only together with kind, so the list compares both.
   */
  of: number
}

/**
 * The place in this list is the recordType, so the order must stay. 0 has no name: it marks what
 * the system writes.
 */
const kindNames = ['', '快速记录', '电话', '拜访签到', '跟进记录']

/** A text that leads to a record or, with "U", to a member. */
export const linkTo = (type: Kind | 'U', id: number, text: string) =>
  `<a class="checkThis" type="${type === 'U' ? type : codes[type]}" id="${id}" operType="1">${text.replace(/[<>]/g, '')}</a>`

/**
 * The fields of a note without files or place. Where it is spread, whatever must differ has to
 * come after it.
 */
const plain = {
  attachType: 0,
  attach: '',
  orgName: '',
  locationLongitude: '',
  locationLatitude: '',
  locationAddress: '',
} as const

const remarks = [
  '与采购确认了下半年的用量，希望价格再谈一次',
  '送去两包样板，下周试模',
  '客户反馈上一批颜色略有偏差，已请技术部跟进',
  '已发报价单，等待对方内部审批',
  '拜访了技术部，新项目计划用低气味材料',
  '确认收货地址和开票资料',
  '客户询问交期，已答复两周内到货',
]

/**
 * Fills the list in three steps: collect notes in any order, sort them by time, then number them.
 * Later notes go through addNote, which keeps the newest in front.
 */
export function createActivities(
  customers: (Owned & { createTime: number })[],
  opportunities: Opportunity[],
  staff: Staff[],
  { samples: { pellets } }: ReturnType<typeof createAttachments>,
) {
  const notes: Note[] = []
  // The id stays 0 until the numbering below, so this serves only while the samples are being
  // built. The values in more come last and win over the defaults.
  const write = (
    kind: LinkResourceType,
    of: number,
    { id: creator, name: creatorName }: Staff,
    createTime: number,
    more: Partial<Note>,
  ) =>
    notes.push({
      id: 0,
      kind,
      of,
      creator,
      creatorName,
      createTime,
      recordType: 0,
      operContent: '',
      ...plain,
      ...more,
    })
  // What a sample carries besides its text, by recordType. Kinds 2 and 4 have no entry, and
  // spreading undefined adds nothing. The "|" ends each path and name, as in the answer to an
  // upload.
  const extras: Partial<Record<ActivityKind, Partial<Note>>> = {
    1: { attachType: 1, attach: `${pellets.path}|`, orgName: `${pellets.name}|` },
    3: {
      locationLongitude: 121.6,
      locationLatitude: 31.25,
      locationAddress: '上海市浦东新区金桥路',
    },
  }

  customers.forEach((customer, i) => {
    // Each customer's owner must be among the staff; write takes the owner apart and would throw
    // on undefined.
    const owner = staff.find(({ id }) => id === customer.ownerId)!
    write('Customer', customer.id, owner, customer.createTime, { operContent: '新建了客户' })
    for (let n = 0; n < 4; n++) {
      // Spreads the notes over days and minutes without chance, so each start gives the same
      // pattern. For i = 5 and n = 2 it is daysAgo(10) plus (185 + 202) % 480 = 387 minutes.
      const time = daysAgo((i % 12) + n * 2 + 1) + ((i * 37 + n * 101) % 480) * 60_000
      // The four rounds give a customer each kind once, from a shifting start: customer 1 gets 2,
      // 3, 1, 4.
      const recordType = ([4, 2, 3, 1] as const)[(i + n) % 4]
      // Nothing may have happened before the customer was created, so a recent customer gets fewer
      // than four of these.
      if (time > customer.createTime) {
        write('Customer', customer.id, owner, time, {
          recordType,
          operContent: remarks[(i * 3 + n) % remarks.length],
          ...extras[recordType],
        })
      }
    }
  })
  for (const { id, title, customerId, ownerId, createTime } of opportunities) {
    const owner = staff.find(one => one.id === ownerId)!
    // The customer's list links to the opportunity, while the note below stands in the
    // opportunity's own list and needs no link.
    write('Customer', customerId, owner, createTime, {
      operContent: `新建了销售机会 ${linkTo('Chance', id, title)}`,
    })
    write('Chance', id, owner, createTime, { operContent: '新建了销售机会' })
  }
  // Numbers run down from 60,000 for the newest to 59,999 and so on, so a higher id is never an
  // older note.
  notes
    .sort((one, other) => other.createTime - one.createTime)
    .forEach((note, i) => {
      note.id = 60_000 - i
    })

  // Counts on from the highest sample, so the first added note gets 60,001. A counter of its own,
  // unlike the length of the list, never gives an id again after a deletion.
  let newest = 60_000
  // Puts the note in front of the same array, which keeps it newest first; GetList filters without
  // sorting.
  const addNote = (note: Omit<Note, 'id' | 'createTime'>) => {
    notes.unshift({ ...note, id: ++newest, createTime: Date.now() })
  }
  return {
    notes,
    addNote,
    /** Writes down what a member has done with a record. */
    tell(
      { id: creator, name: creatorName }: Staff,
      kind: LinkResourceType,
      of: number,
      operContent: string,
    ) {
      // recordType 0 makes this a note of the system: the list shows it even to those without the
      // right to the activities, and Del refuses to remove it, also for the member named as
      // creator.
      addNote({ kind, of, creator, creatorName, recordType: 0, operContent, ...plain })
    },
  }
}

export const activityApi: Family = (api, world) => {
  // Throws instead of returning nothing, so the handlers go on with a record that exists. An
  // unknown code and an unknown id end in the same refusal.
  function recordOf(code: unknown, id: unknown) {
    const kind = kindOf(code)
    const record = kind && world.owned[kind]?.find(row => row.id === Number(id))
    if (!record) throw new Refusal('该数据不存在')
    return { kind, record }
  }

  api.post('/DynamicNote/GetList/:size/:page', async c => {
    const { operClass, operId } = await body(c)
    const { kind, record } = recordOf(operClass, operId)
    const me = c.var.me
    // An entry in the team decides alone: a mate whose hasDynamicNoteRight is off stays limited,
    // and involves is asked only about somebody without an entry.
    const mate = world.matesOf(kind, record.id).find(({ league }) => league === me.id)
    // Without the right to the activities, a member sees his own and what the system has written.
    const seesAll = mate ? mate.hasDynamicNoteRight : involves(world, me, kind, record)
    return ok(
      c,
      world.notes
        .filter(
          note =>
            note.kind === kind &&
            note.of === record.id &&
            (seesAll || !note.recordType || note.creator === me.id),
        )
        .map((note): ActivityRecord => ({
          ...note,
          recordTypeTxt: kindNames[note.recordType],
          host: fileHost(c),
        })),
    )
  })
  api.post('/DynamicNote/Create', async c => {
    const post = await body<ActivityRecord & { operClass: string; operId: string }>(c)
    const { kind, record } = recordOf(post.operClass, post.operId)
    const me = c.var.me
    if (!involves(world, me, kind, record)) return refuse(c, '您不在该数据的团队中')
    // The defaults stand in for fields that the request leaves out, so a note of text alone is
    // stored in the same shape as the others.
    const {
      attachType = 0,
      attach = '',
      orgName = '',
      locationLongitude = '',
      locationLatitude = '',
      locationAddress = '',
    } = post
    // Each attached path must belong to a file that is still stored, so uploading comes before
    // posting.
    if (attachList(attach).some(path => !world.files.some(file => file.path === path)))
      return refuse(c, '附件不存在，请重新上传')
    // The author comes from the session and not from the request; addNote sets id and time.
    world.addNote({
      kind,
      of: record.id,
      creator: me.id,
      creatorName: me.name,
      recordType: Number(post.recordType) as ActivityKind,
      operContent: post.operContent ?? '',
      attachType,
      attach,
      orgName,
      locationLongitude,
      locationLatitude,
      locationAddress,
    })
    return ok(c, null, '发布成功')
  })
  api.post('/DynamicNote/Del', async c => {
    const { nId } = await body(c)
    const at = world.notes.findIndex(({ id }) => id === Number(nId))
    if (at < 0) return refuse(c, '该动态已被删除')
    // A recordType of 0 is refused even to its creator, so what the system has written about a
    // record stays.
    if (world.notes[at].creator !== c.var.me.id || !world.notes[at].recordType)
      return refuse(c, '只能删除自己发布的动态')
    world.notes.splice(at, 1)
    return ok(c, null, '删除成功')
  })
}
