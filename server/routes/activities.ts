// What happened with a record, and what its people note down about it.
import type { ActivityKind, ActivityRecord } from '../../src/records/activity.ts'
import { attachList } from '../../src/records/attach.ts'
import { kindOf } from '../../src/records/kinds.ts'
import {
  hasRight,
  ownedKind,
  recordSeenBy,
  recordSharedBy,
  refuseGone,
} from '../business/access.ts'
import { addNote, asEntry, mayRead, typed, typeNames } from '../business/activities.ts'
import { fileHost } from '../business/files.ts'
import { body, find, ok, refuse, refuseForm, remove, type Routes } from '../http.ts'
import type { Owned } from '../kept.ts'

/**
 * Any of these fields may be missing from a request, so the handler that creates a note gives each
 * optional one a default before storing it.
 */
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

export const activityRoutes: Routes = (api, world) => {
  /** Activities name the kind of their record by its letter. */
  const kindFor = (letter: unknown) => ownedKind(world, kindOf(letter) ?? '')

  api.post('/DynamicNote/GetList/:size/:page', async c => {
    const { me } = c.var
    const { operClass, operId } = await body(c, { operClass: String, operId: Number })
    const kind = kindFor(operClass)
    const record = recordSeenBy(world, me, kind, operId)
    // An id is looked up within the list of its kind, so a note belongs to this record only when
    // kind and id both match. Notes that the reader may not see are dropped silently.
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
    // A missing type counts as 0, and 0 is refused like a number without an entry in typeNames.
    // Type 0 therefore never comes in through this route.
    if (!recordType || !typeNames[recordType]) refuseForm('请选择记录类型')
    // One unknown path refuses the whole note. This has to come before addNote, so that a refused
    // request leaves no note behind.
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
    // An entry of type 0 is nobody's own, not even its creator's, so removing one takes the right
    // deleteAnyActivity.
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
    // Being allowed to read the note is not enough: its record is looked up as well, and
    // refuseGone can still turn the reply down.
    refuseGone(note.kind, find<Owned>(world.owned[note.kind], note.of))
    if (!replyContent.trim()) refuseForm('评论内容不能为空！')
    // The length is that of the text as sent, with outer spaces: 200 passes, 201 is refused. It
    // counts UTF-16 units, so most emoji take two or more.
    if (replyContent.length > 200) refuseForm('评论内容不能超过200字')
    const reply = {
      replyName: me.name,
      replyContent: typed(replyContent),
      replyTime: Date.now(),
    }
    // Older notes may have no replies at all, hence the fallback to an empty list. The newest
    // reply goes last.
    note.reply = [...(note.reply ?? []), reply]
    return ok(c, null, '评论成功')
  })
}
