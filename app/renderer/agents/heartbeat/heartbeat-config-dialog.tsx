import { useState } from 'react'
import { DataState } from '@/foundation/ui/data-state'
import { Dialog, DialogContent } from '@/foundation/ui/dialog'
import { Skeleton } from '@/foundation/ui/skeleton'
import { HeartbeatForm, HeartbeatFormHeader } from './heartbeat-form'
import type { HeartbeatState } from './use-heartbeat'

/** Takes what `useHeartbeat` gives as single properties: `{...heartbeat}`. */
export interface HeartbeatConfigDialogProps extends HeartbeatState {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The agent's own, which hold while the heartbeat names none. */
  agentProvider?: string
  agentModel?: string
  /** The workspace whose channels are offered; without it the connection's own. */
  tenantId?: string
}

/** Edits when an agent runs by itself, with what, and who hears of it. */
export function HeartbeatConfigDialog({ open, onOpenChange, ...props }: HeartbeatConfigDialogProps) {
  const [isStoring, setStoring] = useState(false)

  function closeAfter(storing: Promise<void>) {
    setStoring(true)
    storing
      // A toast has told of a failure; the dialog stays with every entry.
      .then(
        () => onOpenChange(false),
        () => {},
      )
      .finally(() => setStoring(false))
  }

  return (
    <Dialog open={open} onOpenChange={onOpenChange} saving={isStoring}>
      <DialogContent className="sm:max-w-2xl">
        {props.query.data === undefined ? (
          // Settings that aren't known can't be edited: those of a new heartbeat would replace them.
          <>
            <HeartbeatFormHeader />
            <DataState query={props.query} skeleton={<Skeleton className="h-96" />}>
              {() => null}
            </DataState>
          </>
        ) : (
          <HeartbeatForm {...props} isStoring={isStoring} onStore={closeAfter} onCancel={() => onOpenChange(false)} />
        )}
      </DialogContent>
    </Dialog>
  )
}
