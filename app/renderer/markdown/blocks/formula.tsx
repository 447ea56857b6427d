import { onDemand, useOnDemand } from './on-demand'

interface FormulaProps {
  tex: string
  isBlock?: boolean
  /** Its end is still to come: half a formula would only show an error. */
  isOpen?: boolean
}

/** A TeX formula. It shows its source until it is complete and the typesetter has loaded, and so does a very long one. */
export function Formula({ tex, isBlock = false, isOpen = false }: FormulaProps) {
  const isReady = !isOpen && tex.length <= LONGEST
  const typeset = useOnDemand(typesetter, isReady)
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

/** Setting more would hold up the page for longer than one notices. */
const LONGEST = 3_000

const typesetter = onDemand(async () => (await import('./typesetter')).typeset)

/** The typesetter reports wrong TeX in its markup, but still throws at some broken input. */
function tryTo<Result>(action: () => Result): Result | undefined {
  try {
    return action()
  } catch {
    return undefined
  }
}
