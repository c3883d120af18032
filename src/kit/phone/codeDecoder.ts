/** Code decoder for browsers without a built-in one. */
import { prepareZXingModule, purgeZXingModule, readBarcodes } from 'zxing-wasm/reader'
import decoderUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'
import type { CodeReader } from './codeScanner'

const TIMEOUT_MS = 60_000
let isLoaded = false
let cache: RequestCache = 'default'

/** Loads the decoder from the app's own server. By default the library would request it from an external one. */
async function loadDecoder() {
  const abortController = new AbortController()
  const timer = setTimeout(() => abortController.abort(), TIMEOUT_MS)
  try {
    const response = await fetch(decoderUrl, { cache, signal: abortController.signal })
    await prepareZXingModule({ overrides: { wasmBinary: await response.arrayBuffer() }, fireImmediately: true })
    isLoaded = true
  } catch (error) {
    // The file may be corrupt: discards it from the library's memory, and bypasses the browser's cache next time.
    purgeZXingModule()
    cache = 'reload'
    throw error
  } finally {
    clearTimeout(timer)
  }
}

const canvas = document.createElement('canvas')

export const readCode: CodeReader = async (video) => {
  const { videoWidth: width, videoHeight: height } = video
  Object.assign(canvas, { width, height })
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) return undefined
  if (!isLoaded) await loadDecoder()
  context.drawImage(video, 0, 0)
  const [code] = await readBarcodes(context.getImageData(0, 0, width, height), { maxNumberOfSymbols: 1 })
  return code?.text
}
