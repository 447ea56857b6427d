import type { MediaItem } from '../chat-message'

/** A generated picture is stored under a random id: it is saved under its time instead. */
export function mediaDownloadName({ fileName, mimeType }: MediaItem, now = new Date()): string {
  if (mimeType !== 'image/png' || !/^[0-9a-f-]{8,}\.png$/i.test(fileName)) return fileName || 'image'
  const [year, ...rest] = [
    now.getFullYear(),
    now.getMonth() + 1,
    now.getDate(),
    now.getHours(),
    now.getMinutes(),
    now.getSeconds(),
  ]
  const [month, day, ...time] = rest.map((part) => String(part).padStart(2, '0'))
  return `generated-${year}${month}${day}-${time.join('')}.png`
}
