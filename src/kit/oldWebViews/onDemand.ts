/** What web views before Chrome 88 and Safari 15 need besides built-ins. They alone load it. */
import { goPastFrames } from './frames'
import { keepLayout } from './layout'

keepLayout()
goPastFrames()
