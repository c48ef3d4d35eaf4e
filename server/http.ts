// How the routes read a request and answer it. Every answer is an envelope of status, message and data.
import type { Context, Hono } from 'hono'
import { HTTPException } from 'hono/http-exception'
import type { Staff } from './kept.ts'
import type { World } from './world.ts'

export interface Env {
  /** The member who asks. */
  Variables: { me: Staff }
}
export type Api = Hono<Env>

/** Adds the routes of one kind of records. */
export type Routes = (api: Api, world: World) => void

export const ok = (c: Context, data: unknown = null, message = '') =>
  c.json({ status: 0, message, data })

/** The reason is read where an answer isn't JSON. */
function end(reason: string, answer: object): never {
  throw new HTTPException(200, { message: reason, res: Response.json(answer) })
}

/** The status of what has been removed, taken from the member or submitted: there is nothing left for them to change. */
export const outOfReach = 9999

/** Ends the request with a refusal, wherever it stands. */
export function refuse(message: string, status: number | string = 1): never {
  end(message, { status, message, data: null })
}

/** Ends the request because of a field that the form has to correct. */
export function refuseForm(message: string): never {
  end(message, { status: 400, message: '提交的数据有误', data: [{ message }] })
}

/**
 * What a route reads of a body: a text as String, a figure as Number, or what another function makes of either; a list as
 * [what its rows are], and an object as its fields.
 */
export type Shape = ((sent: never) => unknown) | Shape[] | { [field: string]: Shape }

/** What has been read. Any field may be missing. */
export type Sent<Wanted> = Wanted extends (sent: never) => infer Value
  ? Value
  : Wanted extends (infer Row)[]
    ? Sent<Row>[]
    : { [Field in keyof Wanted]?: Sent<Wanted[Field]> }

const longestText = 5000

function parse(json: string): unknown {
  try {
    return JSON.parse(json)
  } catch {
    refuseForm('提交的数据无法识别')
  }
}

/** Brings what was sent into the types that are wanted; null is what is empty of each. All else is left out. */
function readNamed(name: string, sent: unknown, wanted: Shape): unknown {
  const refuseIt = () => refuseForm(`${name}格式不正确`)

  if (typeof wanted === 'function') {
    const text = sent ?? ''
    if (typeof text === 'object') refuseIt()
    if (String(text).length > longestText) refuseForm(`内容不能超过${longestText}字`)
    const value = wanted(text as never)
    if (typeof value === 'number' && !Number.isFinite(value)) refuseIt()
    return value
  }
  if (Array.isArray(wanted)) {
    const rows = sent ?? []
    if (!Array.isArray(rows) || rows.includes(null)) return refuseIt()
    return rows.map(row => readNamed(name, row, wanted[0]))
  }
  const fields = sent ?? {}
  if (typeof fields !== 'object' || Array.isArray(fields)) return refuseIt()
  return Object.fromEntries(
    Object.entries(fields)
      .filter(([field]) => Object.hasOwn(wanted, field))
      .map(([field, value]) => [field, readNamed(`“${field}”`, value, wanted[field])]),
  )
}

export const read = <Wanted extends Shape>(sent: unknown, wanted: Wanted) =>
  readNamed('提交的数据', sent, wanted) as Sent<Wanted>

/** What was sent, as the route wants it. */
export const body = async <Wanted extends Shape>(c: Context, wanted: Wanted) =>
  read(parse((await c.req.text()) || 'null'), wanted)

/** What lists ask for in their body. */
export const pageQuery = { pageNum: Number, pageSize: Number }

/** One page of the rows; a size of 0 asks for all of them. */
export function pageOf<Row>(rows: Row[], page: number | string, size: number | string) {
  if (!Number(size)) return rows
  const start = (Number(page) - 1) * Number(size)
  return rows.slice(start, start + Number(size))
}

/** Answers the page that the path asks for as :page and :size. */
export const okPage = (c: Context, rows: unknown[]) =>
  ok(c, pageOf(rows, c.req.param('page')!, c.req.param('size')!))

/** The record with this id. Without one the request ends. */
export function find<Row extends { id: number }>(
  rows: Row[],
  id: unknown,
  missing = '该数据不存在',
  status?: number | string,
): Row {
  return rows.find(row => row.id === Number(id)) ?? refuse(missing, status)
}

export function remove<Row>(rows: Row[], row: Row) {
  rows.splice(rows.indexOf(row), 1)
}
