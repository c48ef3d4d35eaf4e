// Everything the business server knows. Each record kind fills in its own part.
import { createPeople } from './people.ts'

export function createWorld() {
  const people = createPeople()
  return { ...people }
}

export type World = ReturnType<typeof createWorld>
