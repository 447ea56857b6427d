import type { ReactNode } from 'react'
import { onDemand, useOnDemand } from './blocks/on-demand'

const codeHighlighter = onDemand(async () => (await import('./blocks/highlighter')).highlighter)

interface HighlightedCodeProps {
  code: string
  /** Without one the text stays plain, as it does in an unknown one. */
  language?: string
  /** The plain text in a form of the caller's, which shows while there are no colours. */
  children?: ReactNode
}

/**
 * The text in its colours, to be put into a `pre` or `code` element: `<pre><HighlightedCode … /></pre>`.
 * Until the grammars are there, and when they can't be loaded, it shows the plain text; a very long text stays plain.
 */
export function HighlightedCode({ code, language, children }: HighlightedCodeProps) {
  const isWanted = language !== undefined && code.length <= LONGEST
  const highlighter = useOnDemand(codeHighlighter, isWanted)
  if (!isWanted || !highlighter?.knows(language)) return children ?? <span>{code}</span>
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the highlighter escapes every character of the text
  return <span dangerouslySetInnerHTML={{ __html: highlighter.highlight(code, language) }} />
}

/** Colouring more would hold up the page for longer than one notices. */
const LONGEST = 15_000
