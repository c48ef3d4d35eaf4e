// The qualification files of customers and suppliers.
import { recordSeenBy, refuseGone } from '../business/access.ts'
import { filesOf, filesToKeep } from '../business/files.ts'
import { ok, refuse, type Api, type Routes } from '../http.ts'
import type { PartnerKind } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Registers the same routes for one kind of partner under its own path, so a change here applies
 * to customers and suppliers alike.
 */
function addRoutes(api: Api, world: World, kind: PartnerKind, path: string) {
  api.get(`${path}/:id`, c => {
    const record = recordSeenBy(world, c.var.me, kind, c.req.param('id'))
    return ok(c, filesOf(world, c, record.credentials))
  })

  api.on(['POST', 'DELETE'], `${path}/:id/:file`, c => {
    const { me } = c.var
    const { id, file } = c.req.param() as { id: string; file: string }
    if (!me.isAdmin) refuse('只有管理员可以修改公司资质')
    const record = recordSeenBy(world, me, kind, id)
    refuseGone(kind, record)
    // The files are kept as one text of ids joined by commas. Splitting an empty text gives one
    // empty entry, which the filter drops.
    const held = (record.credentials ?? '').split(',').filter(Boolean)
    if (c.req.method === 'DELETE') {
      // Removing a file that is not listed changes nothing and still succeeds.
      record.credentials = held.filter(other => other !== file).join(',')
      return ok(c, null, '删除成功')
    }
    const added = filesToKeep(world, me, file, record.credentials)
    if (!added) refuse('该文件不存在')
    // The set drops repeats: adding 7 to 3,7 leaves 3,7. Earlier files keep their order, and a new
    // one goes last.
    record.credentials = [...new Set([...held, added])].join(',')
    return ok(c, null, '添加成功')
  })
}

export const credentialRoutes: Routes = (api, world) => {
  addRoutes(api, world, 'Customer', '/customer/credentials')
  addRoutes(api, world, 'Supplier', '/supplier/credentials')
}
