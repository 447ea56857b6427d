import { ApiError, ERROR_CODES } from '@/foundation/connection/api-error'

/** The record with this id, where the server gives all of them or none. One that is gone is missing, as it would say. */
export function rowOf<Row extends { id?: string }>(rows: readonly Row[], id: string): Row {
  const row = rows.find((one) => one.id === id)
  if (!row) throw new ApiError(ERROR_CODES.NOT_FOUND, 'Not found')
  return row
}
