// Whether a newer package of screens waits, and what the start of the app makes of it.
import { readonly, ref } from 'vue'
import { usePage } from '@/core/page'
import { callAjaxService, succeeded } from '@/core/request'
import { isIOS } from '@/platform/device'
import { startReport } from '@/platform/mobility'
import { canReplacePackage, packageVersion } from '@/platform/package'
import { settings } from '@/platform/settings'
import { getLocVal } from '@/platform/store'

interface NewestPackage {
  version: string
  /** "T" means yes here, anything else no. */
  forceupdate: string
  needConfirm: string
  pkgFileUrl: string
}

/** Part by part, as numbers where both are: 1.0.10 is newer than 1.0.9. */
export function isNewer(version: string, than: string) {
  if (!than) return false
  const [parts, others] = [version.split('.'), than.split('.')]
  for (let i = 0; i < Math.max(parts.length, others.length); i++) {
    const [part, other] = [parts[i] ?? '0', others[i] ?? '0']
    const difference = Number(part) - Number(other)
    if (Number.isNaN(difference) ? part !== other : difference)
      return Number.isNaN(difference) ? part > other : difference > 0
  }
  return false
}

const forced = ref(false)
/** Whether the app can't go on without the newest package, as far as the last answered check knows. */
export const updateIsForced = readonly(forced)

/** A package that was installed and did not come up is no longer forced, or the app could never start again. */
const didNotStart = (version: string) => version === getLocVal('MainAppVersion')

/** Answers nothing once the user has been told what went wrong; `missing` says that the server knows no package. */
export function usePackageCheck(missing: string) {
  const { warningMsg } = usePage()
  return async () => {
    const reply = await callAjaxService<NewestPackage>('POST', 'Pkg/GetNewVersion', {
      appId: settings.appUpdateID,
      platForm: isIOS ? 'iphone' : 'android',
    })
    const problem = !reply
      ? '网络超时，请稍候重试！'
      : !succeeded(reply)
        ? '调用更新接口时发生错误！'
        : reply.data?.version
          ? ''
          : missing
    if (problem || !reply) return void warningMsg.ShowPromptMsg(problem)
    const { version, forceupdate } = reply.data
    const due = isNewer(version, packageVersion())
    forced.value = due && forceupdate === 'T' && !didNotStart(version)
    return { ...reply.data, due }
  }
}

/** Whether the app may go on as it is, is being updated, or stops here because the user has been told why. */
export function useStartCheck() {
  const { ShowConfirmationMsg, openTab } = usePage()
  const checkPackage = usePackageCheck('未找到应用，请联系管理员')

  return async (): Promise<'current' | 'updating' | 'failed'> => {
    const { status, newAppUrl } = await startReport()
    if (status !== 'success') return 'failed'
    if (newAppUrl) return 'updating' // by the component itself
    if (!canReplacePackage()) return 'current'
    const newest = await checkPackage()
    if (!newest) return 'failed'
    if (!newest.due) return 'current'

    if (newest.forceupdate !== 'T' && newest.needConfirm !== 'T') return 'current'
    if (!forced.value) {
      const agreed = await ShowConfirmationMsg('', '发现新版本的APP，现在要更新吗？', {
        cancel: '下次再说',
        ok: '立即更新',
      })
      if (!agreed) return 'current'
    }
    openTab('WidgetUpdate')
    return 'updating'
  }
}
