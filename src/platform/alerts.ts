// What the phone itself shows above every window: an alert with one button, and a short toast.
import { shallowReactive } from 'vue'

export const notices = shallowReactive({
  alerts: [] as { text: string; title: string }[],
  toast: '',
  toastIcon: '',
})

export const alert = (text: string, title = '') => {
  notices.alerts = [...notices.alerts, { text, title }]
}
export const closeAlert = () => {
  notices.alerts = notices.alerts.slice(1)
}
/** Takes back what no longer holds. */
export const withdrawAlert = (text: string) => {
  notices.alerts = notices.alerts.filter(alert => alert.text !== text)
}

let timer = 0
/** Without a duration the toast stays until it is closed. */
export function openToast(text: string, duration = 0, icon = '') {
  clearTimeout(timer)
  notices.toastIcon = icon
  notices.toast = text
  if (duration) timer = window.setTimeout(closeToast, duration)
}
export const closeToast = () => {
  notices.toast = ''
}
