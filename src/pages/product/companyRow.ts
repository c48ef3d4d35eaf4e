// The company that a product is sold by: the business line of one of the user's pools.
import type { Ref } from 'vue'
import { received } from '@/core/handOff'
import { isAdmin, me } from '@/core/rights'
import { useFormPickers } from '@/parts/form/formPickers'
import type { FormRow } from '@/parts/form/forms'
import { usePools } from '@/parts/form/pools'
import type { ProductForm } from './productForm'

const lines: Record<string, string | undefined> = { proj: '工程料', jp: '沃岚日' }
export const companyLine = (company: string) => lines[company] ?? '汽车料'

/** These sectors sell for one company alone. */
const boundSectors = ['62', '67']

export function useCompanyRow(
  form: Ref<ProductForm>,
  isNew: boolean,
  approved: boolean,
): FormRow<ProductForm> {
  const { openChoose } = useFormPickers()
  const { pools, findPools, poolsToChoose } = usePools()
  const poolOf = (company: string) => pools.value.find(({ code }) => code === company)

  async function begin() {
    await findPools()
    const usual = received('openOrderType') === '1' ? 'pd' : 'proj'
    const isChosen = Boolean(form.value.companyType)
    if (isNew && !isChosen && poolOf(usual)) form.value.companyType = usual
  }
  if (!approved) void begin()

  async function choose() {
    const offered = await poolsToChoose()
    const companies = offered.map(({ code, poolName: desc }) => ({ code, desc }))
    openChoose(
      '所属公司',
      '',
      ({ code }) => {
        form.value.companyType = code
      },
      companies,
    )
  }

  const mayChoose = isNew && !boundSectors.includes(String(me().secondarySector))
  return {
    label: '所属公司',
    field: 'companyType',
    star: true,
    kind: 'pick',
    editable: () => !approved && (isAdmin() || mayChoose),
    text({ companyType }) {
      const unknown = isNew ? '' : companyLine(companyType)
      return poolOf(companyType)?.poolName ?? unknown
    },
    pick: choose,
  }
}
