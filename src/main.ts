import './kit/oldWebViews'
import { createApp } from 'vue'
import App from './App.vue'
import { syncBrowserHistory } from './kit/addressBar'
import { withReleaseCheck } from './kit/appFiles'
import { keepFocusedFieldVisible } from './kit/keyboard'
import { onLaunch } from './kit/launch'
import { ignoreSecondTaps } from './kit/secondTaps'
import './styles/tokens.css'
import './styles/parts.css'

onLaunch()
syncBrowserHistory()
keepFocusedFieldVisible()
ignoreSecondTaps()
createApp(App).mount('#app')
// Loads the dialogs before they are needed: the one that offers a new release opens when files of the current release
// are already gone from the server.
setTimeout(() => void withReleaseCheck(import('./kit/AppDialogs.vue')).catch(() => {}), 3000)
