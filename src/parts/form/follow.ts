// What becomes of a form when others have changed its record since it was read.
import { shallowReactive } from 'vue'

type Fields = Record<string, unknown>

/** How a form is put together. Every other field is one value, also where it holds a list or a chosen record. */
export interface Shape {
  /** The fields that hold further fields. */
  parts?: string[]
  /** The fields that hold rows; an id tells which is which. */
  lists?: string[]
  /** What a new row is known by until it has an id. */
  newBy?: string
  /** What follows from each other: whoever changes one of them has changed them all. */
  together?: string[][]
  /** A unit, and what is counted in it: the figures of one unit say nothing in another. */
  measured?: string[]
  /** What can't be changed any more. */
  settled?: string[]
}

/** "contested": others have changed what the user has changed. "settled": the user's change has been taken back. */
export type Clash = 'contested' | 'settled'

/** What others have written where the user has written, too, by what holds it: the form, a part of it or a row. */
const contested = shallowReactive(new WeakMap<object, Fields>())
export const contestedIn = (fields: object) => contested.get(fields)
/** The rows that others have removed, though the user has changed them. */
const removed = shallowReactive(new WeakSet<object>())
export const isRemoved = (row: object) => removed.has(row)

const isObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null
/** What is missing reads like the empty text, and a number like any text that is typed for it. */
function readsSame(one: unknown, other: unknown) {
  const texts = [one, other].map(value => String(value ?? '').trim())
  if (texts[0] === texts[1]) return true
  const isFigure = [one, other].some(value => typeof value === 'number') && texts.every(Boolean)
  return isFigure && Number(texts[0]) === Number(texts[1])
}
export function isSame(one: unknown, other: unknown): boolean {
  if (!isObject(one) || !isObject(other)) return readsSame(one, other)
  const fields = Object.keys({ ...one, ...other })
  return fields.every(field => isSame(one[field], other[field]))
}

/** What the user hasn't changed becomes what it is now; what they have changed stays. Answers where that goes wrong. */
export function follow(form: object, before: object, now: object, shape: Shape = {}): Clash[] {
  const { together = [], measured = [], settled = [] } = shape
  const isOpen = (field: string) => !settled.includes(field)
  const parts = (shape.parts ?? []).filter(isOpen)
  const lists = (shape.lists ?? []).filter(isOpen)
  const [own, former, present] = [form, before, now] as Fields[]
  const theirs: Fields = {}
  const clashes: Clash[] = []

  const fields = Object.keys({ ...former, ...present })
  const composed = [...parts, ...lists]
  const isInOtherUnit = !isSame(own[measured[0]], present[measured[0]])
  const bound = isInOtherUnit ? [...together, measured] : together
  const groups = bound.map(group => group.filter(isOpen).filter(field => fields.includes(field)))
  const single = fields.filter(field => ![...composed, ...groups.flat()].includes(field))
  for (const group of [...groups, ...single.map(field => [field])]) {
    const differ = (one: Fields, other: Fields) =>
      group.some(field => !isSame(one[field], other[field]))
    const values = Object.fromEntries(group.map(field => [field, present[field]]))
    const isOurs = differ(own, former) && differ(own, present)
    const isSettled = !group.every(isOpen)
    if (!isOurs || isSettled) Object.assign(own, values)
    else if (differ(former, present)) Object.assign(theirs, values)
    if (isOurs && isSettled) clashes.push('settled')
  }
  if (Object.keys(theirs).length) {
    contested.set(form, theirs)
    clashes.push('contested')
  } else contested.delete(form)

  for (const field of fields.filter(field => parts.includes(field))) {
    clashes.push(
      ...follow(own[field] as Fields, former[field] as Fields, present[field] as Fields, shape),
    )
  }
  for (const field of fields.filter(field => lists.includes(field))) {
    const [ownRows, formerRows, presentRows] = [own, former, present].map(
      of => (of[field] ?? []) as Fields[],
    )
    const list = followRows(ownRows, formerRows, presentRows, shape)
    own[field] = list.rows
    clashes.push(...list.clashes)
  }
  return clashes
}

/** The same of rows: what others have added or removed is added or removed here, too. */
function followRows(own: Fields[], former: Fields[], present: Fields[], shape: Shape) {
  const clashes: Clash[] = []
  const sameIn = (rows: Fields[], { id }: Fields) => rows.find(row => id && row.id === id)
  /** The row is there already: others have added the same, or the answer to the last try was lost. */
  function takeNew(row: Fields) {
    const { newBy } = shape
    const mine = newBy && own.find(one => !one.id && isSame(one[newBy], row[newBy]))
    if (!mine) return
    mine.id = row.id
    clashes.push(...follow(mine, {}, row, shape))
  }
  present.filter(row => !sameIn(former, row) && !sameIn(own, row)).forEach(takeNew)

  const stored = present.filter(row => {
    const mine = sameIn(own, row)
    const before = sameIn(former, row)
    if (mine && before) clashes.push(...follow(mine, before, row, shape))
    // The user has removed it. Whoever has changed it meanwhile still needs it.
    else if (!mine && before && !isSame(before, row)) {
      clashes.push('contested')
      const changed = Object.entries(row).filter(([field, value]) => !isSame(value, before[field]))
      contested.set(row, Object.fromEntries(changed))
    }
    return mine || !before || !isSame(before, row)
  })
  const others = own.filter(row => {
    if (sameIn(present, row)) return false
    const before = sameIn(former, row)
    if (!before) {
      removed.delete(row)
      return true
    }
    const isChanged = !isSame(before, row)
    if (isChanged) {
      clashes.push('contested')
      removed.add(row)
    }
    return isChanged
  })
  return { rows: [...stored.map(row => sameIn(own, row) ?? row), ...others], clashes }
}
