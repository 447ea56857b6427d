import { useEffect, useState } from 'react'
import { getFileExtension } from '@/foundation/files/file-types'
import { useTexts } from '@/foundation/texts/use-texts'
import { Spinner } from '@/foundation/ui/spinner'

export type FetchBlob = (path: string) => Promise<Blob>

interface BytePreviewProps {
  path: string
  fetchBlob: FetchBlob
  kind: 'image' | 'audio' | 'video' | 'pdf'
}

/**
 * Previews a file from its bytes. Its content can't affect the page, because each kind has an element that only
 * displays it.
 */
export function BytePreview({ path, fetchBlob, kind }: BytePreviewProps) {
  const { t } = useTexts('common')
  const { url, hasFailed } = useBlobUrl(path, fetchBlob, kind === 'pdf' ? 'application/pdf' : undefined)
  const name = path.split('/').at(-1)
  if (hasFailed) {
    const texts = { image: 'failedToLoadImage', pdf: 'failedToLoadDocument' } as const
    return (
      <p className="py-10 text-center text-muted-foreground text-sm">
        {t(kind === 'image' || kind === 'pdf' ? texts[kind] : 'failedToLoadMedia')}
      </p>
    )
  }
  if (!url) return <Spinner className="mx-auto my-10 size-5" />
  switch (kind) {
    case 'image':
      return <img src={url} alt={name} className="mx-auto max-h-[70vh] max-w-full rounded-md object-contain" />
    case 'audio':
      // biome-ignore lint/a11y/useMediaCaption: people's own recordings come without captions
      return <audio src={url} controls aria-label={name} className="w-full" />
    case 'video':
      // biome-ignore lint/a11y/useMediaCaption: people's own videos come without captions
      return <video src={url} controls aria-label={name} className="mx-auto max-h-[70vh] max-w-full rounded-md" />
    case 'pdf':
      return <iframe src={url} title={name} className="h-[70vh] w-full rounded-md border border-border" />
  }
}

interface Fetched {
  path: string
  fetchBlob: FetchBlob
  /** Undefined if the bytes couldn't be fetched. */
  url?: string
}

/** Creates a URL for the file's bytes. It is revoked when another file is shown. */
function useBlobUrl(path: string, fetchBlob: FetchBlob, type: string | undefined) {
  const [fetched, setFetched] = useState<Fetched>()
  useEffect(() => {
    let isShown = true
    let url: string | undefined
    const show = (blob?: Blob, svgUrl?: string) => {
      if (!isShown) return
      url = svgUrl ?? (blob && URL.createObjectURL(type ? new Blob([blob], { type }) : blob))
      setFetched({ path, fetchBlob, url })
    }
    const isSvg = getFileExtension(path) === 'svg'
    fetchBlob(path)
      .then(async (blob) => show(blob, isSvg ? svgDataUrl(await blob.text()) : undefined))
      .catch(() => show())
    return () => {
      isShown = false
      if (url) URL.revokeObjectURL(url)
    }
  }, [path, fetchBlob, type])
  const isCurrent = fetched?.path === path && fetched.fetchBlob === fetchBlob
  return { url: isCurrent ? fetched.url : undefined, hasFailed: isCurrent && !fetched.url }
}

/**
 * A data URL, because browsers only render an SVG with the right type. If it is opened in its own tab, its scripts can't
 * access this page.
 */
function svgDataUrl(text: string): string {
  return `data:image/svg+xml,${encodeURIComponent(text)}`
}
