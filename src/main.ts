import { createApp } from 'vue'
import App from './App.vue'
import { followBackKey } from './platform/backKey'
import { getLocVal, openStore } from './platform/store'
import { openWindow } from './platform/windows'
import './style.css'

await openStore()
createApp(App).mount('#app')
followBackKey()
openWindow('CRMLogin', 'CRMLogin', getLocVal, true)
