// Everything the business server knows. Each record kind fills in its own part.
import { createPeople } from './people.ts'
import { createSchedule } from './schedule.ts'
import { createTeams } from './team.ts'

export function createWorld() {
  const people = createPeople()
  return { ...people, ...createSchedule(people.staff), ...createTeams() }
}

export type World = ReturnType<typeof createWorld>
