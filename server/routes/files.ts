// Uploaded files. They are kept in memory and served under addresses that nobody can guess.
import type { AttachRecord, UploadedFile } from '../../src/records/attach.ts'
import { kindOf } from '../../src/records/kinds.ts'
import { foundBy } from '../../src/records/search.ts'
import { ownedKind, recordSharedBy, refuseGone, roleOf } from '../business/access.ts'
import { endingOf, fileHost } from '../business/files.ts'
import { body, find, ok, pageOf, refuse, remove, type Routes } from '../http.ts'
import type { Owned, OwnedKind, Staff, StoredFile } from '../kept.ts'

export const fileRoutes: Routes = (api, world) => {
  const kindFor = (letter: unknown) => ownedKind(world, kindOf(letter) ?? '')

  /** Whether a member may add documents to a record and take them away. */
  function mayChange(me: Staff, kind: OwnedKind, id: unknown) {
    const role = roleOf(world, me, kind, find<Owned>(world.owned[kind], id))
    return role === 'ADMIN' || role === 'EDITOR'
  }

  /** The record that a file is uploaded for; one without an id is tied to its record later. */
  function recordOf(me: Staff, letter: string, id: string) {
    if (!Number(id)) return {}
    const kind = kindFor(letter)
    refuseGone(kind, find<Owned>(world.owned[kind], id))
    if (!mayChange(me, kind, id)) refuse('您不能修改该数据的文件')
    return { kind, of: Number(id) }
  }

  api.post('/Attach/createByApp/:kind/:id', async c => {
    const { me } = c.var
    const record = recordOf(me, c.req.param('kind'), c.req.param('id'))
    const { file } = await c.req.parseBody()
    if (!(file instanceof File)) refuse('没有收到文件')
    const fileName = file.name.replaceAll('|', '').slice(-200) // with its ending
    const data = new Uint8Array(await file.arrayBuffer())
    const origin = { creator: me.id, ...record }
    const { id, path, name } = world.keepFile(fileName, file.type, data, origin)
    const stored: UploadedFile = {
      id,
      files: `${path}|`,
      host: fileHost(c),
      orgName: `${name}|`,
    }
    return ok(c, stored)
  })

  /** The documents of a record, the newest first. */
  api.post('/Attach/GetList/:size/:page', async c => {
    const { resourceType, resourceId, orgName } = await body(c, {
      resourceType: String,
      resourceId: Number,
      orgName: String,
    })
    const kind = kindFor(resourceType)
    const { id: of } = recordSharedBy(world, c.var.me, kind, resourceId)
    const isFound = foundBy(orgName)
    const isListed = (file: StoredFile) =>
      file.kind === kind && file.of === of && isFound(file.name)
    const files = world.files.filter(isListed).reverse()
    const asRow = ({ id, name, path }: StoredFile): AttachRecord => ({
      id,
      orgName: name,
      host: fileHost(c),
      attach: path,
      attachExt: endingOf(path).slice(1),
    })
    return ok(c, pageOf(files, c.req.param('page'), c.req.param('size')).map(asRow))
  })

  api.post('/Attach/Del/:id', c => {
    const { me } = c.var
    const file = find(world.files, c.req.param('id'), '该文件不存在')
    const { creator, kind, of } = file
    const mayDelete = me.isAdmin || creator === me.id || (kind && mayChange(me, kind, of))
    if (!mayDelete) refuse('只能删除自己上传的文件')
    remove(world.files, file)
    return ok(c, null, '删除成功')
  })

  api.get('/files/:name', c => {
    const file = world.files.find(({ path }) => path === c.req.path)
    if (!file) return c.text('该文件不存在', 404)
    // No page of this address can load it as a script, either.
    const isScript = !file.type || /script/i.test(file.type)
    // A file is shown or saved, and never runs as a page of this address.
    return c.body(file.data, 200, {
      'Content-Type': isScript ? 'application/octet-stream' : file.type,
      'X-Content-Type-Options': 'nosniff',
      'Content-Security-Policy': "sandbox; default-src 'none'; frame-ancestors 'none'",
      // Its preview has no rights to this address and asks as a stranger.
      'Access-Control-Allow-Origin': '*',
    })
  })
}
