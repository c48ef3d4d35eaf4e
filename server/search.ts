// What lists are narrowed by.

/** How a body sends a span of time. */
export const timeQuery = { timeType: String, beginDate: String, endDate: String }

/** Whether a name holds the wanted text; an empty one is in every name. */
export const isNamed = (name: string, wanted = '') =>
  name.toLowerCase().includes(wanted.trim().toLowerCase())

/** The start of this week, month, quarter or year. */
function startOf(timeType: string) {
  const now = new Date()
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const daysSinceMonday = (now.getDay() + 6) % 7
  switch (timeType) {
    case '1':
      return new Date(year, month, day - daysSinceMonday)
    case '2':
      return new Date(year, month)
    case '3':
      return new Date(year, month - (month % 3))
    case '4':
      return new Date(year, 0)
  }
}

export interface TimeQuery {
  /** "1" to "4" this week, month, quarter or year, "5" the two dates, of which either may be open. */
  timeType?: string | number
  beginDate?: string
  endDate?: string
}

/** Tells the times that lie in the span of a query. */
export function inSpan({ timeType = '', beginDate, endDate }: TimeQuery) {
  let from = startOf(String(timeType))
  let to: Date | undefined
  if (String(timeType) === '5') {
    if (beginDate) from = new Date(`${beginDate}T00:00`)
    if (endDate) to = new Date(`${endDate}T23:59:59.999`)
  }
  return (time: number) => (!from || time >= from.getTime()) && (!to || time <= to.getTime())
}
