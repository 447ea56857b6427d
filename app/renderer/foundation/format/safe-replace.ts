/**
 * `text.replace` for tags that end in `closing`, such as `<media:image …>`. Prevents denial of service (ReDoS): an
 * untrusted text may contain thousands of opening tags without an end, and the pattern would scan the rest of the text
 * for each of them. So only the text up to the last `closing` is searched.
 */
export function safeReplace(
  text: string,
  closing: string,
  pattern: RegExp,
  replace: (...match: string[]) => string,
): string {
  const last = text.lastIndexOf(closing)
  if (last < 0) return text
  const end = last + closing.length
  return text.slice(0, end).replace(pattern, replace) + text.slice(end)
}
