import { crc32, deflateSync } from 'node:zlib'

const MODULES = 29
const QUIET = 3
const SCALE = 7

/** Returns a picture that looks like a QR code but contains no data, as a PNG in Base64. */
export function qrPicture(): string {
  const dark = Array.from({ length: MODULES }, (_, y) =>
    Array.from({ length: MODULES }, (_, x) => cornerModule(x, y) ?? Math.random() < 0.5),
  )
  const size = (MODULES + 2 * QUIET) * SCALE
  const module = (pixel: number) => Math.floor(pixel / SCALE) - QUIET
  const rows = Buffer.alloc(size * (size + 1))
  for (let y = 0; y < size; y++)
    for (let x = 0; x < size; x++) rows[y * (size + 1) + 1 + x] = dark[module(y)]?.[module(x)] ? 0 : 255

  const header = Buffer.alloc(13)
  header.writeUInt32BE(size, 0)
  header.writeUInt32BE(size, 4)
  // Eight bits per pixel, in grayscale.
  header[8] = 8
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
  const file = [signature, chunk('IHDR', header), chunk('IDAT', deflateSync(rows)), chunk('IEND', Buffer.alloc(0))]
  return Buffer.concat(file).toString('base64')
}

/** Whether a module of the three corner squares is dark. Returns undefined outside of them. */
function cornerModule(x: number, y: number): boolean | undefined {
  for (const [left, top] of [
    [0, 0],
    [MODULES - 7, 0],
    [0, MODULES - 7],
  ] as const) {
    const fromMiddle = Math.max(Math.abs(x - left - 3), Math.abs(y - top - 3))
    if (fromMiddle <= 4) return fromMiddle === 3 || fromMiddle <= 1
  }
  return undefined
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type), data])
  const frame = Buffer.alloc(body.length + 8)
  frame.writeUInt32BE(data.length, 0)
  body.copy(frame, 4)
  frame.writeUInt32BE(crc32(body), body.length + 4)
  return frame
}
