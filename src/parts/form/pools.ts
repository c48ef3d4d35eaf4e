import { ref } from 'vue'
import { usePage } from '@/core/page'
import type { CustomerPool } from '@/records/member'

/** The pools that the user may put a record into. */
export function usePools() {
  const { ask } = usePage()
  const pools = ref<CustomerPool[]>([])

  async function load(failed?: string) {
    const path = 'custpool/list/filteruser'
    const reply = await ask<CustomerPool[] | null>(['POST', path, {}], { loading: '', failed })
    pools.value = reply?.data ?? []
    return pools.value
  }
  return {
    pools,
    /** Nobody is told when the answer is lost: whoever wants to choose asks again. */
    findPools: () => load(''),
    poolsToChoose: async () => (pools.value.length ? pools.value : load()),
  }
}
