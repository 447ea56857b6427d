import { ApiError, ERROR_CODES } from './api-error'

/**
 * Encodes an id as one segment of a request path. Throws for an empty id, which would address the whole list, and for
 * `.` and `..`, which would address another resource.
 */
export function pathSegment(id: string): string {
  if (id === '' || id === '.' || id === '..')
    throw new ApiError(ERROR_CODES.INVALID_REQUEST, `"${id}" is not a valid id`)
  return encodeURIComponent(id)
}
