import { createContext } from 'react'

/** Actions that the elements of a text trigger in the surrounding `MarkdownRenderer`. */
interface MarkdownActions {
  /** Shows an image in full size. */
  openImage: (url: string, alt: string) => void
  /** Shows a preview of a stored file, or downloads it if there is none for its type. */
  openFile: (file: { name: string; url: string }) => void
  onWikilinkClick?: (target: string) => void
}

export const MarkdownActionsContext = createContext<MarkdownActions>({ openImage() {}, openFile() {} })
