import { createSteps } from '@/parts/form/steps'
import type { DemandTexts } from '@/parts/partner/DemandFields.vue'
import type { UploadedFile } from '@/records/attach'
import type { NewCustomer } from '@/records/newCustomer'

/** What the steps of a creation share: the customer's own data, its pictures, and what it needs. */
export const newCustomer = createSteps(() => ({
  customer: {} as NewCustomer,
  pictures: [] as UploadedFile[],
  demands: [] as DemandTexts[],
}))
