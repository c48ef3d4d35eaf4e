// The company that a product is sold by: the business line of one of the user's pools.
import type { Ref } from 'vue'
import { received } from '@/core/handOff'
import { isAdmin, me } from '@/core/rights'
import { useFormPickers } from '@/parts/form/formPickers'
import type { FormRow } from '@/parts/form/forms'
import { usePools } from '@/parts/form/pools'
import type { ProductForm } from './productForm'

const lines: Record<string, string | undefined> = { proj: '工程料', jp: '沃岚日' }
/**
 * An empty company stays empty. "proj" gives 工程料, while a code without an entry, such as "pd",
 * gives 汽车料.
 */
export const companyLine = (company: string) => company && (lines[company] ?? '汽车料')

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
    const [first] = await findPools()
    // With openOrderType "1" the pool "pd" is preferred, otherwise "proj"; a user without that
    // pool gets his first one, and without pools nothing is preset.
    const usual = poolOf(received('openOrderType') === '1' ? 'pd' : 'proj') ?? first
    // Checked only after the pools have arrived, so a company that was set in the meantime stays.
    if (isNew && usual && !form.value.companyType) form.value.companyType = usual.code
  }
  // Runs for existing products too, since the row's text takes its name from the pools.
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

  // The sectors are texts, hence String(): a numeric 62 would never match.
  const mayChoose = isAdmin() || !boundSectors.includes(String(me().secondarySector))
  return {
    label: '所属公司',
    field: 'companyType',
    star: true,
    placeholder: '必填',
    kind: 'pick',
    // Where the pools were lost, nobody has a company yet.
    editable: ({ companyType }) => !approved && (mayChoose || !companyType),
    // Until the pools are there, or if the company isn't among them, the business line stands in
    // for the pool's name.
    text: ({ companyType }) => poolOf(companyType)?.poolName ?? companyLine(companyType),
    pick: choose,
  }
}
