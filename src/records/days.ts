// Days that travel as the time stamps of their first or last second, which isn't the same one in each time zone.
const hour = 3_600_000

/** yyyy-MM-dd of the day that begins then, wherever that is between Hawaii and New Zealand. */
export function dayBegunAt(midnight: number) {
  const date = new Date(midnight + 13 * hour)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(0, 10)
}

/** The same of the day that has its last second then. */
export const dayEndedAt = (lastSecond: number) => dayBegunAt(lastSecond + 1000 - 24 * hour)
