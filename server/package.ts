// The newest screen package: the archive that publish.ts has made last.
import { existsSync, readdirSync, statSync } from 'node:fs'
import app from '../package.json' with { type: 'json' }
import { ok, type Routes } from './http.ts'
import { settings } from './settings.ts'

/** A folder of the built app, so that a new build takes the packages of the last one away. */
export const packages = 'dist/packages'

function newestPackage() {
  if (!existsSync(packages)) return undefined
  const archives = readdirSync(packages).filter(name => name.endsWith('.zip'))
  const time = (name: string) => statSync(`${packages}/${name}`).mtimeMs
  return archives.sort((one, other) => time(other) - time(one))[0]
}

export const packageRoutes: Routes = api => {
  api.post('/Pkg/GetNewVersion', c => {
    const newest = newestPackage()
    return ok(c, {
      version: newest?.replace('.zip', '') ?? app.version,
      forceupdate: settings.forceUpdate ? 'T' : 'F',
      needConfirm: 'T',
      pkgFileUrl: newest ? new URL(`/packages/${newest}`, c.req.url).href : '',
    })
  })
}
