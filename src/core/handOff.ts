// What one screen leaves in the store for the next, by key. Add a key here before you write it.
import { getLocVal, setLocVal } from '@/platform/store'

export interface HandOff {
  /** The title of the coming-soon window. */
  CommonUnopenObj: { Title: string }
}

export const handOver = <Key extends keyof HandOff>(key: Key, record: HandOff[Key]) => setLocVal(key, JSON.stringify(record))

export const readJson = <Value>(text: string): Value => JSON.parse(text || '{}')

/** An absent key reads as an empty record. */
export const received = <Key extends keyof HandOff>(key: Key) => readJson<Partial<HandOff[Key]>>(getLocVal(key))
