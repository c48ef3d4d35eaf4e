// All record families of the business server.
import { activityApi } from './activities.ts'
import { addressApi } from './addresses.ts'
import { attachmentApi } from './attachments.ts'
import { catalogApi } from './catalog.ts'
import { codesApi } from './codes.ts'
import { contactApi } from './contacts.ts'
import { customerPoolApi } from './customerPool.ts'
import { customerApi } from './customers.ts'
import { demandApi } from './demands.ts'
import { linkApi } from './links.ts'
import { messageApi } from './messages.ts'
import { packageApi } from './package.ts'
import { pushApi } from './push.ts'
import { scheduleApi } from './schedule.ts'
import { sessionApi } from './session.ts'
import { createServer, type Family } from './server.ts'
import { teamApi } from './team.ts'

const families: Family[] = [
  sessionApi,
  packageApi,
  pushApi,
  scheduleApi,
  teamApi,
  codesApi,
  catalogApi,
  messageApi,
  attachmentApi,
  customerApi,
  customerPoolApi,
  linkApi,
  contactApi,
  addressApi,
  demandApi,
  activityApi,
]

export const createApp = () => createServer(families)
