const RATE = 8_000

/** Returns a soft tone as a WAV file. */
export function toneOf(seconds: number): Uint8Array<ArrayBuffer> {
  const count = Math.round(Math.max(0.3, seconds) * RATE)
  const file = Buffer.alloc(44 + count * 2)
  file.write('RIFF', 0)
  file.writeUInt32LE(36 + count * 2, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  // Uncompressed, with one channel.
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(RATE, 24)
  file.writeUInt32LE(RATE * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(count * 2, 40)
  for (let index = 0; index < count; index += 1) {
    const volume = Math.min(1, index / 400, (count - index) / 400) * 6_000
    file.writeInt16LE(Math.round(volume * Math.sin((2 * Math.PI * 330 * index) / RATE)), 44 + index * 2)
  }
  return new Uint8Array(file)
}
