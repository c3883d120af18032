import { browserPhone } from './browser'
import type { PhoneServices } from './shell'

/** Services of the phone shell. Those that it doesn't provide are replaced by the browser implementation. */
export const phone: PhoneServices = { ...browserPhone, ...window.varnoloShell }
