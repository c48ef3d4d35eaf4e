// Where the phone is.

export interface Place {
  longitude: number
  latitude: number
}

/** Asks the phone; the user is asked for the permission the first time. Nothing without it. */
export const currentPosition = (enableHighAccuracy = false) =>
  new Promise<Place | undefined>(answer => {
    if (!navigator.geolocation) return answer(undefined)
    navigator.geolocation.getCurrentPosition(
      ({ coords: { longitude, latitude } }) => answer({ longitude, latitude }),
      () => answer(undefined),
      { enableHighAccuracy, timeout: 10_000 },
    )
  })
