// Everything the business server knows. Each record kind fills in its own part.
import { createCatalog } from './catalog.ts'
import { createInboxes } from './messages.ts'
import { createPeople } from './people.ts'
import { createPush } from './push.ts'
import { createSchedule } from './schedule.ts'
import { createTeams } from './team.ts'

export function createWorld() {
  const people = createPeople()
  const catalog = createCatalog(people.staff, people.pools)
  const teams = createTeams({ Supplier: catalog.suppliers })
  return { ...people, ...catalog, ...teams, ...createPush(), ...createInboxes(), ...createSchedule(people.staff) }
}

export type World = ReturnType<typeof createWorld>
