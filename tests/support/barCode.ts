import { mkdtemp, open, readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'

const [WIDTH, HEIGHT] = [640, 480]
const [WHITE, BLACK, GREY] = [235, 16, 128]
const FRAMES = 4

/** Creates a video of a courier's barcode, for use as Chromium's fake camera. Returns its path. */
export async function createBarcodeVideo(text: string): Promise<string> {
  const wasm = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(await readFile(wasm)).buffer } })
  const { symbol } = await writeBarcode(text, { format: 'Code128' })
  const scale = Math.floor((WIDTH * 0.8) / symbol.width)
  const left = Math.floor((WIDTH - symbol.width * scale) / 2)
  const row = Buffer.alloc(WIDTH, WHITE)
  for (let x = 0; x < symbol.width * scale; x++) if (symbol.data[Math.floor(x / scale)] === 0) row[left + x] = BLACK
  const blank = Buffer.alloc(WIDTH, WHITE)
  const light = Buffer.concat(Array.from({ length: HEIGHT }, (_, y) => (y > 160 && y < 320 ? row : blank)))
  const colours = Buffer.alloc((WIDTH * HEIGHT) / 2, GREY)
  const path = join(await mkdtemp(join(tmpdir(), 'film-')), 'code.y4m')
  const file = await open(path, 'w')
  await file.write(`YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 Ip A1:1 C420\n`)
  for (let frame = 0; frame < FRAMES; frame++) {
    await file.write('FRAME\n')
    await file.write(light)
    await file.write(colours)
  }
  await file.close()
  return path
}
