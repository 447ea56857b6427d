import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { DataState } from '@/foundation/ui/data-state'
import { FormSkeleton } from '@/foundation/ui/skeleton'
import { useFreshRecord } from './use-fresh-record'

interface FreshRecordProps<Data> {
  query: UseQueryResult<Data>
  children: (record: Data) => ReactNode
}

/**
 * `useFreshRecord` for a form in a dialog. Render it inside the dialog, so that each opening refetches the record:
 *
 *   <TitledDialog {...dialog} title={…}>
 *     <FreshRecord query={useCustomer(id)}>{(customer) => <CustomerForm customer={customer} />}</FreshRecord>
 */
export function FreshRecord<Data>({ query, children }: FreshRecordProps<Data>) {
  const fresh = useFreshRecord(query)
  // `DataState` would show the skeleton only after a delay. Until then the dialog would be empty.
  if (fresh.data === undefined && !fresh.error) return <FormSkeleton />
  return (
    <DataState query={fresh} skeleton={<FormSkeleton />}>
      {children}
    </DataState>
  )
}
