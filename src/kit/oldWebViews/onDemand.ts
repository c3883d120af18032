/** Workarounds for browsers before Chrome 88 and Safari 15. Other browsers don't load this file. */
import { skipIframeHistoryEntries } from './frames'
import { emulateFlexGap } from './layout'

emulateFlexGap()
skipIframeHistoryEntries()
