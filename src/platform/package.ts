import { version } from '../../package.json'

/** The version of the screens that are running. */
export const packageVersion = () => version
