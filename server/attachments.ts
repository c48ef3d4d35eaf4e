// Uploaded files. They are kept in memory and served under addresses that nobody can guess.
import { readFileSync } from 'node:fs'
import type { Context } from 'hono'
import type { AttachRecord, UploadedFile } from '../src/records/attach.ts'
import type { Staff } from './people.ts'
import { ok, refuse, Refusal, type Family } from './server.ts'
import { sees, type Owned } from './team.ts'
import type { World } from './world.ts'

/**
 * One file with its content. The path is relative; fileHost is put in front of it when an answer
 * needs the full address.
 */
interface StoredFile {
  id: number
  name: string
  path: string
  type: string
  data: Uint8Array<ArrayBuffer>
  /**
   * Missing for the samples, which therefore only an administrator can delete.
   */
  creator?: number
}

/**
 * The last dot and the word characters after it, in lower case: "a.tar.GZ" gives ".gz". A name
 * without such an end gives an empty text.
 */
const ending = (name: string) => /\.\w+$/.exec(name)?.[0].toLowerCase() ?? ''

export function createAttachments() {
  const files: StoredFile[] = []
  // The path takes only the ending from the given name; the rest is a random UUID, so two files of
  // the same name don't collide.
  function keepFile(name: string, type: string, data: Uint8Array<ArrayBuffer>, creator?: number) {
    const file = {
      id: 90_001 + files.length,
      name,
      path: `/files/${crypto.randomUUID()}${ending(name)}`,
      type,
      data,
      creator,
    }
    files.push(file)
    return file
  }
  // Read while the server is being set up, so a missing picture stops the start and not a later
  // request.
  const sample = (name: string, source: string) =>
    keepFile(
      name,
      'image/jpeg',
      new Uint8Array(readFileSync(`${import.meta.dirname}/samples/${source}.jpg`)),
    )
  return {
    files,
    keepFile,
    samples: { licence: sample('营业执照.jpg', 'licence'), pellets: sample('样板.jpg', 'pellets') },
  }
}

/** Where files are fetched from, as the phone reaches this server. */
export const fileHost = (c: Context) => `${new URL(c.req.url).origin}/web`

/** The files of a record that keeps their ids joined with ",". */
export const filesOf = ({ files }: World, c: Context, ids = ''): AttachRecord[] =>
  ids.split(',').flatMap(id => {
    // An id whose file has been deleted is left out without an error, and the order of the ids is
    // kept. An empty list of ids splits into one empty text, which fits no file.
    const file = files.find(one => String(one.id) === id)
    return file
      ? {
          id: file.id,
          orgName: file.name,
          attach: fileHost(c) + file.path,
          attachExt: ending(file.name),
        }
      : []
  })

/**
 * In bytes: 52,428,800. A file of exactly this size is still accepted.
 */
const largest = 50 * 1024 * 1024

export const attachmentApi: Family = (api, world) => {
  api.post('/Attach/createByApp/:kind/:id', async c => {
    const { file } = await c.req.parseBody()
    // A form field can also hold plain text or be absent; both end here.
    if (!(file instanceof File)) return refuse(c, '没有收到文件')
    if (file.size > largest) return refuse(c, '文件太大')
    // "|" separates names in lists of attachments, so it may not occur within one: "a|b.jpg" is
    // kept as "ab.jpg".
    const { id, path, name } = world.keepFile(
      file.name.replaceAll('|', ''),
      file.type,
      new Uint8Array(await file.arrayBuffer()),
      c.var.me.id,
    )
    // One file in the form of a list, each entry ended by "|", as notes keep their attachments.
    return ok(c, {
      id,
      files: `${path}|`,
      host: fileHost(c),
      orgName: `${name}|`,
    } satisfies UploadedFile)
  })
  api.post('/Attach/Del/:id', c => {
    const at = world.files.findIndex(({ id }) => id === Number(c.req.param('id')))
    if (at < 0) return refuse(c, '该文件不存在')
    if (world.files[at].creator !== c.var.me.id && !c.var.me.isAdmin)
      return refuse(c, '只能删除自己上传的文件')
    // Records that name this file keep its id; filesOf skips it from then on.
    world.files.splice(at, 1)
    return ok(c, null, '删除成功')
  })
  api.get('/files/:name', c => {
    const file = world.files.find(({ path }) => path === c.req.path)
    if (!file) return c.notFound()
    // A file is shown or saved, and never runs as a page of this address.
    return c.body(file.data, 200, {
      'Content-Type': file.type || 'application/octet-stream',
      'X-Content-Type-Options': 'nosniff',
      'Content-Security-Policy': "sandbox; default-src 'none'",
    })
  })

  // Both kinds get the same handlers. The const assertion keeps kind narrow enough to pick from
  // world.owned.
  for (const [path, kind] of [
    ['/customer/credentials', 'Customer'],
    ['/supplier/credentials', 'Supplier'],
  ] as const) {
    // Finds the record for somebody who may see it; one that is hidden from the member is refused
    // like one that doesn't exist.
    const holder = (me: Staff, id: string) => {
      const record: (Owned & { credentials?: string }) | undefined = world.owned[kind]?.find(
        row => row.id === Number(id),
      )
      if (!record || !sees(world, me, kind, record)) throw new Refusal('该数据不存在')
      return record
    }
    api.get(`${path}/:id`, c =>
      ok(c, filesOf(world, c, holder(c.var.me, c.req.param('id')).credentials)),
    )
    api.on(['POST', 'DELETE'], `${path}/:id/:file`, c => {
      if (!c.var.me.isAdmin) return refuse(c, '只有管理员可以修改公司资质')
      const record = holder(c.var.me, c.req.param('id')!)
      const file = c.req.param('file')!
      // Takes the file out in both cases, and POST then appends it. With "90003,90004", adding
      // 90003 gives "90004,90003" without a duplicate, and deleting it gives "90004". The test for
      // an empty id drops what splitting an empty text leaves.
      const others = (record.credentials ?? '').split(',').filter(id => id && id !== file)
      record.credentials = [...others, ...(c.req.method === 'POST' ? [file] : [])].join(',')
      return ok(c, null, c.req.method === 'POST' ? '添加成功' : '删除成功')
    })
  }
}
