import type { ReactNode } from 'react'
import { lazyModule, useLazyModule } from './blocks/lazy-module'

const codeHighlighter = lazyModule(async () => (await import('./blocks/highlighter')).highlighter)

interface HighlightedCodeProps {
  code: string
  /** Without a language, or with an unknown one, the code isn't highlighted. */
  language?: string
  /** Replaces the plain text that is shown without highlighting. */
  children?: ReactNode
}

/**
 * Source code with syntax highlighting. Put it into a `pre` or `code` element: `<pre><HighlightedCode … /></pre>`. The
 * plain text is shown until the highlighter is loaded, if it can't be loaded, and if the code is very long.
 */
export function HighlightedCode({ code, language, children }: HighlightedCodeProps) {
  const isWanted = language !== undefined && code.length <= MAX_LENGTH
  const highlighter = useLazyModule(codeHighlighter, isWanted)
  if (!isWanted || !highlighter?.knows(language)) return children ?? <span>{code}</span>
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the highlighter escapes every character of the text
  return <span dangerouslySetInnerHTML={{ __html: highlighter.highlight(code, language) }} />
}

/** In characters. Highlighting longer code would noticeably block the page. */
const MAX_LENGTH = 15_000
