// Times of the sample data, and the spans of time that lists are narrowed by.
export const daysAgo = (days: number) =>
  new Date(new Date().setHours(9, 30, 0, 0) - days * 86_400_000).getTime()

/** The start of this week, month, quarter or year. */
function startOf(timeType: string) {
  const now = new Date()
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  switch (timeType) {
    case '1':
      return new Date(year, month, day - ((now.getDay() + 6) % 7))
    case '2':
      return new Date(year, month)
    case '3':
      return new Date(year, month - (month % 3))
    case '4':
      return new Date(year, 0)
  }
}

export interface TimeQuery {
  timeType?: string | number
  beginDate?: string
  endDate?: string
}

/** Whether a time lies in what a list is narrowed by. "5" goes with two dates, of which either may be open. */
export function inSpan({ timeType = '', beginDate, endDate }: TimeQuery) {
  const own = String(timeType) === '5'
  const from = own ? beginDate && new Date(`${beginDate}T00:00`) : startOf(String(timeType))
  const to = own && endDate && new Date(`${endDate}T23:59:59.999`)
  return (time: number) => (!from || time >= from.getTime()) && (!to || time <= to.getTime())
}
