// Where the phone is, and what lies there. The map service is asked by the interface of the geocoder Photon.
import { sendHttp } from './http'
import { settings } from './settings'

export interface Position {
  longitude: number
  latitude: number
}

/** Asks the phone; the user is asked for the permission the first time. Nothing without it, or without an answer. */
export const currentPosition = (enableHighAccuracy = false) =>
  new Promise<Position | undefined>(answer => {
    if (!navigator.geolocation) return answer(undefined)
    const timeout = 10_000
    navigator.geolocation.getCurrentPosition(
      ({ coords: { longitude, latitude } }) => answer({ longitude, latitude }),
      () => answer(undefined),
      { enableHighAccuracy, timeout },
    )
    // The phone's own time begins once the permission has been given.
    setTimeout(() => answer(undefined), 2 * timeout)
  })

export interface Place extends Position {
  name: string
  address: string
}

interface Feature {
  geometry: { coordinates: [longitude: number, latitude: number] }
  properties: Partial<
    Record<'name' | 'street' | 'housenumber' | 'district' | 'city' | 'state' | 'country', string>
  >
}

function asPlace({ geometry, properties }: Feature): Place {
  const { name, street, housenumber, district, city, state, country } = properties
  const [longitude, latitude] = geometry.coordinates
  const parts = [state, city, district, street, housenumber].filter(Boolean)
  const address = [...new Set(parts)].join(' ') || country || '' // a city may be its own state
  return { longitude, latitude, name: name || address, address }
}

/** Answers nothing when the service doesn't. Its address is never shown or logged: it may carry a key. */
async function find(path: string, query: Record<string, string | number>) {
  const fields = new URLSearchParams()
  for (const [name, value] of Object.entries(query)) fields.set(name, String(value))
  if (settings.mapKey) fields.set('key', settings.mapKey)
  try {
    const address = `${settings.mapUrl}/${path}?${fields}`
    const { reply } = await sendHttp('GET', address, { timeout: 10_000 })
    return (reply as { features: Feature[] }).features.map(asPlace)
  } catch {
    return undefined
  }
}

/** The places around a point, the nearest first. */
export const placesNear = ({ longitude, latitude }: Position, kilometres = 0.2, limit = 20) =>
  find('reverse', { lon: longitude, lat: latitude, radius: kilometres, limit })

/** The place that a point belongs to. */
export const placeAt = async (point: Position) => (await placesNear(point, 1, 1))?.[0]

const farthest = 20 // kilometres
const most = 50 // the service gives no more at once

/** The places that a text names, or their address; those near a point come first. */
export async function searchPlaces(text: string, around?: Position) {
  const wanted = text.trim()
  if (!wanted) return around ? placesNear(around, farthest, most) : []
  const near = around && { lon: around.longitude, lat: around.latitude }
  return find('api', { q: wanted, limit: most, ...near })
}
