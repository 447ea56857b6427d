import { renderToString } from 'katex'
import 'katex/dist/katex.min.css'

/**
 * Renders TeX as HTML. By default, KaTeX allows no commands that create links, load files or insert HTML. Sizes and
 * macro expansion are limited, so that a formula can't cover or block the page.
 */
export function renderMath(tex: string, isBlock: boolean): string {
  return renderToString(tex, {
    displayMode: isBlock,
    throwOnError: false,
    strict: 'ignore',
    errorColor: 'var(--danger)',
    maxSize: 50,
    maxExpand: DEFINITION.test(tex) ? 10_000 / tex.length : 1_000,
  })
}

const DEFINITION = /\\(\w?def|\w*command|\w*let)\b/
