/** "122,000" in English, "122.000" and "1,5" in Vietnamese. */
export function formatNumber(value: number, language: string): string {
  // A shortcut for numbers that both languages write alike. The first screen mostly has such numbers, and creating the
  // browser's first formatter takes 5 to 10 ms.
  if (Number.isInteger(value) && value >= 0 && value < 1000) return String(value)
  // Cached, because creating a formatter costs far more than using it, and a list shows hundreds of numbers.
  const known = formatters.get(language) ?? new Intl.NumberFormat(language, { maximumFractionDigits: 20 })
  formatters.set(language, known)
  return known.format(value)
}

const formatters = new Map<string, Intl.NumberFormat>()

/** "950", "1.2K", "3.4M" */
export function formatCount(count: number | null | undefined): string {
  if (!count) return '0'
  if (count >= 1_000_000) return `${(count / 1_000_000).toFixed(1)}M`
  if (count >= 1000) return `${(count / 1000).toFixed(1)}K`
  return String(count)
}

/** "0 B", "12.5 KB", up to GB. */
export function formatBytes(bytes: number | null | undefined): string {
  return inUnits(bytes, ['B', 'KB', 'MB', 'GB'])
}

/** Like `formatBytes`, but with MB as the largest unit. */
export function formatFileSize(bytes: number | null | undefined): string {
  return inUnits(bytes, ['B', 'KB', 'MB'])
}

/** Always uses KB, even for very small and very large sizes: "0.3 KB", "51200.0 KB". */
export function formatKilobytes(bytes: number, decimals = 1): string {
  return `${(bytes / 1024).toFixed(decimals)} KB`
}

function inUnits(bytes: number | null | undefined, units: string[]): string {
  if (!bytes || !(bytes > 0)) return '0 B'
  let value = bytes
  let unit = 0
  while (value >= 1024 && unit < units.length - 1) {
    value /= 1024
    unit += 1
  }
  return `${unit === 0 ? value : value.toFixed(1)} ${units[unit]}`
}

/** Removes the prefix of a version for comparisons: "v1.4.0" and "1.4.0" are the same. */
export function normalizeVersion(version: string): string {
  return version.trim().replace(/^v/i, '')
}
