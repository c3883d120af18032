/** Workarounds for browsers before Chrome 88 and Safari 15, which are the only ones to load this file. */
import { skipClosedIframes } from './frames'
import { emulateFlexGap } from './layout'

emulateFlexGap()
skipClosedIframes()
