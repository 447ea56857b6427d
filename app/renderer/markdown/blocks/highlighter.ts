import hljs from 'highlight.js/lib/common'
import type { CodeHighlighter } from '../code-highlighter'
import './highlighter.css'

export const highlighter: CodeHighlighter = {
  highlight: (code, language) =>
    hljs.highlight(code, { language: hljs.getLanguage(language) ? language : 'plaintext', ignoreIllegals: true }).value,
  knows: (language) => hljs.getLanguage(language) !== undefined,
}
