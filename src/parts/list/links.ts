// The lists of what is joined to a record: its links tell the ids, a second request the rows.
import { callAjaxService, path, succeeded, type Call } from '@/core/request'
import type { KindName } from '@/records/kinds'
import type { ResourceLinks } from '@/records/team'

/** How the detail of a customer in the pool names itself to the lists and the team that it opens. */
export const poolDetail = 'ClienPoolDetail'
/** Opened from there, they are only read. */
export const fromPool = (pageName?: string) => pageName === poolDetail

/** Asks for the links before every page, so that each page shows what is joined by then. */
export const linkedTo =
  (
    { code, id, pageName }: { code?: string; id?: number | string; pageName?: string },
    kind: KindName,
    rows: (ids: number[], page: number) => Call,
  ) =>
  async (page: number) => {
    const reply = await callAjaxService<ResourceLinks | null>(
      'GET',
      fromPool(pageName)
        ? path`member/res_link/targets/noright/${code}/${id}`
        : path`member/res_link/targets/${code}/${id}`,
    )
    if (!reply || !succeeded(reply)) throw reply
    const ids = reply.data?.[kind]
    return ids && rows(ids, page)
  }
