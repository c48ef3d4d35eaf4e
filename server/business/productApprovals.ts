// How a product is laid before its reviewer.
import { refuse } from '../http.ts'
import type { Product, Staff } from '../kept.ts'
import type { World } from '../world.ts'
import { hasRight } from './access.ts'
import { inform } from './inbox.ts'

/** Somebody else who may decide about a product. An administrator may submit that of a colleague. */
export function reviewerOf(world: World, me: Staff, auditor: unknown, ownerId = me.id) {
  const reviewer = world.staff.find(({ id }) => id === Number(auditor))
  if (!reviewer || reviewer === me || !hasRight(reviewer, 'reviewProduct')) refuse('请选择审批人')
  if (reviewer.id === ownerId) refuse('产品不能由其所有人审批')
  return reviewer
}

export function submit(world: World, me: Staff, product: Product, reviewer: Staff) {
  product.audited = '0'
  product.auditor = reviewer.id
  inform(world, me, reviewer.id, 'pending', {
    category: '103',
    kind: 'Product',
    id: product.id,
    eventDesc: `提交了产品“${product.mark}”，请您审批`,
  })
}
