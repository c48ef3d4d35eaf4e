import { createSteps } from '@/parts/form/steps'
import type { UploadedFile } from '@/records/attach'
import type { NewProduct } from '@/records/product'

/** What the steps of a creation share: the product's own data, and its pictures. */
export const useNewProduct = createSteps(() => ({
  product: {} as Omit<NewProduct, 'imgUrls'>,
  pictures: [] as UploadedFile[],
}))
