import { type ReactNode, useEffect, useState } from 'react'
import { AfterPress } from './after-press'
import { ErrorBoundary } from './error-boundary'
import { TabsContent } from './tabs'

/**
 * A `TabsContent` that stays once it was opened, with what was typed in it. A fault in one takes nothing from the
 * others.
 */
export function LastingTab({ value, children }: { value: string; children: ReactNode }) {
  const [wasOpened, setOpened] = useState(false)
  return (
    <TabsContent value={value} keepMounted={wasOpened}>
      <Opened tell={setOpened} />
      <ErrorBoundary>
        <AfterPress>{children}</AfterPress>
      </ErrorBoundary>
    </TabsContent>
  )
}

function Opened({ tell }: { tell: (isOpened: true) => void }) {
  useEffect(() => tell(true), [tell])
  return null
}
