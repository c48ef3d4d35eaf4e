import { usePage } from '@/core/page'
import type { Call } from '@/core/request'
import { useFormPickers } from '@/parts/form/formPickers'
import type { MemberRecord } from '@/records/member'

/** Chooses who of the commercial staff looks after an order, from a list that is short enough to be read whole. */
export function useStaffChoice(
  request: () => Call,
  form: () => { businessId?: number | string | null; businessName: string },
) {
  const { ask } = usePage()
  const { openChoose } = useFormPickers()
  return async function pick() {
    const reply = await ask<MemberRecord[] | null>(request())
    if (!reply) return
    const staff = (reply.data ?? []).map(({ id, name }) => ({ code: String(id), desc: name }))
    openChoose(
      '选择商务人员',
      '',
      ({ code, desc }) => Object.assign(form(), { businessId: code, businessName: desc }),
      staff,
    )
  }
}
