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
  /** The map service, and the key that it may ask for. */
  mapUrl: env.VITE_MAP_URL ?? '/web/map',
  mapKey: env.VITE_MAP_KEY ?? '',
  /** The pictures that the map is made of, and whom to name for them. */
  mapTiles: env.VITE_MAP_TILES ?? '/web/map/tiles/{z}/{x}/{y}.svg',
  mapCredit: env.VITE_MAP_CREDIT ?? '',
}
