import { mkdtemp, open, readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'

const [WIDTH, HEIGHT] = [640, 480]
/** Brightness (luma) and colour (chroma) values of a video in the YUV format. */
const [WHITE_LUMA, BLACK_LUMA, GREY_CHROMA] = [235, 16, 128]
const FRAME_COUNT = 4

/** Creates a video that shows a barcode with this text, for use as Chromium's fake camera. Returns its path. */
export async function createBarcodeVideo(text: string): Promise<string> {
  const wasm = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(await readFile(wasm)).buffer } })
  const { symbol: barcode } = await writeBarcode(text, { format: 'Code128' })
  const scale = Math.floor((WIDTH * 0.8) / barcode.width)
  const margin = Math.floor((WIDTH - barcode.width * scale) / 2)
  const barcodeRow = Buffer.alloc(WIDTH, WHITE_LUMA)
  for (let x = 0; x < barcode.width * scale; x++)
    if (barcode.data[Math.floor(x / scale)] === 0) barcodeRow[margin + x] = BLACK_LUMA
  const emptyRow = Buffer.alloc(WIDTH, WHITE_LUMA)
  const isInBarcode = (y: number) => y > HEIGHT / 3 && y < (HEIGHT * 2) / 3
  const lumaPlane = Buffer.concat(Array.from({ length: HEIGHT }, (_, y) => (isInBarcode(y) ? barcodeRow : emptyRow)))
  const chromaPlanes = Buffer.alloc((WIDTH * HEIGHT) / 2, GREY_CHROMA)
  const path = join(await mkdtemp(join(tmpdir(), 'barcode-')), 'barcode.y4m')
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
