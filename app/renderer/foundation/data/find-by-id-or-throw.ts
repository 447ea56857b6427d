import { ApiError, ERROR_CODES } from '@/foundation/connection/api-error'

/**
 * Finds a record by id in a list, for endpoints that have no request for a single record. If it is missing, it throws
 * the same error as such a request would.
 */
export function findByIdOrThrow<Row extends { id?: string }>(rows: readonly Row[], id: string): Row {
  const row = rows.find((one) => one.id === id)
  if (!row) throw new ApiError(ERROR_CODES.NOT_FOUND, 'Not found')
  return row
}
