// Uploaded files. They are kept in memory and served under addresses that nobody can guess.
import type { Context } from 'hono'
import type { AttachRecord, UploadedFile } from '../../src/records/attach.ts'
import { find, ok, refuse, remove, type Routes } from '../http.ts'
import type { Staff, StoredFile } from '../kept.ts'
import type { World } from '../world.ts'

/** Where files are fetched from, as the phone reaches this server. */
export const fileHost = (c: Context) => `${new URL(c.req.url).origin}/web`

/** Records keep the ids of their files joined with ",". */
const idsIn = (text = '') => text.split(',').filter(Boolean).map(Number)

/** The files of a record, as it lists them. */
export function filesOf(world: World, c: Context, ids?: string) {
  const asRecord = ({ id, name, path }: StoredFile): AttachRecord => ({
    id,
    orgName: name,
    attach: fileHost(c) + path,
    attachExt: /\.\w+$/.exec(path)?.[0] ?? '',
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

export const fileRoutes: Routes = (api, world) => {
  api.post('/Attach/createByApp/:kind/:id', async c => {
    const { file } = await c.req.parseBody()
    if (!(file instanceof File)) refuse('没有收到文件')
    const fileName = file.name.replaceAll('|', '').slice(-200) // with its ending
    const data = new Uint8Array(await file.arrayBuffer())
    const { id, path, name } = world.keepFile(fileName, file.type, data, c.var.me.id)
    const stored: UploadedFile = {
      id,
      files: `${path}|`,
      host: fileHost(c),
      orgName: `${name}|`,
    }
    return ok(c, stored)
  })

  api.post('/Attach/Del/:id', c => {
    const { me } = c.var
    const file = find(world.files, c.req.param('id'), '该文件不存在')
    if (file.creator !== me.id && !me.isAdmin) refuse('只能删除自己上传的文件')
    remove(world.files, file)
    return ok(c, null, '删除成功')
  })

  api.get('/files/:name', c => {
    const file = world.files.find(({ path }) => path === c.req.path)
    if (!file) return c.notFound()
    // A file is shown or saved, and never runs as a page of this address.
    return c.body(file.data, 200, {
      'Content-Type': file.type || 'application/octet-stream',
      'X-Content-Type-Options': 'nosniff',
      'Content-Security-Policy': "sandbox; default-src 'none'; frame-ancestors 'none'",
    })
  })
}
