import { browserPhone } from './browser'
import type { PhoneServices } from './shell'

/** The services of the phone's shell; what it doesn't bring the browser plays. */
export const phone: PhoneServices = { ...browserPhone, ...window.varnoloShell }
