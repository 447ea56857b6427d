/**
 * `text.replace` for marks that end in `closing`, such as `<media:image …>`. Behind the last `closing` there is nothing
 * to find, but a stranger's text may hold thousands of beginnings there, and each would be read to the end of the text.
 */
export function replaceClosed(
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
