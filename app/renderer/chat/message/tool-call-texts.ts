import { parseUrl } from '@/foundation/format/parse-url'
import type { ToolDetail } from '../chat-message'

/** The translation keys, in the namespace `common`, of names for well-known tools. */
export const TOOL_LABEL_KEYS = new Map([
  ['memory_search', 'toolLabelMemorySearch'],
  ['read_file', 'toolLabelReadFile'],
  ['write_file', 'toolLabelWriteFile'],
  ['datetime', 'toolLabelDateTime'],
  // One of the tools is registered with this spelling mistake.
  ['datettime', 'toolLabelDateTime'],
  ['mcp_composio.__COMPOSIO_MULTI_EXECUTE_TOOL', 'toolLabelComposioMultiExecute'],
] as const)

/** Makes a readable name: "mcp_shop.list_orders" becomes "List Orders". */
export function humanizeToolName(name: string): string {
  return name
    .slice(name.lastIndexOf('.') + 1)
    .replace(/^_{2,}/, '')
    .replaceAll('_', ' ')
    .replace(/(^|\s)\S/g, (start) => start.toUpperCase())
}

/** Summarizes a call by its most meaningful argument, such as a path or a query. */
export function toolCallSubtitle(toolArguments: ToolDetail['arguments']): string | undefined {
  for (const [name, shorten] of SUBTITLES) {
    const value = toolArguments?.[name]
    if (typeof value !== 'string' || !value.trim()) continue
    const text = shorten(value.trim())
    return text.length > 52 ? `${text.slice(0, 49)}...` : text
  }
  return undefined
}

const SUBTITLES: [name: string, shorten: (value: string) => string][] = [
  ['path', lastTwoSegments],
  ['command', unchanged],
  ['query', unchanged],
  ['url', withoutProtocol],
  ['name', unchanged],
  ['prompt', unchanged],
]

function unchanged(value: string): string {
  return value
}

function lastTwoSegments(path: string): string {
  const segments = path.replaceAll('\\', '/').split('/').filter(Boolean)
  return segments.length > 2 ? segments.slice(-2).join('/') : path
}

function withoutProtocol(text: string): string {
  const url = parseUrl(text)
  return url ? url.hostname + (url.pathname === '/' ? '' : url.pathname) : text
}
