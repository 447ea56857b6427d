import { type ReactNode, useEffect, useState } from 'react'
import { DeferredContent } from './deferred-content'
import { ErrorBoundary } from './error-boundary'
import { TabsContent } from './tabs'

/**
 * A `TabsContent` that stays mounted after it was first opened, so that unsaved input in it is kept. An error in one
 * tab doesn't affect the others.
 */
export function KeepMountedTab({ value, children }: { value: string; children: ReactNode }) {
  const [wasOpened, setOpened] = useState(false)
  return (
    <TabsContent value={value} keepMounted={wasOpened}>
      <Opened onOpened={setOpened} />
      <ErrorBoundary>
        <DeferredContent>{children}</DeferredContent>
      </ErrorBoundary>
    </TabsContent>
  )
}

/** Reports that the tab was opened: until then, its panel isn't rendered. */
function Opened({ onOpened }: { onOpened: (isOpened: true) => void }) {
  useEffect(() => onOpened(true), [onOpened])
  return null
}
