// The points of a curve: the days of a span, or the months of a longer one.
import { dayText } from '../time.ts'
import { spanOf, type TimeQuery } from './spans.ts'

const day = 86_400_000

/** The rows of each point, from the first up to today. Where nothing has happened, a point stands all the same. */
export function along<Row extends { createTime: number }>(query: TimeQuery, rows: Row[]) {
  const now = Date.now()
  const oldest = rows.reduce((time, { createTime }) => Math.min(time, createTime), now)
  const [from = new Date(oldest), end = new Date(now)] = spanOf(query)
  const isDaily = Math.round((end.getTime() - from.getTime()) / day) <= 31
  /** The first moment of the point that a time lies in, or of one after it. */
  function startOf(time: Date, later = 0) {
    const [year, month] = [time.getFullYear(), time.getMonth()]
    return isDaily ? new Date(year, month, time.getDate() + later) : new Date(year, month + later)
  }

  const points = new Map<number, { name: string; rows: Row[] }>()
  let start = startOf(from)
  while (start < end && start.getTime() <= now) {
    const date = dayText(start.getTime())
    points.set(start.getTime(), { name: isDaily ? date.slice(5) : date.slice(0, 7), rows: [] })
    start = startOf(from, points.size)
  }
  for (const row of rows) {
    points.get(startOf(new Date(row.createTime)).getTime())?.rows.push(row)
  }
  return [...points.values()]
}
