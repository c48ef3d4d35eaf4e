// The detail of a customer or a supplier: the record, its team and its feed.
import { usePage } from '@/core/page'
import { path } from '@/core/request'
import { useRecordDetail, type DetailSource } from '@/parts/detail/recordDetail'
import { partners, type PartnerKind, type PartnerRecord } from '@/records/partner'
import { inApproval } from './partnerActions'

/**
 * Serves every partner kind: the kind picks the request path, the team and, through `inApproval`,
 * the state that counts as waiting. `more` is spread last, so a `feed` given there replaces the
 * empty one as a whole.
 */
export function usePartnerDetail<Row extends PartnerRecord>(
  kind: PartnerKind,
  more: Pick<DetailSource<Row>, 'feed' | 'arrived'> = {},
) {
  const { offer } = usePage()
  const detail = useRecordDetail<Row>({
    kind,
    request: id => ['GET', path`${partners[kind].path}/${id}`],
    team: kind,
    feed: {},
    waits: inApproval,
    ...more,
  })
  const reload = () => detail.reload()
  // `initPageData` and `reload` are two names for one full reload, while `getRecord` loads the
  // feed alone and does nothing when there is none.
  offer({ initPageData: reload, reload, getRecord: () => detail.feed?.load() })
  return detail
}
