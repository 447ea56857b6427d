import { renderToString } from 'katex'
import 'katex/dist/katex.min.css'

/** Sets TeX as markup. Commands that would link, load or mark up anything stay refused, as is the library's default. */
export function typeset(tex: string, isBlock: boolean): string {
  return renderToString(tex, {
    displayMode: isBlock,
    throwOnError: false,
    strict: 'ignore',
    errorColor: 'var(--danger)',
  })
}
