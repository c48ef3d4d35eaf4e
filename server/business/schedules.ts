// Who is invited to an appointment.
import type { ScheduleEntry, Staff } from '../kept.ts'

export const idsOf = (participant = '') => [
  ...new Set(participant.split(',').filter(Boolean).map(Number)),
]

export const isInvited = ({ id }: Staff, { participant }: ScheduleEntry) =>
  idsOf(participant).includes(id)
