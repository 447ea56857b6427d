import { renderToString } from 'katex'
import 'katex/dist/katex.min.css'

/**
 * Sets TeX as markup. Commands that would link, load or mark up anything stay refused, as is the library's default.
 * Nobody can hold up or cover the page either: sizes have a limit, and so has what comes out of definitions.
 */
export function typeset(tex: string, isBlock: boolean): string {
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
