// What one screen leaves in the store for the next, by key. Add a key here before you write it.
import { getLocVal, setLocVal } from '@/platform/store'
import type { DictEntry } from '@/records/codes'

export interface HandOff {
  /** Asks for an entry of a dictionary; `obj` is the list itself where the caller holds it. */
  CommonChooseObj: { Title: string; Code: string; PageName: string; FunName: string; obj?: DictEntry[] }
  /** Asks for an entry of a code table; `nsCode` narrows the industries. */
  CodeChooseObj: { Title: string; Code: string; PageName: string; FunName: string; nsCode?: string }
  /** Asks for a department; the present one is marked. */
  ChooseDeptObj: { pageName: string; FunName: string; deptId?: number | string; deptName?: string }
  /** The title of the coming-soon window. */
  CommonUnopenObj: { Title: string }
  /** The new activity record that the form writes, and the record that it belongs to. */
  ActivityObj: {
    recordType: string; attachType: ''; operContent: ''; srcType: number | string; operId: number | string; operType: 1
    record: string
  }
}

export const handOver = <Key extends keyof HandOff>(key: Key, record: HandOff[Key]) => setLocVal(key, JSON.stringify(record))

export const readJson = <Value>(text: string): Value => JSON.parse(text || '{}')

/** An absent key reads as an empty record. */
export const received = <Key extends keyof HandOff>(key: Key) => readJson<Partial<HandOff[Key]>>(getLocVal(key))
