import { createApp } from 'vue'
import App from './App.vue'
import { tellOtherTabs } from './core/sending'
import pages from './pages'
import { followBackKey } from './platform/backKey'
import { restartApp } from './platform/device'
import { followFocus } from './platform/focus'
import { followKeyboard } from './platform/keyboard'
import { openStore } from './platform/store'
import { ignoreSecondTaps } from './platform/taps'
import { openWindow, usePages } from './platform/windows'
import './style.css'

usePages(pages)
await openStore()
createApp(App).mount('#app')
followBackKey()
followKeyboard()
addEventListener('touchstart', () => {}, { passive: true }) // or an iPhone gives no sign of a tap
ignoreSecondTaps()
tellOtherTabs()
// Whoever signs out or in where the app is open once more does so here too.
addEventListener('storage', ({ key }) => {
  if (key === 'userCode') restartApp()
})
openWindow('CRMLogin', undefined, true)
// The focus comes after the first picture, which would be laid out once more for it.
requestAnimationFrame(() => setTimeout(followFocus))
