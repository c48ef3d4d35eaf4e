import { body, ok, type Routes, type Sent } from '../http.ts'
import type { ScheduleEntry, Staff } from '../kept.ts'

/** Whether an entry stands in the schedule of a member: it is his, or he is to take part and it is shared. */
const isFor = ({ id }: Staff, { ownerId, ifSyncSchedule, participant }: ScheduleEntry) =>
  ownerId === id || (ifSyncSchedule === '1' && participant.split(',').includes(String(id)))

const dayOf = (time: number) => new Date(time).toLocaleDateString('sv')

export const scheduleRoutes: Routes = (api, world) => {
  const span = { beginTime: Number, endTime: Number }
  /** What begins in a span of time, in its order. */
  const entriesIn = (me: Staff, { beginTime = 0, endTime = 0 }: Sent<typeof span>) =>
    world.schedule
      .filter(
        entry =>
          entry.delFlag !== '1' &&
          isFor(me, entry) &&
          entry.beginTime >= beginTime &&
          entry.beginTime <= endTime,
      )
      .sort((one, other) => one.beginTime - other.beginTime)

  api.post('/schedule/query', async c => ok(c, entriesIn(c.var.me, await body(c, span))))

  api.post('/schedule/app/getDataDays', async c => {
    const entries = entriesIn(c.var.me, await body(c, span))
    const days = entries.map(({ beginTime }) => [dayOf(beginTime), true])
    return ok(c, Object.fromEntries(days))
  })

  api.get('/schedule/haveRead/:id', c => ok(c))
}
