// What happened with a record, and what its people note down about it.
import type { ActivityKind, ActivityRecord } from '../../src/records/activity.ts'
import { attachList } from '../../src/records/attach.ts'
import { kindOf, kinds, type KindName } from '../../src/records/kinds.ts'
import { hasRight, involves, ownedKind, recordSeenBy, recordSharedBy, sees } from '../access.ts'
import { body, find, ok, refuse, refuseForm, remove, type Routes } from '../http.ts'
import type { Note, OwnedKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { fileHost } from './files.ts'

const typeNames = ['', '快速记录', '电话', '拜访签到', '跟进记录']

/** A text that leads to a record. */
export const linkTo = (kind: KindName, id: number, text: string) =>
  `<a class="checkThis" type="${kinds[kind].code}" id="${id}" operType="1">${text.replace(/[<>]/g, '')}</a>`

/** The text of an entry where its links aren't read. */
export const withoutLinks = (text: string) =>
  text.replace(/<a class="checkThis"[^>]*>([^<]*)<\/a>/g, '$1')

/** A typed text. What looks like a link in it stays text: an invisible space parts the bracket from its name. */
export const typed = (text: string) => text.replace(/<(?=[^<>]*checkThis)/g, '<\u200b')

export const withoutAttachment = {
  attachType: 0,
  attach: '',
  orgName: '',
  locationLongitude: '',
  locationLatitude: '',
  locationAddress: '',
} as const

const sentNote = {
  operClass: String,
  operId: Number,
  recordType: Number,
  operContent: String,
  attachType: Number,
  attach: String,
  orgName: String,
  locationLongitude: String,
  locationLatitude: String,
  locationAddress: String,
}

function addNote(
  world: World,
  me: Staff,
  note: Omit<Note, 'id' | 'creator' | 'creatorName' | 'createTime'>,
) {
  world.notes.unshift({
    ...note,
    id: world.newId(),
    creator: me.id,
    creatorName: me.name,
    createTime: Date.now(),
  })
}

/** An entry as the feed of its record shows it. */
export const asEntry = (note: Note, host: string): ActivityRecord => ({
  ...note,
  recordTypeTxt: typeNames[note.recordType],
  host,
})

/** Whether a member may read an entry. */
export function mayRead(world: World, me: Staff, { kind, of, recordType, creator }: Note) {
  const record = world.owned[kind].find(({ id }) => id === of)
  if (!record || !sees(world, me, kind, record)) return false
  const mate = world.matesOf(kind, of).find(({ league }) => league === me.id)
  // Without the right to the activities, a member sees his own and what the system has written.
  const seesAll = mate ? mate.hasDynamicNoteRight : involves(world, me, kind, record)
  return seesAll || recordType === 0 || creator === me.id
}

/** Writes down what a member has done with a record. */
export function tell(world: World, me: Staff, kind: OwnedKind, of: number, operContent: string) {
  const note = { kind, of, recordType: 0, operContent, ...withoutAttachment } as const
  addNote(world, me, note)
}

export const activityRoutes: Routes = (api, world) => {
  /** Activities name the kind of their record by its letter. */
  const kindFor = (letter: unknown) => ownedKind(world, kindOf(letter) ?? '')

  api.post('/DynamicNote/GetList/:size/:page', async c => {
    const { me } = c.var
    const { operClass, operId } = await body(c, { operClass: String, operId: Number })
    const kind = kindFor(operClass)
    const record = recordSeenBy(world, me, kind, operId)
    const notes = world.notes.filter(
      note => note.kind === kind && note.of === record.id && mayRead(world, me, note),
    )
    return ok(
      c,
      notes.map(note => asEntry(note, fileHost(c))),
    )
  })

  api.post('/DynamicNote/Create', async c => {
    const post = await body(c, sentNote)
    const kind = kindFor(post.operClass)
    const record = recordSharedBy(world, c.var.me, kind, post.operId)
    const { attach = '', operContent = '', recordType = 0 } = post
    if (!recordType || !typeNames[recordType]) refuseForm('请选择记录类型')
    for (const path of attachList(attach)) {
      if (!world.files.some(file => file.path === path)) refuse('附件不存在，请重新上传')
    }
    addNote(world, c.var.me, {
      kind,
      of: record.id,
      recordType: recordType as ActivityKind,
      operContent: typed(operContent),
      attachType: (post.attachType ?? 0) as ActivityRecord['attachType'],
      attach,
      orgName: post.orgName ?? '',
      locationLongitude: post.locationLongitude ?? '',
      locationLatitude: post.locationLatitude ?? '',
      locationAddress: post.locationAddress ?? '',
      reply: [],
    })
    return ok(c, null, '发布成功')
  })

  api.post('/DynamicNote/Del', async c => {
    const { me } = c.var
    const { nId } = await body(c, { nId: Number })
    const note = find(world.notes, nId, '该动态已被删除')
    const isOwn = note.creator === me.id && note.recordType !== 0
    if (!isOwn && !hasRight(me, 'deleteAnyActivity')) refuse('只能删除自己发布的动态')
    remove(world.notes, note)
    return ok(c, null, '删除成功')
  })

  api.post('/dynamicReply/saveReply', async c => {
    const { me } = c.var
    const { dyId, replyContent = '' } = await body(c, { dyId: Number, replyContent: String })
    const note = find(world.notes, dyId, '该动态已被删除')
    if (!mayRead(world, me, note)) refuse('您无权评论该动态')
    if (!replyContent.trim()) refuseForm('评论内容不能为空！')
    if (replyContent.length > 200) refuseForm('评论内容不能超过200字')
    const reply = {
      replyName: me.name,
      replyContent: typed(replyContent),
      replyTime: Date.now(),
    }
    note.reply = [...(note.reply ?? []), reply]
    return ok(c, null, '评论成功')
  })
}
