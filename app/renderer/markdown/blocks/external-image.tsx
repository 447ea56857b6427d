import { ImageDown } from 'lucide-react'
import type { MouseEvent, ReactNode } from 'react'
import { create } from 'zustand'
import { apiUrl, isBackendUrl } from '@/foundation/connection/urls'
import { useTexts } from '@/foundation/texts/use-texts'

/** The hosts whose images the user has allowed, until the page is reloaded. */
const useShownHosts = create<{ hosts: string[]; show: (host: string) => void }>()((set) => ({
  hosts: [],
  show: (host) => set(({ hosts }) => ({ hosts: [...hosts, host] })),
}))

interface ExternalImageProps {
  url: string
  /** The classes of the button that loads the image. */
  className?: string
  children: ReactNode
}

/**
 * Loads images from other hosts only after a click. Otherwise an injected prompt could make an agent leak the
 * conversation in the URL of an image.
 */
export function ExternalImage({ url, className = 'md-chip', children }: ExternalImageProps) {
  const { t } = useTexts('common')
  const { hosts, show } = useShownHosts()
  const { host } = apiUrl(url)
  if (isBackendUrl(url) || hosts.includes(host)) return children
  function showHost(event: MouseEvent) {
    // Don't follow the link that may surround the image.
    event.preventDefault()
    show(host)
  }
  return (
    <button type="button" className={className} title={url} onClick={showHost}>
      <ImageDown aria-hidden />
      {t('markdown.showImageFrom', { host })}
    </button>
  )
}
