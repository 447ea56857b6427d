import hljs from 'highlight.js/lib/common'
import './highlighter.css'

/** Colours source text. */
export const highlighter = {
  /**
   * The text as markup with coloured spans. Every character of the text is escaped, so the markup is safe to insert.
   * An unknown language gives the escaped text without colours.
   */
  highlight(code: string, language: string): string {
    const known = highlighter.knows(language) ? language : 'plaintext'
    return hljs.highlight(code, { language: known, ignoreIllegals: true }).value
  },
  knows: (language: string): boolean => hljs.getLanguage(language) !== undefined,
}
