// The spans of time that lists and figures are narrowed to.

/** How a body sends a span of time. */
export const timeQuery = { timeType: String, beginDate: String, endDate: String }

export interface TimeQuery {
  /** "1" to "4" this week, month, quarter or year, "5" the two dates, of which either may be open. */
  timeType?: string | number
  beginDate?: string
  endDate?: string
}

/** The first moment of a span, and the first one after it. */
export function spanOf({ timeType, beginDate, endDate }: TimeQuery) {
  const now = new Date()
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const monday = day - ((now.getDay() + 6) % 7)
  const quarter = month - (month % 3)
  switch (String(timeType)) {
    case '1':
      return [new Date(year, month, monday), new Date(year, month, monday + 7)]
    case '2':
      return [new Date(year, month), new Date(year, month + 1)]
    case '3':
      return [new Date(year, quarter), new Date(year, quarter + 3)]
    case '4':
      return [new Date(year, 0), new Date(year + 1, 0)]
    case '5':
      return [
        beginDate ? new Date(`${beginDate}T00:00`) : undefined,
        endDate ? new Date(`${endDate}T24:00`) : undefined,
      ]
    default:
      return []
  }
}

/** Tells the times that lie in the span of a query. */
export function inSpan(query: TimeQuery) {
  const [from, end] = spanOf(query)
  return (time: number) => (!from || time >= from.getTime()) && (!end || time < end.getTime())
}
