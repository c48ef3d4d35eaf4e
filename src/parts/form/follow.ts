// What becomes of a form when others have changed its record since it was read.
import { shallowReactive } from 'vue'

export type Fields = Record<string, unknown>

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
  /** What the form chooses or the server reckons by itself in a row: that alone is no change of the user's. */
  chosen?: string[]
  /** What tells whether a row is stored as it was sent: its id, unless given. */
  written?(row: object): unknown
  /** A unit, and what is counted in it: the figures of one unit say nothing in another. */
  measured?: string[]
  /** What can't be changed any more. */
  settled?: string[]
}

/** "contested": others have changed what the user has changed. "settled": the user's change has been taken back. */
export type Clash = 'contested' | 'settled'

/**
 * What others have written where the user has written, too, by what holds it: the form, a part of it or a row. Nothing of
 * a row that they have removed.
 */
const contested = shallowReactive(new WeakMap<object, Fields>())
export const contestedIn = (fields: object) => contested.get(fields)

export const isObject = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null
/** What is missing reads like the empty text, and a number like what is typed for it: 12.50 is 12.5. */
function readsSame(one: unknown, other: unknown) {
  const [text, otherText] = [one, other].map(value => String(value ?? '').trim())
  const isFigure = [one, other].some(value => typeof value === 'number') && !!text && !!otherText
  return text === otherText || (isFigure && Number(text) === Number(otherText))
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
  const { newBy, chosen = [] } = shape
  const clashes: Clash[] = []
  function contest(row: Fields, theirs: Fields) {
    contested.set(row, theirs)
    clashes.push('contested')
  }
  /** What somebody has made of a row, if anything. */
  function changesOf(before: Fields, row: Fields) {
    const fields = Object.keys({ ...before, ...row }).filter(field => !chosen.includes(field))
    const changed = fields.filter(field => !isSame(before[field], row[field]))
    return changed.length
      ? Object.fromEntries(changed.map(field => [field, row[field]]))
      : undefined
  }
  const sameIn = (rows: Fields[], { id }: Fields) => rows.find(row => id && row.id === id)
  /** The row is there already: others have added the same, or the user has removed it and added it anew. */
  function takeNew(row: Fields) {
    const mine = newBy && own.find(one => !one.id && isSame(one[newBy], row[newBy]))
    if (!mine) return
    Object.assign(mine, { ...row, ...mine, id: row.id })
    if (!sameIn(former, row)) clashes.push(...follow(mine, {}, row, shape))
  }
  present.filter(row => !sameIn(own, row)).forEach(takeNew)

  const stored = present.filter(row => {
    const mine = sameIn(own, row)
    const before = sameIn(former, row)
    if (mine && before) clashes.push(...follow(mine, before, row, shape))
    if (mine || !before) return true
    // The user has removed it. Whoever has changed it meanwhile still needs it.
    const changes = changesOf(before, row)
    if (changes) contest(row, changes)
    return changes
  })
  const others = own.filter(row => {
    if (sameIn(present, row)) return false
    const before = sameIn(former, row)
    if (!before) {
      contested.delete(row)
      return true
    }
    // Others have removed what the user has changed.
    const isChanged = changesOf(before, row)
    if (isChanged) contest(row, {})
    return isChanged
  })
  return { rows: [...stored.map(row => sameIn(own, row) ?? row), ...others], clashes }
}
