/** Reads bar codes and others of that kind with the camera. */
import { openPage } from '../pages'

let answer = (_text?: string) => {}

/** Settles when the page closes. */
export const scanCode = () =>
  new Promise<string | undefined>((resolve) => {
    answer = resolve
    openPage('plugin-private://code-scanner/index')
  })

export const answerCode = (text?: string) => answer(text)

/** The text of the code that a film shows just now. */
export type CodeReader = (film: HTMLVideoElement) => Promise<string | undefined>

/** What some browsers bring along. */
interface Detector {
  detect: (film: HTMLVideoElement) => Promise<{ rawValue: string }[]>
}
declare global {
  interface Window {
    BarcodeDetector?: { new (): Detector; getSupportedFormats: () => Promise<string[]> }
  }
}
/** The kind that couriers print. */
const COURIERS = 'code_128'

/** Elsewhere a decoder comes with the first scan. */
export async function codeReader(): Promise<CodeReader> {
  const { BarcodeDetector } = window
  if (!BarcodeDetector || !(await BarcodeDetector.getSupportedFormats()).includes(COURIERS))
    return (await import('./codeDecoder')).readCode
  const detector = new BarcodeDetector()
  return async (film) => (await detector.detect(film))[0]?.rawValue
}
