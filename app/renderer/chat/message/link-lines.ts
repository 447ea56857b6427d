import { fileNameOf } from '@/markdown/file-links'

/** Lines that only link to a stored file are redundant when the message shows the file anyway. */

/** Removes the lines that only link to one of the given files. */
export function dropMediaLinkLines(content: string, fileNames: string[]): string {
  return dropLinkLines(content, ({ name, isAlone }) => isAlone && fileNames.includes(name))
}

/** Removes the lines that only link to a file which an earlier line already links to. */
export function dropRepeatedFileLinkLines(content: string): string {
  const seen = new Set<string>()
  return dropLinkLines(content, ({ name, path, text, isAlone }) => {
    if (!name) return false
    // A file may be stored under several paths. Reports with the same name in two folders differ in their link text.
    const keys = [path, `${text}/${name}`]
    const isRepeated = keys.some((key) => seen.has(key))
    for (const key of keys) seen.add(key)
    return isRepeated && isAlone
  })
}

interface FileLink {
  text: string
  /** Without the query. */
  path: string
  name: string
  /** The line contains nothing but this link. */
  isAlone: boolean
}

/** Only examines lines that link to a stored file, because this runs for every chunk of a streaming answer. */
function dropLinkLines(content: string, isDropped: (firstLink: FileLink) => boolean): string {
  let kept = ''
  let rest = 0
  let link = content.indexOf(STORED)
  while (link >= 0) {
    const start = content.lastIndexOf('\n', link) + 1
    const end = content.indexOf('\n', link)
    const next = end < 0 ? content.length : end + 1
    if (isDropped(linkAt(link - start, content.slice(start, next)))) {
      kept += content.slice(rest, start)
      rest = next
    }
    link = content.indexOf(STORED, next)
  }
  return kept + content.slice(rest)
}

/** The part of a Markdown link between its text and the path of a stored file. */
const STORED = '](/'

function linkAt(column: number, line: string): FileLink {
  const text = line.slice(line.lastIndexOf('[', column) + 1, column)
  const [path = ''] = /^[^)?\n]*/.exec(line.slice(column + 2)) ?? []
  return { text, path, name: fileNameOf(path), isAlone: LINK_ALONE.test(line.trim()) }
}

/** A link, an image or a linked image. */
const LINK_ALONE = /^(!?\[[^\]]*\]|\[!\[[^\]]*\]\(\/[^)]*\)\])\(\/[^)]*\)$/
