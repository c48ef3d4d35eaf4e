import { formatTimeStamp } from '@/core/format'

/** Turning only the month of a date may have led to last year: whoever sends a time that is over is asked once. */
export const questionIfOver = (end: string) =>
  formatTimeStamp(end) < Date.now() ? '结束时间已过，是否继续？' : undefined
