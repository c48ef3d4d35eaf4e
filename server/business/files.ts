// The files of records, and where they are fetched from.
import type { Context } from 'hono'
import type { AttachRecord } from '../../src/records/attach.ts'
import type { Staff, StoredFile } from '../kept.ts'
import type { World } from '../world.ts'

/** Where files are fetched from, as the phone reaches this server. */
export const fileHost = (c: Context) => `${new URL(c.req.url).origin}/web`

/** Records keep the ids of their files joined with ",". */
const idsIn = (text = '') => text.split(',').filter(Boolean).map(Number)

export const endingOf = (path: string) => /\.\w+$/.exec(path)?.[0] ?? ''

/** The files of a record, as it lists them. */
export function filesOf(world: World, c: Context, ids?: string) {
  const asRecord = ({ id, name, path }: StoredFile): AttachRecord => ({
    id,
    orgName: name,
    attach: fileHost(c) + path,
    attachExt: endingOf(path),
  })
  return idsIn(ids).flatMap(id => world.files.filter(file => file.id === id).map(asRecord))
}

/** The sent files that a record takes: the sender's own uploads, and those that it holds already. */
export function filesToKeep(world: World, me: Staff, sent?: string, held?: string) {
  const heldIds = idsIn(held)
  const isOwn = (id: number) => world.files.some(file => file.id === id && file.creator === me.id)
  return idsIn(sent)
    .filter(id => heldIds.includes(id) || isOwn(id))
    .join(',')
}
