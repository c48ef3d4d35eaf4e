import type { WindowCall } from '@/core/refresh'

const origins = ['CustomerDetail', 'SupplierDetail', 'SalesOpportunityDetail'] as const
/** What an order is started from tells of it in its feed. */
export const originFeeds = origins.map((name): WindowCall => [name, 'getRecord()'])
