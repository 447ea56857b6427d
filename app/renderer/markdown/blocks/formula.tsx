import { lazyModule, useLazyModule } from './lazy-module'

interface FormulaProps {
  tex: string
  isBlock?: boolean
  /** The end hasn't arrived yet. An incomplete formula would only show an error. */
  isOpen?: boolean
}

/** A TeX formula. The source is shown until it is complete and the typesetter is loaded, and always if it is long. */
export function Formula({ tex, isBlock = false, isOpen = false }: FormulaProps) {
  const isReady = !isOpen && tex.length <= MAX_LENGTH
  const typeset = useLazyModule(typesetter, isReady)
  const Element = isBlock ? 'div' : 'span'
  const className = isBlock ? 'md-formula' : undefined
  const markup = isReady ? tryTo(() => typeset?.(tex, isBlock)) : undefined
  if (!markup) {
    return (
      <Element className={className}>
        <code>{tex}</code>
      </Element>
    )
  }
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the typesetter escapes the source and loads nothing
  return <Element className={className} dangerouslySetInnerHTML={{ __html: markup }} />
}

/** In characters. Typesetting longer formulas would noticeably block the page. */
const MAX_LENGTH = 3_000

const typesetter = lazyModule(async () => (await import('./katex')).renderMath)

/** The typesetter shows TeX errors in its markup, but still throws for some invalid input. */
function tryTo<Result>(action: () => Result): Result | undefined {
  try {
    return action()
  } catch {
    return undefined
  }
}
