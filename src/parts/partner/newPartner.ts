import { createSteps } from '@/parts/form/steps'
import type { UploadedFile } from '@/records/attach'
import type { NewPartner } from '@/records/newPartner'
import { emptyContact } from './ContactForm.vue'
import type { DemandTexts } from './DemandFields.vue'

/** What the steps of a creation share: the partner's own data, its pictures, and what the last step asks for. */
export const useNewPartner = createSteps(() => ({
  partner: {} as NewPartner,
  pictures: [] as UploadedFile[],
  /** What a customer needs. */
  demands: [] as DemandTexts[],
  /** Whom a supplier is reached through. */
  contact: { ...emptyContact },
}))

export type NewPartnerSteps = ReturnType<ReturnType<typeof useNewPartner>['continue']>

/** What is sent of the partner and, of a customer, what it needs. */
export function withDemands({ partner, demands }: NewPartnerSteps) {
  const { deptId } = partner
  const needs = demands.map(demand => ({ ...demand, deptId }))
  return needs.length ? { ...partner, demands: needs } : partner
}
