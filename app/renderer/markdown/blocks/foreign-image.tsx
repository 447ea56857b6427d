import { ImageDown } from 'lucide-react'
import type { MouseEvent, ReactNode } from 'react'
import { create } from 'zustand'
import { apiAddress, isBackendAddress } from '@/foundation/connection/addresses'
import { useTexts } from '@/foundation/texts/use-texts'

/** The hosts whose images the reader has asked for, until the page is left. */
const useShownHosts = create<{ hosts: string[]; show: (host: string) => void }>()((set) => ({
  hosts: [],
  show: (host) => set(({ hosts }) => ({ hosts: [...hosts, host] })),
}))

interface ForeignImageProps {
  address: string
  /** The look of the button that asks. */
  className?: string
  children: ReactNode
}

/**
 * Images of other hosts load when the reader asks for them. Whoever gets a text into an answer could otherwise have
 * the conversation carried away in the address of a picture.
 */
export function ForeignImage({ address, className = 'md-chip', children }: ForeignImageProps) {
  const { t } = useTexts('common')
  const { hosts, show } = useShownHosts()
  const { host } = apiAddress(address)
  if (isBackendAddress(address) || hosts.includes(host)) return children
  function showHost(event: MouseEvent) {
    // Not the link around the image, if there is one.
    event.preventDefault()
    show(host)
  }
  return (
    <button type="button" className={className} title={address} onClick={showHost}>
      <ImageDown aria-hidden />
      {t('markdown.showImageFrom', { host })}
    </button>
  )
}
