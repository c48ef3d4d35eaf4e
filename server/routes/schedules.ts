// Appointments: their owner changes them, and the colleagues who are invited may look at them.
import { dayBegunAt } from '../../src/records/days.ts'
import { reminders, type ScheduleRecord } from '../../src/records/schedule.ts'
import { foundBy } from '../../src/records/search.ts'
import { inform, markSeen } from '../business/inbox.ts'
import { idsOf, isInvited } from '../business/schedules.ts'
import { body, find, ok, outOfReach, refuse, refuseForm, type Routes, type Sent } from '../http.ts'
import type { ScheduleEntry, Staff } from '../kept.ts'
import { dayText } from '../time.ts'
import type { World } from '../world.ts'

/** Whether an entry stands in the schedule of a member: it is their own, or they are to take part and it is shared. */
const isFor = (me: Staff, entry: ScheduleEntry) =>
  entry.ownerId === me.id || (entry.ifSyncSchedule === '1' && isInvited(me, entry))

const participantsOf = ({ staff }: World, { participant }: Pick<ScheduleEntry, 'participant'>) =>
  idsOf(participant).map(id => find(staff, id, '该同事不存在'))

function recordOf(world: World, entry: ScheduleEntry): ScheduleRecord {
  const names = participantsOf(world, entry).map(({ name }) => name)
  return {
    ...entry,
    remindName: reminders[Number(entry.remindType)],
    participantName: names.join(','),
    delFlagName: entry.delFlag === '1' ? '该日程已被删除' : '',
  }
}

/** Whether an entry takes place in a span of time. What ends at midnight doesn't reach the next day. */
const isWithin = ({ beginTime, endTime }: ScheduleEntry, from: number, to: number) =>
  beginTime <= to && Math.max(beginTime, endTime - 1) >= from

/** What was sent as degrees; nothing for a place that isn't to be shown. */
const degrees = (sent: string | number) => (sent === '' ? null : Number(sent))

const sentEntry = {
  title: String,
  site: String,
  locationLongitude: degrees,
  locationLatitude: degrees,
  beginTime: Number,
  endTime: Number,
  remindType: String,
  participant: String,
  ifSyncSchedule: String,
  description: String,
}

/** An entry as its owner writes it. */
function contentOf(world: World, sent: Sent<typeof sentEntry>) {
  const { title = '', site = '', beginTime = 0, endTime = 0, description = '' } = sent
  if (!title.trim()) refuseForm('请输入标题')
  if (title.trim().length > 50) refuseForm('标题不能超过50个字符')
  if (!beginTime) refuseForm('请选择开始时间')
  if (!endTime) refuseForm('请选择结束时间')
  if (beginTime >= endTime) refuseForm('开始时间应小于结束时间')
  if (description.trim().length > 500) refuseForm('描述不能超过500个字符')

  const remindType = sent.remindType || '0'
  if (!/^[0-6]$/.test(remindType)) refuseForm('提醒方式不存在')
  const participants = participantsOf(world, { participant: sent.participant ?? '' })
  return {
    title,
    site,
    locationLongitude: sent.locationLongitude ?? null,
    locationLatitude: sent.locationLatitude ?? null,
    beginTime,
    endTime,
    remindType,
    participant: participants.map(({ id }) => id).join(','),
    ifSyncSchedule: sent.ifSyncSchedule === '1' ? '1' : '0',
    description,
  }
}

export const scheduleRoutes: Routes = (api, world) => {
  const { schedule } = world

  /** What stands in the schedule of a member, in the order of time. */
  const entriesOf = (me: Staff) =>
    schedule
      .filter(entry => entry.delFlag !== '1' && isFor(me, entry))
      .sort((one, other) => one.beginTime - other.beginTime)

  function entrySeenBy(me: Staff, id: unknown) {
    const entry = find(schedule, id, '该日程不存在')
    if (entry.ownerId !== me.id && !isInvited(me, entry)) refuse('您无权查看该日程')
    return entry
  }
  function entryOwnedBy(me: Staff, id: unknown) {
    const entry = entrySeenBy(me, id)
    if (entry.ownerId !== me.id) refuse('只有日程的创建人可以操作')
    if (entry.delFlag === '1') refuse('该日程已被删除', outOfReach)
    return entry
  }

  /** Tells a participant what has become of an entry; the text holds "$" for it. Its owner knows. */
  function tell(me: Staff, participant: number, { id, title }: ScheduleEntry, text: string) {
    if (participant === me.id) return
    const eventDesc = text.replace('$', () => `日程“${title}”`)
    inform(world, me, participant, 'notices', { kind: 'Schedule', id, category: '205', eventDesc })
  }

  /** Changes an entry. Whoever joins or leaves is told, and the others hear of another time or place. */
  function change(me: Staff, entry: ScheduleEntry, changed: Partial<ScheduleEntry>) {
    const { beginTime, endTime, site } = entry
    const invited = idsOf(entry.participant)
    Object.assign(entry, changed)
    const isMoved =
      entry.beginTime !== beginTime || entry.endTime !== endTime || entry.site !== site
    for (const id of idsOf(entry.participant)) {
      if (!invited.includes(id)) tell(me, id, entry, '邀请您参加$')
      else if (isMoved) tell(me, id, entry, '更改了$的时间或地点')
    }
    for (const id of invited) {
      if (!idsOf(entry.participant).includes(id)) tell(me, id, entry, '取消了您参加$的邀请')
    }
  }

  const span = { beginTime: Number, endTime: Number }

  api.post('/schedule/query', async c => {
    const { beginTime = 0, endTime = 0 } = await body(c, span)
    const found = entriesOf(c.var.me).filter(entry => isWithin(entry, beginTime, endTime))
    return ok(
      c,
      found.map(entry => recordOf(world, entry)),
    )
  })

  /** Answers the days of a month that hold entries. */
  api.post('/schedule/app/getDataDays', async c => {
    const { beginTime = 0, endTime = 0 } = await body(c, span)
    const entries = entriesOf(c.var.me)
    const first = new Date(beginTime)
    // From one midnight of the phone to the next.
    const days = Array.from({ length: 32 }, (_, i) => new Date(first).setDate(first.getDate() + i))
    const busy = days.filter(
      (day, i) => day <= endTime && entries.some(entry => isWithin(entry, day, days[i + 1] - 1000)),
    )
    return ok(c, Object.fromEntries(busy.map(day => [dayBegunAt(day), true])))
  })

  // The latest day comes first, and each day is in its own order.
  api.post('/schedule/app/query', async c => {
    const isFound = foundBy((await body(c, { title: String })).title)
    const found = entriesOf(c.var.me).filter(entry => isFound(entry.title))
    const days = new Map<string, ScheduleRecord[]>()
    for (const entry of found) {
      const day = dayText(entry.beginTime)
      days.set(day, [...(days.get(day) ?? []), recordOf(world, entry)])
    }
    return ok(c, Object.fromEntries([...days].reverse()))
  })

  api.get('/schedule/haveRead/:id', c => {
    markSeen(world, c.var.me, 'Schedule', Number(c.req.param('id')))
    return ok(c)
  })

  api.get('/schedule/getScheduleById/:id', c =>
    ok(c, recordOf(world, entrySeenBy(c.var.me, c.req.param('id')))),
  )

  api.post('/schedule/create', async c => {
    const { me } = c.var
    const content = contentOf(world, await body(c, sentEntry))
    const entry: ScheduleEntry = {
      ...content,
      id: world.newId(),
      ownerId: me.id,
      participant: '',
      delFlag: '0',
    }
    schedule.push(entry)
    change(me, entry, content)
    return ok(c, null, '创建成功')
  })
  api.post('/schedule/modify', async c => {
    const { me } = c.var
    const { id, ...sent } = await body(c, { ...sentEntry, id: Number })
    change(me, entryOwnedBy(me, id), contentOf(world, sent))
    return ok(c, null, '修改成功')
  })
  api.delete('/schedule/delete/:id', c => {
    const { me } = c.var
    const entry = entryOwnedBy(me, c.req.param('id'))
    entry.delFlag = '1'
    for (const id of idsOf(entry.participant)) tell(me, id, entry, '取消了$')
    return ok(c, null, '删除成功')
  })

  api.get('/schedule/findParticipantInfo/:id', c =>
    ok(
      c,
      participantsOf(world, entrySeenBy(c.var.me, c.req.param('id'))).map(
        ({ id, name, deptName }) => ({ id, name, deptName }),
      ),
    ),
  )
  api.post('/schedule/modifyParticipant', async c => {
    const { me } = c.var
    const { id, participant = '' } = await body(c, { id: Number, participant: String })
    const participants = participantsOf(world, { participant })
    change(me, entryOwnedBy(me, id), { participant: participants.map(one => one.id).join(',') })
    return ok(c, null, '修改成功')
  })
}
