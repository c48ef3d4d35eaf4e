// Packs a built app as a screen package, which the running server offers to the phones from then on:
// npm run publish-package 1.0.1
import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { zipSync } from 'fflate'
import { packages } from './package.ts'

/** The start page says which version a package has. */
export function publish(folder: string, version: string) {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(
    name => !name.startsWith('packages') && statSync(join(folder, name)).isFile(),
  )
  const page = readFileSync(join(folder, 'index.html'), 'utf8').replace(
    /(name="version" content=")[^"]*/,
    `$1${version}`,
  )
  mkdirSync(packages, { recursive: true })
  writeFileSync(
    `${packages}/${version}.zip`,
    zipSync({
      ...Object.fromEntries(
        files.map(name => [name.replaceAll('\\', '/'), readFileSync(join(folder, name))]),
      ),
      'index.html': Buffer.from(page),
    }),
  )
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  const [, , folder, version = ''] = process.argv
  if (!/^\d+(\.\d+)+$/.test(version))
    throw new Error('Say which version the package has, such as 1.0.1')
  publish(folder, version)
  console.log(`${version} is offered from the next start of the app`)
}
