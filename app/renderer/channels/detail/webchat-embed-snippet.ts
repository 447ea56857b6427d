/**
 * The script tag that adds the chat to a website. Undefined if the dashboard has no web origin, as in the desktop app.
 */
export function buildWebchatEmbedSnippet(channelId: string, dashboard: string): string | undefined {
  const { protocol, origin } = new URL(dashboard)
  if (protocol !== 'https:' && protocol !== 'http:') return undefined
  const source = new URL('/webchat-loader.js', origin).href
  const attributes = { 'data-api-origin': origin, src: source, 'data-channel': channelId }
  const written = Object.entries(attributes).map(([name, value]) => `${name}="${escapeHtmlAttribute(value)}"`)
  return `<script ${written.join(' ')} defer></script>`
}

const ENTITIES: Record<string, string> = { '&': '&amp;', '"': '&quot;', '<': '&lt;', '>': '&gt;' }

function escapeHtmlAttribute(text: string): string {
  return text.replace(/[&"<>]/g, (letter) => ENTITIES[letter] ?? letter)
}
