const MEDIA_BATCH_LIMIT = 50
export const ALLOWED_MEDIA_TYPES = ['image/jpeg', 'image/png', 'image/webp']

interface CheckedPhotos {
  accepted: File[]
  unsupported: File[]
  tooLarge: File[]
  /** The number of files after the first 50, which are ignored. */
  truncated: number
}

/** Separates the files that can be uploaded from the others. Without `maxBytes` only the server checks the size. */
export function checkPhotos(files: readonly File[], maxBytes = 0): CheckedPhotos {
  const firstFiles = files.slice(0, MEDIA_BATCH_LIMIT)
  const supported = firstFiles.filter(({ type }) => ALLOWED_MEDIA_TYPES.includes(type.trim().toLowerCase()))
  const accepted = supported.filter(({ size }) => maxBytes === 0 || size <= maxBytes)
  return {
    accepted,
    unsupported: firstFiles.filter((file) => !supported.includes(file)),
    tooLarge: supported.filter((file) => !accepted.includes(file)),
    truncated: files.length - firstFiles.length,
  }
}
