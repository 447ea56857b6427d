import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { DataState } from '@/foundation/ui/data-state'
import { Dialog, DialogContent } from '@/foundation/ui/dialog'
import { Skeleton } from '@/foundation/ui/skeleton'
import { HeartbeatForm, HeartbeatFormHeader, type HeartbeatFormProps } from './heartbeat-form'

interface HeartbeatConfigDialogProps extends Omit<HeartbeatFormProps, 'onClose'> {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Edits when an agent runs automatically, with which model, and where the results are sent. */
export function HeartbeatConfigDialog({ open, onOpenChange, ...props }: HeartbeatConfigDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-2xl">
        <HeartbeatSettings {...props} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}

function HeartbeatSettings(props: HeartbeatFormProps) {
  const query = useFreshRecord(props.heartbeat.query)
  // The form needs the stored settings. Otherwise a save would replace them with the defaults of a new heartbeat.
  if (query.data !== undefined) return <HeartbeatForm {...props} />
  return (
    <>
      <HeartbeatFormHeader />
      <DataState query={query} skeleton={<Skeleton className="h-96" />}>
        {() => null}
      </DataState>
    </>
  )
}
