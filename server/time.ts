/** Half past nine in the morning, some days ago. */
export const daysAgo = (days: number) =>
  new Date(new Date().setHours(9, 30, 0, 0) - days * 86_400_000).getTime()

/** yyyy-MM-dd HH:mm:ss, as Swedes write it. */
export const timeText = (time: number) => new Date(time).toLocaleString('sv-SE')

/** yyyy-MM-dd */
export const dayText = (time: number) => new Date(time).toLocaleDateString('sv-SE')

/** The time stamp of a day, or of what is one already; nothing where none was sent. */
export const timeOf = (sent: string | number) => {
  const day = String(sent).slice(0, 10).replaceAll('/', '-')
  return sent ? Number(sent) || new Date(`${day}T00:00`).getTime() : null
}

export const startOfDay = (time: number) => new Date(time).setHours(0, 0, 0, 0)
/** The last second of a day, as the app has it. */
export const endOfDay = (time: number) => new Date(time).setHours(23, 59, 59, 0)
