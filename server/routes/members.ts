// The members of staff, their departments, and what the app asks about the signed-in one.
import type { DeptNode, MemberRecord } from '../../src/records/member.ts'
import { foundBy } from '../../src/records/search.ts'
import { reportsTo } from '../business/access.ts'
import { isWithin } from '../business/departments.ts'
import { reviewerFor } from '../business/reports.ts'
import { body, find, ok, okPage, type Routes } from '../http.ts'
import type { Staff } from '../kept.ts'

/** What everybody may know of a member. */
const profileOf = (member: Staff): MemberRecord => ({
  id: member.id,
  name: member.name,
  deptId: member.deptId,
  deptName: member.deptName,
  idPath: member.idPath,
  deptCenterId: member.deptCenterId,
  busiFlag: member.busiFlag,
  secondarySector: member.secondarySector,
  email: member.email,
  mobile: member.mobile,
})

/**
 * Lists and details of members go out through profileOf, so fields such as rights and leaderId
 * stay on the server. Several routes compare members with `=== me`, which works only while
 * c.var.me is the very object held in world.staff, not a copy of it.
 */
export const memberRoutes: Routes = (api, world) => {
  api.get('/member/member/select/now', c => ok(c, profileOf(c.var.me)))
  api.get('/member/member/select/detail/:id', c => {
    const member = find(world.staff, c.req.param('id'), '该人员不存在')
    // The leader's name is looked up on each request through reviewerFor. Where it yields nobody,
    // the app gets an empty text and not a missing field.
    return ok(c, { ...profileOf(member), leaderName: reviewerFor(world, member)?.name ?? '' })
  })
  api.get('/member/member/getRoleAndStation', c => {
    // These two are not part of profileOf, so the app learns them only about the signed-in member.
    const { rights, isAdmin } = c.var.me
    return ok(c, { rights, isAdmin })
  })
  // The department type travels as the message.
  api.get('/order/queryDept', c => ok(c, null, c.var.me.deptType))
  api.post('/custpool/list/filteruser', c =>
    ok(
      c,
      c.var.me.pools.map(id => find(world.pools, id)),
    ),
  )

  // Both tests must hold: the typed text is matched against the name and the department name, and
  // isWanted narrows the rest. A search field left out of the request arrives as undefined and
  // becomes the empty text here.
  function profiles(typed = '', isWanted: (member: Staff) => boolean = () => true) {
    const isFound = foundBy(typed)
    return world.staff
      .filter(member => isFound(member.name, member.deptName) && isWanted(member))
      .map(profileOf)
  }

  api.post('/member/member/select/all', async c => {
    const { me } = c.var
    const query = await body(c, { busiFlag: String, deptId: Number, name: String })
    // Without a department the search runs with -1, the same value that the commercial staff get
    // below when they ask for their own department.
    const { busiFlag, deptId = -1, name } = query
    // The flag travels as text, so it is compared with 'true'; as a mere condition, the text
    // 'false' would count as yes.
    const withCommerce = busiFlag === 'true'
    // The commercial staff work for all who sell: there is nobody else in their own department.
    const among = me.busiFlag && deptId === me.deptId ? -1 : deptId
    // The first line is about place: inside the department asked for, or led directly by the
    // asker, wherever that person sits. The second hides commercial staff unless they were asked
    // for, but keeps the asker, who would otherwise vanish from the list when commercial.
    const isWanted = (member: Staff) =>
      (isWithin(member.idPath, among) || member.leaderId === me.id) &&
      (withCommerce || !member.busiFlag || member === me)
    return ok(c, profiles(name, isWanted))
  })
  api.post('/member/member/select/fuzzyAll', async c => {
    const { key } = await body(c, { key: String })
    // No second condition is passed, so commercial staff are found here without asking for them.
    return ok(c, profiles(key))
  })
  // The commercial staff, who approve.
  api.post('/member/member/select/busiDept/byUser/:page/:size', async c => {
    // This search also looks at the email and the mobile number, which profiles does not, and so
    // it filters world.staff itself.
    const isFound = foundBy((await body(c, { key: String })).key)
    const found = world.staff.filter(
      ({ busiFlag, name, deptName, email, mobile }) =>
        busiFlag && isFound(name, deptName, email, mobile),
    )
    return okPage(c, found.map(profileOf))
  })
  // A function and not a list made once: each request reads world.staff anew and sees the flags as
  // they are then.
  const commerce = () => world.staff.filter(({ busiFlag }) => busiFlag).map(profileOf)
  api.get('/member/member/select/busiDept/byUser', c => ok(c, commerce()))
  api.post('/member/member/select/busiDept/byMemberId/:page/:size', c => okPage(c, commerce()))
  api.get('/member/member/getMemberByRightId/:right', c => {
    // The path gives a text, while includes compares strictly: '7' would not be found among the
    // rights [7, 9], but 7 is.
    const right = Number(c.req.param('right'))
    return ok(
      c,
      profiles('', member => member.rights.includes(right)),
    )
  })
  // Whom a report or a request for leave may name beside its author: leaders and their people name each other across the divisions.
  api.post('/member/member/selectMemberByVisit', async c => {
    const { me } = c.var
    const { secondarySector, name } = await body(c, { secondarySector: String, name: String })
    // The asker's own leader and those who report to the asker may be named even when their
    // secondarySector is another one. The asker is left out further down, whatever the sector.
    const isNear = (member: Staff) => member.id === me.leaderId || reportsTo(member, me)
    return ok(
      c,
      profiles(
        name,
        member => member !== me && (member.secondarySector === secondarySector || isNear(member)),
      ),
    )
  })
  api.post('/member/member/getSuborUser', async c => {
    const { name } = await body(c, { name: String })
    return ok(
      c,
      profiles(name, member => reportsTo(member, c.var.me)),
    )
  })
  // The same search as getSuborUser, with the asker added explicitly and so not dependent on what
  // reportsTo says of a member and himself.
  api.post('/member/member/getSuborUserCloudOneSelf', async c => {
    const { me } = c.var
    const { name } = await body(c, { name: String })
    return ok(
      c,
      profiles(name, member => member === me || reportsTo(member, me)),
    )
  })

  // Drops the children, so that the flat lists below do not carry a whole subtree with each
  // department.
  const bare = ({ id, name, idPath, code }: DeptNode) => ({ id, name, idPath, code })

  /** Here the path of a department ends above it, with a slash: the app adds the id itself. */
  const branchOf = ({ id, name, idPath, code, children }: DeptNode): DeptNode => ({
    id,
    name,
    idPath: idPath.slice(0, idPath.lastIndexOf('/') + 1),
    code,
    children: children?.map(branchOf) ?? null,
  })

  api.get('/member/dept/select/all/json/:id', c => {
    // The first department stands for the whole company and answers for an id that matches none,
    // so the order of world.departments matters here.
    const [company] = world.departments
    const wanted = world.departments.find(({ id }) => id === Number(c.req.param('id')))
    return ok(c, wanted ?? company)
  })
  // The tree of the dashboards.
  api.get('/member/dept/select/all/order/app/json/:id', c => {
    const root = find(world.departments, c.req.param('id'), '该部门不存在')
    // branchOf works down the whole tree and builds new nodes, leaving the stored ones alone. A
    // path '1/5/12' becomes '1/5/', and a path without a slash becomes empty, because lastIndexOf
    // gives -1 and the cut falls at 0. A department without a list of children gets null.
    return ok(c, branchOf(root))
  })
  api.get('/member/dept/select/all/:id', c => {
    // The department itself is judged by its idPath like the others. The id goes to isWithin as
    // text here, whereas the member search passes a number, so isWithin has to cope with both.
    const found = world.departments.filter(({ idPath }) => isWithin(idPath, c.req.param('id')))
    return ok(c, found.map(bare))
  })
  api.post('/member/dept/fuzzyByName', async c => {
    const isFound = foundBy((await body(c, { key: String })).key)
    const found = world.departments.filter(({ name }) => isFound(name))
    return ok(c, found.map(bare))
  })
}
