export function isValidTimezone(name: string): boolean {
  if (!name.trim()) return false
  try {
    new Intl.DateTimeFormat('en-US', { timeZone: name.trim() })
    return true
  } catch {
    return false
  }
}

/** The zone to hand to a date formatter for a preference: none (the system's) for "auto" and for an unknown name. */
export function zoneOf(preference: string | undefined): string | undefined {
  if (!preference || preference === 'auto') return undefined
  return isValidTimezone(preference) ? preference.trim() : undefined
}
