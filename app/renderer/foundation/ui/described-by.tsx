import { createContext, type ReactNode, use } from 'react'

const TitleId = createContext<string | undefined>(undefined)

/**
 * Around the controls of a row or a card: each is described by the title of that id, so that twenty times "Delete" can be
 * told apart by ear. `ListRow` and `TableRow` do it by themselves; a window begins without one.
 */
export function DescribedBy({ id, children }: { id: string | undefined; children: ReactNode }) {
  return <TitleId value={id}>{children}</TitleId>
}

/** The `aria-describedby` of a control: its own, and then whose it is. */
export function useDescribedBy(own?: string): string | undefined {
  return [own, use(TitleId)].filter(Boolean).join(' ') || undefined
}

let pressedId: string | undefined

/** Makes a press known as one of its row or card, for the toast that tells how it went. */
export function useKnownPress() {
  const id = use(TitleId)
  return <Result,>(press: () => Result): Result => {
    pressedId = id
    try {
      return press()
    } finally {
      pressedId = undefined
    }
  }
}

/** The title of the row or card whose control is being pressed right now. */
export function titleOfPressed(): string | undefined {
  return document.getElementById(pressedId ?? '')?.textContent?.trim()
}
