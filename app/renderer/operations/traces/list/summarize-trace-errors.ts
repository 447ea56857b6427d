import type { TraceError } from '../trace'

/** Key figures for one page of errors. */
export function summarizeTraceErrors(errors: TraceError[]) {
  const counts = new Map<string, number>()
  for (const { tool_name } of errors) if (tool_name) counts.set(tool_name, (counts.get(tool_name) ?? 0) + 1)
  let [topTool, topToolCount] = ['', 0]
  // If several tools have the same count, the first one on the page is used.
  for (const [tool, count] of counts) if (count > topToolCount) [topTool, topToolCount] = [tool, count]
  // The timestamps have the same format, so sorting them as strings sorts them by time.
  const latestAt = errors
    .map(({ created_at }) => created_at)
    .sort()
    .at(-1)
  return { topTool, topToolCount, latestAt }
}
