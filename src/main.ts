import { createApp } from 'vue'
import App from './App.vue'
import { followBackKey } from './platform/backKey'
import { getLocVal } from './platform/store'
import { openWindow } from './platform/windows'
import './style.css'

createApp(App).mount('#app')
followBackKey()
openWindow('CRMLogin', 'CRMLogin', getLocVal, true)
