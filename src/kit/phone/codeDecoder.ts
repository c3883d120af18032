import { prepareZXingModule, purgeZXingModule, readBarcodes } from 'zxing-wasm/reader'
import decoder from 'zxing-wasm/reader/zxing_reader.wasm?url'
import type { CodeReader } from './codeScanner'

/** It is large, and may take its time on a slow line. One that hangs is given up, so that the next try asks anew. */
const PATIENCE = 60_000
let isThere = false
let cache: RequestCache = 'default'

/** From our own server, as everything that runs here. */
async function bringDecoder() {
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort(), PATIENCE)
  try {
    const answer = await fetch(decoder, { cache, signal: stop.signal })
    await prepareZXingModule({ overrides: { wasmBinary: await answer.arrayBuffer() }, fireImmediately: true })
    isThere = true
  } catch (error) {
    // The library would keep what got spoilt on its way, and the browser may too.
    purgeZXingModule()
    cache = 'reload'
    throw error
  } finally {
    clearTimeout(timer)
  }
}

const canvas = document.createElement('canvas')

export const readCode: CodeReader = async (film) => {
  const { videoWidth: width, videoHeight: height } = film
  Object.assign(canvas, { width, height })
  const pen = canvas.getContext('2d', { willReadFrequently: true })
  if (!pen) return undefined
  if (!isThere) await bringDecoder()
  pen.drawImage(film, 0, 0)
  const [code] = await readBarcodes(pen.getImageData(0, 0, width, height), { maxNumberOfSymbols: 1 })
  return code?.text
}
