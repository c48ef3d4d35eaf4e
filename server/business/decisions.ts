// What whoever decides has seen.
import { refuse } from '../http.ts'

/** A decision names the last change that its maker was shown: the author may have written something else since. */
export function refuseUnseen(shown: number | undefined, lastChange: number) {
  if (shown && shown !== lastChange) refuse('内容已更新，请查看后再审批')
}
