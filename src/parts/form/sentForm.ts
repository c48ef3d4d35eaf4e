// What a form has sent. If the answer was lost, the record tells whether it was stored: then nobody else has changed it.
import { isObject, isSame, type Fields, type Shape } from './follow'

/** What the copies were made of. */
const originals = new WeakMap<object, Fields>()

export function copyOf<Value>(value: Value): Value {
  if (!isObject(value)) return value
  const entries = Object.entries(value).map(([field, part]) => [field, copyOf(part)])
  const copy = Array.isArray(value) ? entries.map(([, part]) => part) : Object.fromEntries(entries)
  originals.set(copy, value)
  return copy
}

/** A figure that was still missing may be kept as 0. */
const isKeptAs = (sent: unknown, now: unknown) =>
  isSame(sent, now) || (Number(now) === 0 && isSame(sent, ''))

/** Where the record reads by now as it was sent, the form goes on from there. */
export function recognise(before: object, sent: object, now: object, shape: Shape = {}) {
  const { parts = [], lists = [] } = shape
  const [former, ours, present] = [before, sent, now] as Fields[]
  for (const [field, value] of Object.entries(ours)) {
    if (parts.includes(field)) {
      recognise(former[field] as Fields, value as Fields, present[field] as Fields, shape)
    } else if (lists.includes(field)) {
      const [formerRows, rows, presentRows] = [former, ours, present].map(
        of => (of[field] ?? []) as Fields[],
      )
      former[field] = recogniseRows(formerRows, rows, presentRows, shape)
    } else if (isKeptAs(value, present[field])) former[field] = value
  }
}

/** The rows that were sent have the ids by now that the server has given them, and what it has added to them. */
function recogniseRows(former: Fields[], sent: Fields[], present: Fields[], shape: Shape) {
  const written = shape.written ?? (({ id }: Fields) => id)
  const isStored = (row: Fields, i: number) => isSame(written(row), written(present[i]))
  const areStored = sent.length === present.length && sent.every(isStored)
  if (!areStored) {
    // Others have changed some of them since.
    for (const before of former) {
      const now = present.find(({ id }) => id === before.id)
      const row = sent.find(({ id }) => id === before.id)
      if (row && now) recognise(before, row, now)
    }
    return former
  }
  return sent.map((row, i) => {
    const before = former.find(({ id }) => row.id && id === row.id)
    return recogniseRow(originals.get(row)!, before, row, present[i])
  })
}

/** What the user hasn't touched is as the server has made it; the rest is compared with what was sent. */
function recogniseRow(own: Fields, before: Fields | undefined, sent: Fields, now: Fields) {
  const start = { ...now }
  for (const field of Object.keys({ ...sent, ...now })) {
    const wasTouched = before && !isSame(before[field], sent[field])
    if (!wasTouched && isSame(own[field], sent[field])) own[field] = now[field]
    else if (before && !isKeptAs(sent[field], now[field])) start[field] = before[field]
  }
  own.id = now.id
  return start
}
