// What the product analyses compare: suppliers and product classes, looked up by their names.
import { ref } from 'vue'
import type { Chip, ChipSource } from '@/parts/filter/filters'
import { usePagedList } from '@/parts/list/pagedList'
import type { ProductCategory } from '@/records/product'
import type { SupplierRow } from '@/records/supplier'
import { chipLabel } from '../chart/labels'

interface LookupSource<Entry> extends Pick<ChipSource<Entry>, 'request' | 'chip'> {
  /** What is asked before an entry is taken away. */
  question: string
  /** What a ticked one is called below the list. */
  nameOf?: (chip: Chip) => string
  /** How many can be ticked, and what is said to whoever wants more. */
  limit?: { most: number; text: string }
}

export const suppliers: LookupSource<SupplierRow> = {
  request: fullName => [
    'POST',
    'supplier/list/all/fullname/1/100',
    { fullName, ptype: 0, enableArray: ['1'] },
  ],
  chip: ({ id, fullName }) => ({ id, text: fullName ?? '' }),
  question: '确定删除该供应商吗？',
  nameOf: ({ text }) => chipLabel(text),
}

export const productClasses: LookupSource<ProductCategory> = {
  request: keyWord => ['POST', 'productcategory/queryCategoryByKeyWords', { keyWord }],
  chip: ({ id, label }) => ({ id, text: label ?? '' }),
  question: '确定删除该商品分类吗？',
}

export function useLookup<Entry>({
  request,
  chip,
  question,
  nameOf = ({ text }) => text,
  limit,
}: LookupSource<Entry>) {
  const text = ref('')
  const { rows, state, search } = usePagedList<Chip, (Entry | null)[] | null>(
    () => request(text.value),
    { rows: ({ data }) => data?.map(entry => entry && chip(entry)) },
  )
  search()
  return { text, rows, state, search, question, nameOf, limit }
}
export type Lookup = ReturnType<typeof useLookup>
