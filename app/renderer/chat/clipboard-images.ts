import { serverTime } from '@/foundation/connection/server-clock'
import { formatFileStamp } from '@/foundation/format/dates'

/** Returns the images of a paste event. Generically named ones ("image.png") are renamed after the current time. */
export function extractClipboardImages(clipboard: DataTransfer): File[] {
  const now = new Date(serverTime())
  return [...clipboard.items]
    .filter(({ kind }) => kind === 'file')
    .flatMap((item) => item.getAsFile() ?? [])
    .filter((file) => file.type.startsWith('image/'))
    .map((file, index) => new File([file], nameOf(file, index, now), { type: file.type, lastModified: now.getTime() }))
}

function nameOf({ name, type }: File, index: number, now: Date): string {
  const ownName = name.split(/[/\\]/).at(-1) ?? ''
  if (ownName && !/^(image|clipboard)\.[a-z0-9]+$/i.test(ownName)) return ownName
  const extension = /\.[a-z0-9]+$/i.exec(ownName)?.[0].toLowerCase() ?? EXTENSIONS[type] ?? '.png'
  return `pasted-image-${formatFileStamp(now)}${index > 0 ? `-${index + 1}` : ''}${extension}`
}

const EXTENSIONS: Record<string, string> = {
  'image/png': '.png',
  'image/jpeg': '.jpg',
  'image/webp': '.webp',
  'image/gif': '.gif',
}
