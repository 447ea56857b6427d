import { createContext } from 'react'

/** What the pieces of a text can ask of the renderer around them. */
interface MarkdownActions {
  /** Shows an image full size. */
  openImage: (address: string, alt: string) => void
  /** Shows a stored file, or hands one that can't be shown to the browser. */
  openFile: (file: { name: string; address: string }) => void
  onWikilinkClick?: (target: string) => void
}

export const MarkdownActionsContext = createContext<MarkdownActions>({ openImage() {}, openFile() {} })
