// The store that outlives the app: texts by key, shared by all windows.

/** What the phone had no room for is kept until the app ends, so that screens can still hand over to each other. */
const unsaved = new Map<string, string>()

export const getLocVal = (key: string) => unsaved.get(key) ?? localStorage.getItem(key) ?? ''

export function setLocVal(key: string, value: string | number | boolean) {
  try {
    localStorage.setItem(key, String(value))
    unsaved.delete(key)
  } catch {
    unsaved.set(key, String(value))
  }
}

export function clearLocVal(key: string) {
  unsaved.delete(key)
  localStorage.removeItem(key)
}
