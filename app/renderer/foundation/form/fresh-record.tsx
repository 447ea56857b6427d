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
 * `useFreshRecord` for a form in a dialog. It stands within the window, so that each opening reads the record again:
 *
 *   <TitledDialog {...window} title={…}>
 *     <FreshRecord query={useCustomer(id)}>{(customer) => <CustomerForm customer={customer} />}</FreshRecord>
 */
export function FreshRecord<Data>({ query, children }: FreshRecordProps<Data>) {
  const fresh = useFreshRecord(query)
  // At once, or the window would open without a body, and grow as it appears.
  if (fresh.data === undefined && !fresh.error) return <FormSkeleton />
  return (
    <DataState query={fresh} skeleton={<FormSkeleton />}>
      {children}
    </DataState>
  )
}
