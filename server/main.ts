// Serves the built app together with the business server in memory.
import { serve } from '@hono/node-server'
import { createApp } from './app.ts'
import { compressFiles } from './compress.ts'
import { settings } from './settings.ts'
import { appFolder, createSite } from './site.ts'

compressFiles(appFolder)
const site = createSite(createApp())
serve({ fetch: site.fetch, hostname: settings.host, port: settings.port }, ({ port }) => {
  console.log(
    `http://localhost:${port}  car, engineering, manager, admin: ${settings.demoPassword}`,
  )
})
