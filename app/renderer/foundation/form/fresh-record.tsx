import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { DataState } from '@/foundation/ui/data-state'
import { Skeleton } from '@/foundation/ui/skeleton'
import { useFreshRecord } from './use-fresh-record'

interface FreshRecordProps<Data> {
  query: UseQueryResult<Data>
  skeleton?: ReactNode
  children: (record: Data) => ReactNode
}

/**
 * `useFreshRecord` for a form in a dialog. It stands within the window, so that each opening reads the record again:
 *
 *   <DialogContent>
 *     <FreshRecord query={useCustomer(id)}>{(customer) => <CustomerForm customer={customer} />}</FreshRecord>
 */
export function FreshRecord<Data>({ query, skeleton, children }: FreshRecordProps<Data>) {
  return (
    <DataState query={useFreshRecord(query)} skeleton={skeleton ?? <Skeleton className="h-72" />}>
      {children}
    </DataState>
  )
}
