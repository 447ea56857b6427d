import { replaceEqualDeep } from '@tanstack/react-query'

/** Whether two inputs are equal in all their parts. A file is only the same as itself. */
export function isSameInput(one: unknown, other: unknown): boolean {
  return replaceEqualDeep(one, other) === one
}
