import './kit/oldWebViews'
import { createApp } from 'vue'
import App from './App.vue'
import { followAddressBar } from './kit/addressBar'
import { needed } from './kit/appFiles'
import { followKeyboard } from './kit/keyboard'
import { onLaunch } from './kit/launch'
import { ignoreSecondTaps } from './kit/secondTaps'
import './styles/tokens.css'
import './styles/parts.css'

onLaunch()
followAddressBar()
followKeyboard()
ignoreSecondTaps()
createApp(App).mount('#app')
// The question whether to change to a new release comes when the files of this one are gone.
setTimeout(() => void needed(import('./kit/AppDialogs.vue')).catch(() => {}), 3000)
