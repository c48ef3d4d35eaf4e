// The store that outlives the app: texts by key, shared by all windows.
import { readonly, ref, type Ref } from 'vue'

/** What the phone had no room for is kept until the app ends, so that screens can still hand over to each other. */
const unsaved = new Map<string, string>()

const followed = new Map<string, Ref<string>>()
function changed(key: string, value: string) {
  const shown = followed.get(key)
  if (shown) shown.value = value
}

export const getLocVal = (key: string) => unsaved.get(key) ?? localStorage.getItem(key) ?? ''

export function setLocVal(key: string, value: string | number | boolean) {
  changed(key, String(value))
  try {
    localStorage.setItem(key, String(value))
    unsaved.delete(key)
  } catch {
    unsaved.set(key, String(value))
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
}
