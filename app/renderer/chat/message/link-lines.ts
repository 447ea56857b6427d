/** Lines that are nothing but a link to a stored file repeat what the message shows as a file anyway. */

/** Leaves out the lines that only link to one of the given files. */
export function dropMediaLinkLines(content: string, fileNames: string[]): string {
  return content
    .split('\n')
    .filter((line) => !isLinkLine(line) || !fileNames.includes(linkTargetBasename(line)))
    .join('\n')
}

/** Leaves out the lines that only link to a file which an earlier line has linked to. */
export function dropRepeatedFileLinkLines(content: string): string {
  // An answer comes here with every piece of it.
  if (!content.includes('](/')) return content
  const lines = content.split('\n')
  const firstLines = new Map<string, number>()
  for (const [index, line] of lines.entries()) {
    const name = line.includes('](/') ? linkTargetBasename(line) : ''
    if (!firstLines.has(name)) firstLines.set(name, index)
  }
  return lines
    .filter((line, index) => {
      const name = isLinkLine(line) ? linkTargetBasename(line) : ''
      return !name || firstLines.get(name) === index
    })
    .join('\n')
}

function isLinkLine(line: string): boolean {
  return /^!?\[.*\]\(\/.*\)$/.test(line.trim())
}

/** The file name of the first link to a stored file in a line. */
function linkTargetBasename(line: string): string {
  const [, target = ''] = /\]\((\/[^)]*)/.exec(line) ?? []
  return target.split('?')[0]?.split('/').at(-1) ?? ''
}
