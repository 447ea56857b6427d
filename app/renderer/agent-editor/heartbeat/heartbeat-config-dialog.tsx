import { DataState } from '@/foundation/ui/data-state'
import { Dialog, DialogContent } from '@/foundation/ui/dialog'
import { Skeleton } from '@/foundation/ui/skeleton'
import { HeartbeatForm, HeartbeatFormHeader, type HeartbeatFormProps } from './heartbeat-form'

interface HeartbeatConfigDialogProps extends Omit<HeartbeatFormProps, 'onClose'> {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Edits when an agent runs by itself, with what, and who hears of it. */
export function HeartbeatConfigDialog({ open, onOpenChange, ...props }: HeartbeatConfigDialogProps) {
  const { query } = props.heartbeat
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-2xl">
        {query.data === undefined ? (
          // Settings that aren't known can't be edited: those of a new heartbeat would replace them.
          <>
            <HeartbeatFormHeader />
            <DataState query={query} skeleton={<Skeleton className="h-96" />}>
              {() => null}
            </DataState>
          </>
        ) : (
          <HeartbeatForm {...props} onClose={() => onOpenChange(false)} />
        )}
      </DialogContent>
    </Dialog>
  )
}
