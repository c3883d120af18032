import { prepareZXingModule, purgeZXingModule, readBarcodes } from 'zxing-wasm/reader'
import decoder from 'zxing-wasm/reader/zxing_reader.wasm?url'
import type { CodeReader } from './codeScanner'

// From our own server, as everything that runs here.
const source = { overrides: { locateFile: () => decoder }, fireImmediately: true } as const
/** The library would keep a decoder that got lost on its way, and read nothing any more. */
const decoderCame = () =>
  prepareZXingModule(source).catch((error) => {
    purgeZXingModule()
    throw error
  })

const canvas = document.createElement('canvas')

export const readCode: CodeReader = async (film) => {
  const { videoWidth: width, videoHeight: height } = film
  Object.assign(canvas, { width, height })
  const pen = canvas.getContext('2d', { willReadFrequently: true })
  if (!pen) return undefined
  await decoderCame()
  pen.drawImage(film, 0, 0)
  const [code] = await readBarcodes(pen.getImageData(0, 0, width, height), { maxNumberOfSymbols: 1 })
  return code?.text
}
