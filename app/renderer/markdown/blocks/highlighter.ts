import hljs from 'highlight.js/lib/common'
import './highlighter.css'

/** Syntax highlighting for source code. */
export const highlighter = {
  /**
   * Returns HTML with coloured spans. It is safe to insert, because every character of the code is escaped. Code in an
   * unknown language is only escaped.
   */
  highlight(code: string, language: string): string {
    const known = highlighter.knows(language) ? language : 'plaintext'
    return hljs.highlight(code, { language: known, ignoreIllegals: true }).value
  },
  knows: (language: string): boolean => hljs.getLanguage(language) !== undefined,
}
