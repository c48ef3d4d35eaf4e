// The store that outlives the app: texts by key, shared by all windows.
import { readonly, ref, type Ref } from 'vue'
import { keepSecret, readSecret, secretKept } from './vault'

/** The session's key never stands in the plain store. */
const secret = 'userSessionID'

/** What the phone had no room for is kept until the app ends, so that screens can still hand over to each other. */
const unsaved = new Map<string, string>()

const followed = new Map<string, Ref<string>>()
function changed(key: string, value: string) {
  const shown = followed.get(key)
  if (shown) shown.value = value
}

export const getLocVal = (key: string) => unsaved.get(key) ?? localStorage.getItem(key) ?? ''

/** What isn't there reads as the empty text, as an absent key does. */
export function setLocVal(key: string, value: string | number | boolean | null | undefined) {
  const text = String(value ?? '')
  changed(key, text)
  unsaved.set(key, text)
  if (key === secret) return keepSecret(text)
  try {
    localStorage.setItem(key, text)
    unsaved.delete(key)
  } catch {
    localStorage.removeItem(key) // an old value must not come back with the next start
  }
}

/** The value of a key as it changes while the app runs. */
export function followLocVal(key: string) {
  const value = followed.get(key) ?? ref(getLocVal(key))
  followed.set(key, value)
  return readonly(value)
}

export function clearLocVal(key: string) {
  unsaved.delete(key)
  localStorage.removeItem(key)
  changed(key, '')
  if (key === secret) keepSecret('')
}

/** Must have ended before the first window reads the store. */
export async function openStore() {
  await secretKept()
  unsaved.set(secret, (await readSecret()) || getLocVal(secret))
}

/** Empties the store but for the keys that outlive a user. */
export function clearStore(kept: RegExp) {
  for (const key of [...Object.keys(localStorage), ...unsaved.keys()])
    if (!kept.test(key)) clearLocVal(key)
}
