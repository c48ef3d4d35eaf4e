// Whether a newer package of screens waits.
import { isIOS } from '@/platform/device'
import { packageVersion } from '@/platform/package'
import { settings } from '@/platform/settings'
import { usePage } from './page'
import { fetchReply, succeeded } from './request'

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
    if (Number.isNaN(difference) ? part !== other : difference) return Number.isNaN(difference) ? part > other : difference > 0
  }
  return false
}

/** Answers nothing once the user has been told what went wrong; `missing` says that the server knows no package. */
export function usePackageCheck(missing: string) {
  const { warningMsg } = usePage()
  return async () => {
    const reply = await fetchReply<NewestPackage>('POST', 'Pkg/GetNewVersion', { appId: settings.appUpdateID, platForm: isIOS ? 'iphone' : 'android' })
    const problem = !reply ? '网络超时，请稍候重试！' : !succeeded(reply) ? '调用更新接口时发生错误！' : reply.data?.version ? '' : missing
    if (problem || !reply) return void warningMsg.ShowPromptMsg(problem)
    return { ...reply.data, due: isNewer(reply.data.version, packageVersion()) }
  }
}
