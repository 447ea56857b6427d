/** Formats the time of a message, with the date unless it is today. Returns undefined for an invalid time. */
export function formatTimestamp(raw: unknown, locale: string): { iso: string; label: string } | undefined {
  if (typeof raw !== 'number' && (typeof raw !== 'string' || !raw.trim())) return
  const date = new Date(raw)
  const isToday = date.toDateString() === new Date().toDateString()
  try {
    return {
      iso: date.toISOString(),
      label: date.toLocaleString(locale, {
        ...(!isToday && { day: '2-digit', month: '2-digit' }),
        hour: '2-digit',
        minute: '2-digit',
      }),
    }
  } catch {
    // The date is invalid, or the browser doesn't support the locale.
  }
}
