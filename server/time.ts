import { dayBegunAt } from '../src/records/days.ts'

/** Half past nine in the morning, some days ago; today it is no later than now. */
export const daysAgo = (days: number) =>
  Math.min(new Date().setHours(9, 30, 0, 0) - days * 86_400_000, Date.now())

/** yyyy-MM-dd HH:mm:ss, as Swedes write it. */
export const timeText = (time: number) => new Date(time).toLocaleString('sv-SE')

/** yyyy-MM-dd */
export const dayText = (time: number) => new Date(time).toLocaleDateString('sv-SE')

/** The time stamp of a day, or of what is one already; nothing where none was sent. */
export const timeOf = (sent: string | number) => {
  const day = String(sent).slice(0, 10).replaceAll('/', '-')
  return sent ? Number(sent) || new Date(`${day}T00:00`).getTime() : null
}

/** A day at 10:00 UTC: phones from Hawaii to New Zealand read the stamp as that day. */
export function dayStamp(sent: string | number) {
  const midnight = timeOf(sent)
  return midnight && Date.parse(`${dayBegunAt(midnight)}T10:00Z`)
}

const hour = 3_600_000
export const day = 24 * hour

/** yyyy-MM-dd of today where it begins first. */
export const latestToday = () => new Date(Date.now() + 14 * hour).toISOString().slice(0, 10)

/** yyyy-MM-dd of today where it begins last. */
export const earliestToday = () => new Date(Date.now() - 12 * hour).toISOString().slice(0, 10)

export const startOfDay = (time: number) => new Date(time).setHours(0, 0, 0, 0)
/** The last second of a day, as the app has it. */
export const endOfDay = (time: number) => new Date(time).setHours(23, 59, 59, 0)
