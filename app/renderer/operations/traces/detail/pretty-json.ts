/** Written out for reading when it is a JSON object or list, else the text as it came. */
export function prettyJson(text: string): { text: string; isJson: boolean } {
  if (/^\s*(\{.*\}|\[.*\])\s*$/s.test(text)) {
    try {
      // A text that was cut off within a string ends here: looking for its strings would take very long.
      JSON.parse(text)
      // Ids of chats and people are often longer than a number can be: read as texts, they keep their last digits.
      const kept = text.replace(STRING_OR_NUMBER, (part) => (/^-?\d{16,}$/.test(part) ? `"${MARK}${part}"` : part))
      const written = JSON.stringify(JSON.parse(kept), null, 2)
      return { text: written.replace(MARKED, '$1'), isJson: true }
    } catch {
      // Cut off, or no JSON after all.
    }
  }
  return { text, isJson: false }
}

const STRING_OR_NUMBER = /"[^"\\]*(?:\\.[^"\\]*)*"|-?\d[\d.eE+-]*/gs
/** From the letters that no text uses. */
const MARK = '\uE0F1'
const MARKED = new RegExp(`"${MARK}(-?\\d+)"`, 'g')
