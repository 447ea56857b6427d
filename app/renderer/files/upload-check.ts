import type { TextKey } from '@/foundation/texts/translator'

const BLOCKED_UPLOAD_EXTENSIONS = ['.exe', '.sh', '.bat', '.cmd', '.ps1', '.com', '.msi', '.scr']
const MAX_UPLOAD_BYTES = 50 * 1024 * 1024

/** The reason why a file can't be uploaded, if any. A name without a dot is treated as an extension. */
export function getUploadError({ name, size }: File): { key: TextKey<'common'>; ext?: string } | undefined {
  const ext = `.${name.split('.').at(-1)?.toLowerCase()}`
  if (BLOCKED_UPLOAD_EXTENSIONS.includes(ext)) return { key: 'upload.blockedType', ext }
  if (size > MAX_UPLOAD_BYTES) return { key: 'upload.tooLarge' }
}
