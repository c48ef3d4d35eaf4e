import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'

/** Puts a compressed copy beside each text file of the built app, so that none is compressed at every request. */
export function compressFiles(folder: string) {
  if (!existsSync(folder)) return
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    if (!/\.(html|js|css|svg|json)$/.test(name)) continue
    const file = `${folder}/${name}`
    writeFileSync(`${file}.gz`, gzipSync(readFileSync(file)))
  }
}
