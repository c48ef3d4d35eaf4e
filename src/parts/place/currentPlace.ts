// The place that a form tells of: where the phone is, until the user picks another place or wants none to be shown.
import { onScopeDispose, ref, shallowRef } from 'vue'
import { received, type PickedLocation } from '@/core/handOff'
import { usePage } from '@/core/page'
import { currentPosition, placeAt } from '@/platform/map'

export const noPosition = '定位失败（请查看是否开启定位权限）'

/** The place picker answers by calling the function of this name; `hidden` stands for a place that isn't to be shown. */
export function useCurrentPlace(FunName: string, hidden = '所在位置') {
  const { noticeMsg, offer, openWin, windowName } = usePage()
  const place = shallowRef<PickedLocation>({ lng: '', lat: '', name: '', flag: 0 })
  /** What is to be read as long as there is no place. */
  const hint = ref('正在定位...')
  /** The user has chosen, or has left: a position that arrives now comes too late. */
  let settled = false
  const settle = () => {
    settled = true
  }
  onScopeDispose(settle)

  /** Looks for the place where the phone is. */
  async function locate() {
    const position = await currentPosition(true)
    const found = position && (await placeAt(position))
    if (settled) return
    if (!position) {
      noticeMsg.ShowPromptMsg(noPosition)
      hint.value = '没有获取到您的位置，请手动选取'
      return
    }
    const { longitude: lng, latitude: lat } = position
    place.value = { lng, lat, name: found?.name || '无法获取您的位置', flag: 1 }
  }

  function take() {
    settle()
    place.value = received('LocationObj') as PickedLocation
    hint.value = hidden
  }
  offer({ [FunName]: take })
  const choose = () =>
    openWin('SalesOpportunity/SignIn', { gotoLocation: { pageName: windowName, FunName } })

  return { place, hint, locate, choose }
}
