import { browserPhone } from './browser'
import type { PhoneServices } from './shell'

/** Services of the phone shell. The browser simulates those that the shell doesn't provide. */
export const phone: PhoneServices = { ...browserPhone, ...window.varnoloShell }
