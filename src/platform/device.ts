const agent = navigator.userAgent

export const isAndroid = agent.includes('Android')
export const isIOS = /iPhone|iPad|iPod/.test(agent)
/** The platform's name in headers and uploads. */
export const channel = isAndroid ? 'Android' : 'IOS'

/** The platform's number in activity records. */
export const platformCode = isIOS ? 3 : 2

/** -1 without a network. */
export const networkState = () => (navigator.onLine === false ? -1 : 1)

/** Starts the app again at its sign-in page. */
export const restartApp = () => location.reload()
