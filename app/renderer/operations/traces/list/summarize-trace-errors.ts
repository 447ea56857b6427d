import type { TraceError } from '../trace'

/** What stands out on one page of errors. */
export function summarizeTraceErrors(errors: TraceError[]) {
  const counts = new Map<string, number>()
  for (const { tool_name } of errors) if (tool_name) counts.set(tool_name, (counts.get(tool_name) ?? 0) + 1)
  let [topTool, topToolCount] = ['', 0]
  // Of equal ones the first on the page stays.
  for (const [tool, count] of counts) if (count > topToolCount) [topTool, topToolCount] = [tool, count]
  // The server writes all times in one form, whose order as text is that in time.
  const latestAt = errors
    .map(({ created_at }) => created_at)
    .sort()
    .at(-1)
  return { topTool, topToolCount, latestAt }
}
