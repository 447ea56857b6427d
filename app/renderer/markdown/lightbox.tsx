import { createContext, type ReactNode, use, useState } from 'react'
import { MediaLightbox } from './media-lightbox'

/** One entry of a lightbox. It is known by its `src` without the query, since signatures change. */
export interface LightboxImage {
  src: string
  alt: string
  fileName?: string
  size?: number
  downloadUrl?: string
  mimeType?: string
}

interface ImageLightbox {
  /** Shows the image of this address full size; an address outside the list opens nothing. */
  openImage: (address: string) => void
  allImages: readonly LightboxImage[]
}

const LightboxContext = createContext<ImageLightbox>({ openImage() {}, allImages: [] })

/** Lets everything inside open the given images and videos full size, with paging through all of them. */
export function ImageLightboxProvider({ images, children }: { images: LightboxImage[]; children: ReactNode }) {
  const [index, setIndex] = useState<number>()

  function openImage(address: string) {
    const found = images.findIndex((image) => isSameImage(image.src, address))
    if (found >= 0) setIndex(found)
  }

  return (
    <LightboxContext value={{ openImage, allImages: images }}>
      {children}
      {index !== undefined && images[index] && (
        <MediaLightbox images={images} index={index} onIndexChange={setIndex} onClose={() => setIndex(undefined)} />
      )}
    </LightboxContext>
  )
}

export function useImageLightbox(): ImageLightbox {
  return use(LightboxContext)
}

/** The query holds the signature, which differs from one answer of the server to the next. */
export function isSameImage(address: string, other: string): boolean {
  return address.split('?')[0] === other.split('?')[0]
}
