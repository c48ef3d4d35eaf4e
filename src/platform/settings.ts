/// <reference types="vite/client" />
const env = import.meta.env as Record<string, string | undefined>

/** The settings of the package. A build takes them from its environment; the defaults reach the server that `npm start` runs. */
export const settings = {
  /** Where the app asks for the address of the business server. */
  masipConfig: env.VITE_CONFIG_URL ?? '/config',
  /** The business server when the configuration service names none, and always for uploads. */
  ajaxUrl: env.VITE_SERVER_URL ?? '/web',
  crmversion: 'V1.0.4',
  /** The app id of the update check. */
  appUpdateID: env.VITE_UPDATE_APP_ID ?? 'local00000',
  pushUrl: env.VITE_PUSH_URL ?? '/web/push/bind',
  push: {
    accessId: env.VITE_PUSH_ACCESS_ID ?? '',
    accessKey: env.VITE_PUSH_ACCESS_KEY ?? '',
    xmAppId: env.VITE_PUSH_XM_APP_ID ?? '',
    xmAppKey: env.VITE_PUSH_XM_APP_KEY ?? '',
  },
  mapUrl: env.VITE_MAP_URL ?? '/map',
  mapKey: env.VITE_MAP_KEY ?? '',
}
