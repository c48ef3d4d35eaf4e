import { readFileSync } from 'node:fs'
import type { World } from '../world.ts'

/** Stores one of the pictures of this folder, as if somebody had uploaded it under this name. */
export function keepPicture(world: World, name: string, source: 'licence' | 'pellets') {
  const data = new Uint8Array(readFileSync(`${import.meta.dirname}/${source}.jpg`))
  return world.keepFile(name, 'image/jpeg', data)
}
