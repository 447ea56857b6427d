export function isValidTimezone(name: string): boolean {
  if (!name.trim()) return false
  try {
    new Intl.DateTimeFormat('en-US', { timeZone: name.trim() })
    return true
  } catch {
    return false
  }
}

/**
 * Converts the time zone preference to an option of `Intl.DateTimeFormat`. "auto" and unknown names return undefined,
 * which stands for the system's zone.
 */
export function resolveTimezone(preference: string | undefined): string | undefined {
  if (!preference || preference === 'auto') return undefined
  return isValidTimezone(preference) ? preference.trim() : undefined
}
