// How sales opportunities are found, and what they add up to.
import type { Context } from 'hono'
import { serviceTypes, type ChanceRow, type StageEntry } from '../../src/records/chance.ts'
import { sumOf } from '../../src/records/money.ts'
import { foundBy } from '../../src/records/search.ts'
import { involves, need } from '../business/access.ts'
import { unfollowed } from '../business/activities.ts'
import { isOpen, purchaseAmount } from '../business/opportunities.ts'
import { stageOf, stagesOf } from '../business/stages.ts'
import { body, find, ok, pageOf, pageQuery, type Routes, type Sent } from '../http.ts'
import type { Opportunity, Staff } from '../kept.ts'
import { daysAgo } from '../time.ts'
import type { World } from '../world.ts'

/**
 * The conditions a list can be asked for. All are optional, and matching joins them with "and".
 */
const chanceQuery = {
  /** The scope that the title of the list offers. */
  type: String,
  ownerIds: [Number],
  servicetypeCodes: [Number],
  serviceStageCodes: [String],
  projectTypes: [String],
  /** Time stamps, or the empty text. */
  startDate: Number,
  endDate: Number,
  custName: String,
}

const fullName = ({ customers }: World, { customerId }: Opportunity) =>
  find(customers, customerId).fullName

/** The same stage of another service type is another one. */
const stageKey = (type: number, stage: number) => `${type}-${stage}`

/** A condition without choices lets everything through. */
function isAmong(choices: unknown[] | undefined, value: unknown) {
  // Both sides are compared as text, so the choices [3, 5] accept 3 as well as '3'.
  return !choices?.length || choices.map(String).includes(String(value))
}

function matching(world: World, query: Sent<typeof chanceQuery>) {
  // An empty text or 0 opens the range on that side: the lower bound becomes 0 and the upper one
  // Infinity. Both bounds are included.
  const from = Number(query.startDate || 0)
  const to = Number(query.endDate || Infinity)
  const isFound = foundBy(query.custName)
  // The bounds and the search are prepared once per request and reused for each opportunity. The
  // name comes last because it has to look up the customer, which is spared when an earlier
  // condition fails.
  return (chance: Opportunity) =>
    isAmong(query.ownerIds, chance.ownerId) &&
    isAmong(query.servicetypeCodes, chance.serviceTypeCode) &&
    isAmong(query.serviceStageCodes, stageKey(chance.serviceTypeCode, chance.stageCode)) &&
    isAmong(query.projectTypes, chance.projectType) &&
    chance.createTime >= from &&
    chance.createTime <= to &&
    isFound(fullName(world, chance))
}

/** Big ones of the last three months that are still open. */
const isKeyDeal = (chance: Opportunity) =>
  isOpen(chance) && purchaseAmount(chance) >= 50_000 && chance.createTime > daysAgo(90)

/**
 * Only narrows the list; what the member may see is decided in answer. An unknown or missing scope
 * therefore sets no condition.
 */
function inScope(world: World, me: Staff, scope = 'whole'): (chance: Opportunity) => boolean {
  const isOwn = ({ ownerId }: Opportunity) => ownerId === me.id
  switch (scope) {
    case 'charge':
      return isOwn
    case 'ParticipateChance':
      // Takes the opportunities whose team includes the member, through the team entries and not
      // the owner.
      return ({ id }) => world.matesOf('Chance', id).some(({ league }) => league === me.id)
    case 'SevenNoFollowedUp': {
      // Prepared once, outside the returned function, and not for each opportunity.
      const isUnfollowed = unfollowed(world, 'Chance')
      return chance => isOwn(chance) && isOpen(chance) && isUnfollowed(chance)
    }
    case 'importBusiness':
      // Not limited to the member's own: the key deals of all visible opportunities are listed.
      return isKeyDeal
    default:
      return () => true
  }
}

export const opportunityListRoutes: Routes = (api, world) => {
  const rowOf = (chance: Opportunity): ChanceRow => ({
    id: chance.id,
    purchaseAmount: purchaseAmount(chance),
    fullName: fullName(world, chance),
    closeFlag: chance.closeFlag,
    chancestageName: stageOf(chance).name,
  })

  /** One page of what a member may see of these, and the worth of them all. */
  function answer(c: Context, matches: (chance: Opportunity) => boolean, page = 1, size = 10) {
    const { me } = c.var
    need(me, 'seeOpportunities')
    // Deleted ones go first, then the conditions, and the access check runs only on what is left.
    const found = world.opportunities.filter(
      chance => chance.delFlag !== '1' && matches(chance) && involves(world, me, 'Chance', chance),
    )
    // Added up before the page is cut. With 23 found and pages of 10, page 3 shows 3 rows, but the
    // total still covers all 23.
    const totalAmount = sumOf(found.map(purchaseAmount))
    const data = pageOf(found, page, size).map(rowOf)
    return c.json({ status: 0, message: '', data, totalAmount })
  }

  api.post('/chance/query', async c => {
    const query = await body(c, { ...chanceQuery, ...pageQuery })
    const isInScope = inScope(world, c.var.me, query.type)
    const matches = matching(world, query)
    return answer(c, one => isInScope(one) && matches(one), query.pageNum, query.pageSize)
  })

  api.post('/chance/queryChanceIdList', async c => {
    const { chanceId, pageNum, pageSize } = await body(c, { chanceId: [Number], ...pageQuery })
    // Ids that are deleted or out of the member's reach are dropped silently by answer. Without a
    // list of ids nothing matches, so the answer is empty and not everything.
    return answer(c, ({ id }) => Boolean(chanceId?.includes(id)), pageNum, pageSize)
  })

  api.post('/chance/getServiceTypeBaseCode', c => {
    const { deptType } = c.var.me
    // A member without a department type is offered the stages of all service types.
    const own = serviceTypes.filter(type => !deptType || type.deptType === deptType)
    // The codes are built with stageKey, just as matching builds them, so the app can send them
    // back as serviceStageCodes: stage 3 of type 2 is '2-3' on both sides.
    const entries = own.flatMap(({ code: type }) =>
      stagesOf(type).map(({ code, name }): StageEntry => ({
        code: stageKey(type, code),
        countName: name,
      })),
    )
    return ok(c, entries)
  })
}
