// What members are told of each other's work.
import { kinds, type KindName } from '../../src/records/kinds.ts'
import type { OwnedKind, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/** The category of the notices about a record that has an owner. */
export const noticeCategory: Record<OwnedKind, string> = {
  Customer: '201',
  Contact: '201',
  Requirement: '201',
  Chance: '202',
  CarOrder: '203',
  Orders: '203',
  PreOrder: '203',
  Supplier: '204',
}

interface News {
  category: string
  eventDesc: string
  kind: KindName
  id: number
  waits?: boolean
}

/** Puts something before a member: to decide about, or to know. */
export function inform(
  world: World,
  from: Staff,
  to: number,
  list: 'pending' | 'notices',
  { category, eventDesc, kind, id, waits }: News,
) {
  world.inboxes.get(to)?.[list].unshift({
    id: world.newId(),
    category,
    eventDesc,
    creatorName: from.name,
    time: Date.now(),
    status: false,
    waits,
    resourceCode: kinds[kind].code,
    resourceId: id,
  })
}

/** A record has been decided about, or withdrawn: it waits for nobody any more. */
export function settle(world: World, kind: KindName, id: number) {
  for (const { pending, notices } of world.inboxes.values()) {
    for (const message of [...pending, ...notices.filter(({ waits }) => waits)]) {
      const isAboutIt = message.resourceCode === kinds[kind].code && message.resourceId === id
      if (isAboutIt) Object.assign(message, { status: true, waits: false })
    }
  }
}

/** A member has looked at a record: the notices that led there are read. */
export function markSeen(world: World, { id: memberId }: Staff, kind: KindName, id: number) {
  for (const notice of world.inboxes.get(memberId)?.notices ?? []) {
    const isAboutIt = notice.resourceCode === kinds[kind].code && notice.resourceId === id
    if (isAboutIt) notice.status = true
  }
}
