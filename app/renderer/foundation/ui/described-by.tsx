import { type AriaAttributes, createContext, type ReactNode, use } from 'react'

const Title = createContext<{ id?: string; text?: string }>({})

/**
 * Around the controls of a row or a card: each is described by the title of that id, so that twenty times "Delete" can be
 * told apart by ear. `ListRow` and `TableRow` do it by themselves; a window begins without one. A control whose own
 * label ends with the `text` of the title says it only once.
 */
export function DescribedBy({ id, text, children }: { id: string | undefined; text?: string; children: ReactNode }) {
  return <Title value={{ id, text }}>{children}</Title>
}

/** The `aria-describedby` of a control: its own, and then whose it is. */
export function useDescribedBy({
  'aria-describedby': own,
  'aria-label': label,
}: AriaAttributes = {}): string | undefined {
  const { id, text } = use(Title)
  const isNamed = !!text && label?.endsWith(text)
  return [own, !isNamed && id].filter(Boolean).join(' ') || undefined
}

let pressedId: string | undefined

/** Makes a press known as one of its row or card, for the toast that tells how it went. */
export function useKnownPress() {
  const { id } = use(Title)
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
