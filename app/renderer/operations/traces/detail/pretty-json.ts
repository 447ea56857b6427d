/** Formats a JSON object or array. Any other text is returned unchanged. */
export function prettyJson(text: string): { text: string; isJson: boolean } {
  if (/^\s*(\{.*\}|\[.*\])\s*$/s.test(text)) {
    try {
      // Throws for truncated JSON. Otherwise the regular expression below could take very long on an unclosed string.
      JSON.parse(text)
      // Ids are often too large for a JavaScript number. As strings, they keep their last digits.
      const kept = text.replace(STRING_OR_NUMBER, (part) => (/^-?\d{16,}$/.test(part) ? `"${MARK}${part}"` : part))
      const written = JSON.stringify(JSON.parse(kept), null, 2)
      return { text: written.replace(MARKED, '$1'), isJson: true }
    } catch {
      // Truncated, or not JSON.
    }
  }
  return { text, isJson: false }
}

const STRING_OR_NUMBER = /"[^"\\]*(?:\\.[^"\\]*)*"|-?\d[\d.eE+-]*/gs
/** A private-use character, which no real text contains. */
const MARK = '\uE0F1'
const MARKED = new RegExp(`"${MARK}(-?\\d+)"`, 'g')
