import { type AriaAttributes, createContext, type ReactNode, use } from 'react'

const TitleContext = createContext<{ id?: string; text?: string }>({})

/**
 * Describes the controls of a row or a card by its title, so that screen reader users can distinguish twenty "Delete"
 * buttons. `ListRow` and `TableRow` do this by themselves; elsewhere put it around the controls. A control whose own
 * label ends with `text` isn't described again.
 */
export function DescribedBy({ id, text, children }: { id: string | undefined; text?: string; children: ReactNode }) {
  return <TitleContext value={{ id, text }}>{children}</TitleContext>
}

/** Returns the `aria-describedby` of a control: its own value, then the title of its row or card. */
export function useDescribedBy({
  'aria-describedby': own,
  'aria-label': label,
}: AriaAttributes = {}): string | undefined {
  const { id, text } = use(TitleContext)
  const isNamed = !!text && label?.endsWith(text)
  return [own, !isNamed && id].filter(Boolean).join(' ') || undefined
}

let clickedId: string | undefined

/**
 * Returns a function that runs a click handler. Mutations that the handler starts can name the row or card in their
 * toasts.
 */
export function useTrackedClick() {
  const { id } = use(TitleContext)
  return <Result,>(handler: () => Result): Result => {
    clickedId = id
    try {
      return handler()
    } finally {
      clickedId = undefined
    }
  }
}

/** Returns the title of the row or card whose click handler is running, if any. */
export function titleOfClickedRow(): string | undefined {
  return document.getElementById(clickedId ?? '')?.textContent?.trim()
}
