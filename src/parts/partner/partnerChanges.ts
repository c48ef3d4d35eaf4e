// What is sent of a customer or a supplier, and what becomes of the windows then.
import { usePage } from '@/core/page'
import { isOutOfReach } from '@/core/request'
import type { Change } from '@/core/send'
import { partners, type PartnerKind } from '@/records/partner'
import type { PartnerForm } from './partnerRows'

/** Asks whether another record of the pool has this name already; answers whether it is free. */
export function useNameCheck(kind: PartnerKind) {
  const { ask } = usePage()
  return async ({ fullName, poolId }: PartnerForm, id?: number) => {
    const question = { fullName: fullName.trim(), poolId, id }
    return Boolean(await ask(['POST', `${partners[kind].path}/exist`, question]))
  }
}

/** Creates a partner and ends the steps of its creation. */
export function useCreation(kind: PartnerKind) {
  const { send } = usePage()
  const { path, word } = partners[kind]
  return (record: () => object, check?: Change['check']) =>
    send({
      check,
      request: () => ['POST', path, record()],
      creates: true,
      loading: `${word}创建中……`,
      done: `${word}创建成功！`,
      changes: [kind],
      closes: [`Add${kind}`, 'Upload', 'AddDemand', 'AddContact'],
      leaves: true,
    })
}

/** Saves a changed partner and ends the change. */
export function useModification(kind: PartnerKind) {
  const { send } = usePage()
  const { word } = partners[kind]
  return (
    servicePath: string,
    record: () => object,
    loading: string,
    more: Pick<Change, 'check' | 'creates'>,
  ) =>
    send({
      request: () => ['PUT', servicePath, record()],
      loading,
      done: `${word}修改成功！`,
      changes: [kind],
      closes: [`Edit${kind}`],
      leaves: true,
      ...more,
      // It is gone, or no longer the user's to change.
      isOver: isOutOfReach,
    })
}
