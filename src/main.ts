import { createApp } from 'vue'
import App from './App.vue'
import { followBackKey } from './platform/backKey'
import { followKeyboard } from './platform/keyboard'
import { getLocVal, openStore } from './platform/store'
import { openWindow } from './platform/windows'
import './style.css'

await openStore()
createApp(App).mount('#app')
followBackKey()
followKeyboard()
addEventListener('touchstart', () => {}, { passive: true }) // or an iPhone gives no sign of a tap
openWindow('CRMLogin', 'CRMLogin', getLocVal, true)
