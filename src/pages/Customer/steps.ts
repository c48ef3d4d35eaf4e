import { reactive } from 'vue'
import type { DemandTexts } from '@/parts/DemandFields.vue'
import type { UploadedFile } from '@/records/attach'

/** What the later steps of a creation hold, so that going back to correct an earlier one loses nothing. */
export const steps = reactive({ pictures: [] as UploadedFile[], demands: [] as DemandTexts[] })

export const startSteps = () => {
  Object.assign(steps, { pictures: [], demands: [] })
}
