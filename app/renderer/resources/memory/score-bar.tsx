/** How well a search result matches. A `score` of 1 is a full match. */
export function MemoryScoreBar({ score }: { score: number | null | undefined }) {
  const percent = Math.min(100, Math.round((score ?? 0) * 100))
  return (
    <span className="inline-flex items-center gap-1.5 text-muted-foreground text-xs tabular-nums">
      <span aria-hidden className="h-1.5 w-14 overflow-hidden rounded-full bg-muted">
        <span className="block h-full rounded-full bg-primary" style={{ width: `${Math.max(0, percent)}%` }} />
      </span>
      {percent}%
    </span>
  )
}
