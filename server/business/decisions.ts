// What whoever decides or saves has seen.
import { refuse } from '../http.ts'

/** A decision names the last change that its maker was shown: the author may have written something else since. */
export function refuseUnseen(shown: number | undefined, lastChange: number) {
  if (shown && shown !== lastChange) refuse('内容已更新，请查看后再审批')
}

/** A form names the last change that it knows: others may have saved while an approver was chosen, or on a slow line. */
export function refuseOutdated(known: number | undefined, lastChange: number) {
  if (known && known !== lastChange) refuse('内容已被他人修改，请在表单中核对后再提交')
}
