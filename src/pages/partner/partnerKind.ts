import { usePage } from '@/core/page'
import type { PartnerKind } from '@/records/partner'

/** Some screens serve customers and suppliers alike: their address begins with the kind. */
export const usePartnerKind = () => usePage().address.split('/')[0] as PartnerKind
