import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { TitledDialog, type TitledDialogProps } from '@/foundation/ui/titled-dialog'
import { FreshRecord } from './fresh-record'

interface EditDialogProps<Data> extends Omit<TitledDialogProps, 'children'> {
  query: UseQueryResult<Data>
  children: (record: Data) => ReactNode
}

/** A dialog with a form for an existing record, which is refetched each time the dialog opens. */
export function EditDialog<Data>({ query, children, ...dialog }: EditDialogProps<Data>) {
  return (
    <TitledDialog {...dialog}>
      <FreshRecord query={query}>{children}</FreshRecord>
    </TitledDialog>
  )
}
