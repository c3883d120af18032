import { openPage } from '../pages'

let resolveScan = (_text?: string) => {}

/** Opens the scanner and resolves to the text of the code, or to undefined if the user goes back without one. */
export const scanCode = () =>
  new Promise<string | undefined>((resolve) => {
    resolveScan = resolve
    openPage('plugin-private://code-scanner/index')
  })

/** Called by the scanner page: ends `scanCode`. */
export const finishScan = (text?: string) => resolveScan(text)

/** Returns the text of the code in the current frame of a video, if there is one. */
export type CodeReader = (video: HTMLVideoElement) => Promise<string | undefined>

/** Code detector that some browsers have built in. */
interface Detector {
  detect: (video: HTMLVideoElement) => Promise<{ rawValue: string }[]>
}
declare global {
  interface Window {
    BarcodeDetector?: { new (): Detector; getSupportedFormats: () => Promise<string[]> }
  }
}
/** Format of the bar codes on courier labels. */
const COURIER_LABEL_FORMAT = 'code_128'

/** Returns the browser's own detector if it can read courier labels. Otherwise loads a decoder. */
export async function loadCodeReader(): Promise<CodeReader> {
  const { BarcodeDetector } = window
  if (!BarcodeDetector || !(await BarcodeDetector.getSupportedFormats()).includes(COURIER_LABEL_FORMAT))
    return (await import('./codeDecoder')).readCode
  const detector = new BarcodeDetector()
  return async (video) => (await detector.detect(video))[0]?.rawValue
}
