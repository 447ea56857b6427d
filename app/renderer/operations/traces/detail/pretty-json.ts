/** Written out for reading when it is a JSON object or list, else the text as it came. */
export function prettyJson(text: string): { text: string; isJson: boolean } {
  if (/^\s*(\{.*\}|\[.*\])\s*$/s.test(text)) {
    try {
      return { text: JSON.stringify(JSON.parse(text), null, 2), isJson: true }
    } catch {
      // Cut off, or no JSON after all.
    }
  }
  return { text, isJson: false }
}
