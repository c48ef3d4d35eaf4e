// Serves the built app together with the business server in memory.
import { serve } from '@hono/node-server'
import { createApp } from './app.ts'
import { settings } from './settings.ts'
import { createSite } from './site.ts'

serve(
  { fetch: createSite(createApp()).fetch, hostname: settings.host, port: settings.port },
  ({ port }) => {
    console.log(
      `http://localhost:${port}  car, engineering, manager, admin: ${settings.demoPassword}`,
    )
  },
)
