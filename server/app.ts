// All record families of the business server.
import { sessionApi } from './session.ts'
import { createServer, type Family } from './server.ts'

const families: Family[] = [sessionApi]

export const createApp = () => createServer(families)
