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

function end(status: number | string, message: string, data: unknown = null): never {
  throw new HTTPException(200, { res: Response.json({ status, message, data }) })
}

/** Ends the request with a refusal, wherever it stands. */
export function refuse(message: string, status: number | string = 1): never {
  end(status, message)
}

/** Ends the request because of a field that the form has to correct. */
export function refuseForm(message: string): never {
  end(400, '提交的数据有误', [{ message }])
}

const longestText = 5000

function checkText(_name: string, value: unknown) {
  if (typeof value === 'string' && value.length > longestText) {
    refuseForm(`内容不能超过${longestText}字`)
  }
  return value
}

/** The fields that were sent; any may be missing. */
export async function body<Fields = Record<string, unknown>>(c: Context): Promise<Partial<Fields>> {
  const text = await c.req.text()
  return text ? JSON.parse(text, checkText) : {}
}

/** The rows that were sent, where a request is a list. */
export async function bodyRows<Row>(c: Context): Promise<Row[]> {
  return JSON.parse(await c.req.text(), checkText)
}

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
