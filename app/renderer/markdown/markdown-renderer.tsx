import { startTransition, useEffect, useReducer, useState } from 'react'
import { cn } from '@/foundation/ui/cn'
import { Footnotes } from './blocks/footnotes'
import { MarkdownActionsContext } from './blocks/markdown-actions'
import { useFilePreview } from './file-preview'
import { type MarkdownView, readGrowingMarkdown } from './growing/growing-markdown'
import { useImageLightbox } from './lightbox'
import { MediaLightbox } from './media-lightbox'
import { ReferencesContext } from './parser/references'
import './blocks/markdown.css'

interface MarkdownRendererProps {
  content: string
  /** Further classes, such as a text size: everything inside is measured by it. */
  className?: string
  /** Makes links between notes (`[[target]]`) buttons that call this. */
  onWikilinkClick?: (target: string) => void
}

/**
 * A text that an agent, a skill or a job wrote. It may still be growing: a new piece costs the same whatever the length
 * of the text. Whoever wrote it can't do anything to the page: HTML in it shows as text.
 */
export function MarkdownRenderer({ content, className, onWikilinkClick }: MarkdownRendererProps) {
  const { blocks, references, isBeginning } = useMarkdown(content)
  const lightbox = useImageLightbox()
  const [image, setImage] = useState<{ src: string; alt: string }>()
  const { openFile, preview } = useFilePreview()

  function openImage(src: string, alt: string) {
    if (lightbox.allImages.length > 0) lightbox.openImage(src)
    else setImage({ src, alt })
  }

  return (
    <MarkdownActionsContext value={{ openImage, openFile, onWikilinkClick }}>
      <ReferencesContext value={references}>
        <div className={cn('markdown', className)} aria-busy={isBeginning}>
          {blocks}
          <Footnotes />
        </div>
      </ReferencesContext>
      {image && <MediaLightbox images={[image]} onClose={() => setImage(undefined)} />}
      {preview}
    </MarkdownActionsContext>
  )
}

/** A long text that is there at once appears part by part, so that the page stays quick meanwhile. */
function useMarkdown(content: string): MarkdownView {
  const [read] = useState(() => readGrowingMarkdown(AT_ONCE))
  const [turn, goOn] = useReducer((count: number) => count + 1, 0)
  const view = read(content, turn)

  useEffect(() => {
    if (!view.isWhole) startTransition(goOn)
  }, [view])

  return view
}

const AT_ONCE = 2_048
