// All record families of the business server.
import { catalogApi } from './catalog.ts'
import { codesApi } from './codes.ts'
import { messageApi } from './messages.ts'
import { packageApi } from './package.ts'
import { pushApi } from './push.ts'
import { scheduleApi } from './schedule.ts'
import { sessionApi } from './session.ts'
import { createServer, type Family } from './server.ts'
import { teamApi } from './team.ts'

const families: Family[] = [sessionApi, packageApi, pushApi, scheduleApi, teamApi, codesApi, catalogApi, messageApi]

export const createApp = () => createServer(families)
