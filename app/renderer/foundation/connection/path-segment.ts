import { ApiError, ERROR_CODES } from './api-error'

/**
 * An id as one segment of a request path. Refuses what can't be one: an empty id would address the whole list,
 * and `.` or `..` another resource.
 */
export function pathSegment(id: string): string {
  if (id === '' || id === '.' || id === '..')
    throw new ApiError(ERROR_CODES.INVALID_REQUEST, `"${id}" is not an id that a request can name`)
  return encodeURIComponent(id)
}
