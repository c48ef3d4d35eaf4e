// Who takes part in a record, and how it passes to another owner.
import { partners } from '../../src/records/partner.ts'
import type { TeamMemberRecord } from '../../src/records/team.ts'
import { involves, ownedKind, recordOwnedBy, recordSeenBy, roleOf } from '../business/access.ts'
import { informOf, join, partsOf } from '../business/teams.ts'
import { copyVisitReports } from '../business/visits.ts'
import { body, find, ok, refuse, remove, type Api, type Routes } from '../http.ts'
import type { Owned, TeamMate } from '../kept.ts'
import type { World } from '../world.ts'

/** A change to what one member of a team may do. */
function addChange(
  api: Api,
  world: World,
  method: string,
  path: string,
  done: string,
  change: (mate: TeamMate, mates: TeamMate[]) => void,
) {
  api.on(method, path, async c => {
    const { resourceId, league } = await body(c, { resourceId: Number, league: Number })
    // Each path handed to addChange has to contain ":kind", which the "!" relies on.
    const kind = ownedKind(world, c.req.param('kind')!)
    const { me } = c.var
    // Ownership is settled before the team is searched, so someone who doesn't own the record
    // never learns whether a colleague is in it.
    const record = recordOwnedBy(world, me, kind, resourceId)
    const mates = world.matesOf(kind, record.id)
    const mate = mates.find(one => one.league === league)
    if (!mate) refuse('该成员已不在团队中')
    change(mate, mates)
    // The change works on the array itself, so looking for the mate afterwards tells a removal
    // from a change of rights. Only someone who is out gets a message.
    const isOut = !mates.includes(mate)
    if (isOut) informOf(world, me, find(world.staff, league), kind, record, '将您移出了$的团队')
    return ok(c, null, done)
  })
}

export const teamRoutes: Routes = (api, world) => {
  api.get('/member/league/right/:kind/:id', c => {
    const kind = ownedKind(world, c.req.param('kind'))
    const record = find<Owned>(world.owned[kind], c.req.param('id'))
    // A member without any role gets an answer as well: 'NONE'.
    const role = roleOf(world, c.var.me, kind, record)
    // Whoever leads the owner of a customer or supplier adds to it, as its team does.
    const adds = kind in partners && involves(world, c.var.me, kind, record)
    // Only 'NONE' is ever raised, and only for kinds listed in partners: a leader without a role
    // gets 'MEMBER', while any other role is answered as it is.
    return ok(c, role === 'NONE' && adds ? 'MEMBER' : role)
  })

  api.get('/member/league/list/:kind/:id', c => {
    const kind = ownedKind(world, c.req.param('kind'))
    const record = recordSeenBy(world, c.var.me, kind, c.req.param('id'))
    // The owner isn't taken from the team but put in front of it as a mate with full rights; level
    // 2 is what toEditor gives.
    const owner: TeamMate = { league: record.ownerId, level: 2, hasDynamicNoteRight: true }
    const team = [owner, ...world.matesOf(kind, record.id)]
    return ok(
      c,
      team.map((mate): TeamMemberRecord => {
        const { name, deptName } = find(world.staff, mate.league)
        return { ...mate, display: name, deptName }
      }),
    )
  })

  // Two routes share this path: PUT lets a mate see the activities, PATCH takes that away again.
  const activityRight = '/member/league/right/:kind/DynamicNote'
  addChange(api, world, 'PUT', '/member/league/toEditor/:kind', '分配修改权限成功', mate => {
    mate.level = 2
  })
  addChange(api, world, 'PUT', '/member/league/toMember/:kind', '移除修改权限成功', mate => {
    mate.level = 1
  })
  addChange(api, world, 'PUT', activityRight, '分配动态可见成功', mate => {
    mate.hasDynamicNoteRight = true
  })
  addChange(api, world, 'PATCH', activityRight, '移除动态可见成功', mate => {
    mate.hasDynamicNoteRight = false
  })
  addChange(api, world, 'DELETE', '/member/league/del/:kind', '移除成功', (mate, mates) => {
    // The mate has to leave this very array, since addChange checks it to decide whether to tell
    // them.
    remove(mates, mate)
  })

  api.post('/member/league/batchAdd/:kind', async c => {
    const { me } = c.var
    const kind = ownedKind(world, c.req.param('kind'))
    const joining = await body(c, [{ resourceId: Number, league: Number, withOther: [String] }])
    for (const { resourceId, league, withOther = [] } of joining) {
      const record = recordOwnedBy(world, me, kind, resourceId)
      const colleague = find(world.staff, league, '该同事不存在')
      // Someone who was already in the team isn't told again, but the parts named in withOther are
      // still handled for them.
      const isNew = join(world, kind, record, colleague.id)
      if (isNew) informOf(world, me, colleague, kind, record, '将您加入了$的团队')
      if (withOther.includes('CustomVisit')) copyVisitReports(world, me, record.id, colleague.id)
      for (const part of withOther.flatMap(word => partsOf(world, word, record.id))) {
        // Parts of the record may belong to somebody else. The colleague joins just those in which
        // the sender's role is 'ADMIN'; the others are passed over without a refusal.
        const isOwn = roleOf(world, c.var.me, part.kind, part.row) === 'ADMIN'
        if (isOwn) join(world, part.kind, part.row, colleague.id)
      }
    }
    return ok(c)
  })
}
