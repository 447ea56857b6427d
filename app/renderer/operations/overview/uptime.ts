/** Formats a duration as "3d 4h", "1h 2m" or "5m", and an unknown one as "--". */
export function formatUptime(milliseconds: number | undefined): string {
  if (!milliseconds) return '--'
  const minutes = Math.floor(milliseconds / 60_000)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  if (days > 0) return `${days}d ${hours % 24}h`
  return hours > 0 ? `${hours}h ${minutes % 60}m` : `${minutes}m`
}
