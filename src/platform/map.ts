// Where the phone is, and what the map service calls a place.
import { sendHttp } from './http'
import { settings } from './settings'

export interface Place { longitude: number; latitude: number }

/** Asks the phone; the user is asked for the permission the first time. Nothing without it. */
export const currentPosition = (enableHighAccuracy = false) => new Promise<Place | undefined>(answer => {
  if (!navigator.geolocation) return answer(undefined)
  navigator.geolocation.getCurrentPosition(
    ({ coords: { longitude, latitude } }) => answer({ longitude, latitude }),
    () => answer(undefined), { enableHighAccuracy, timeout: 10_000 })
})

/** The building or area that a place lies in, or its address. */
export async function placeName({ longitude, latitude }: Place) {
  const unknown = '无法获取您的位置'
  if (!settings.mapKey) return unknown
  const query = new URLSearchParams({ key: settings.mapKey, location: `${longitude},${latitude}`, radius: '1000' })
  const answer = await sendHttp('GET', `${settings.mapUrl}/address?${query}`, { timeout: 10_000 }).catch(() => undefined)
  const found = answer?.reply as { areas?: { name: string }[]; address?: string } | undefined
  return found?.areas?.[0]?.name || found?.address || unknown
}
