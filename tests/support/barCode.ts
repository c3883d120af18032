import { mkdtemp, open, readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'

const [WIDTH, HEIGHT] = [640, 480]
const [WHITE_LUMA, BLACK_LUMA, GREY_CHROMA] = [235, 16, 128]
const FRAME_COUNT = 4

/** Creates a video of a courier's barcode, for use as Chromium's fake camera. Returns its path. */
export async function createBarcodeVideo(text: string): Promise<string> {
  const wasm = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(await readFile(wasm)).buffer } })
  const { symbol } = await writeBarcode(text, { format: 'Code128' })
  const scale = Math.floor((WIDTH * 0.8) / symbol.width)
  const margin = Math.floor((WIDTH - symbol.width * scale) / 2)
  const barcodeRow = Buffer.alloc(WIDTH, WHITE_LUMA)
  for (let x = 0; x < symbol.width * scale; x++)
    if (symbol.data[Math.floor(x / scale)] === 0) barcodeRow[margin + x] = BLACK_LUMA
  const emptyRow = Buffer.alloc(WIDTH, WHITE_LUMA)
  const lumaPlane = Buffer.concat(
    Array.from({ length: HEIGHT }, (_, y) => (y > 160 && y < 320 ? barcodeRow : emptyRow)),
  )
  const chromaPlanes = Buffer.alloc((WIDTH * HEIGHT) / 2, GREY_CHROMA)
  const path = join(await mkdtemp(join(tmpdir(), 'film-')), 'code.y4m')
  const file = await open(path, 'w')
  await file.write(`YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 Ip A1:1 C420\n`)
  for (let frame = 0; frame < FRAME_COUNT; frame++) {
    await file.write('FRAME\n')
    await file.write(lumaPlane)
    await file.write(chromaPlanes)
  }
  await file.close()
  return path
}
