import { fileNameOf } from '@/markdown/file-links'

/** Lines that are nothing but a link to a stored file repeat what the message shows as a file anyway. */

/** Leaves out the lines that only link to one of the given files. */
export function dropMediaLinkLines(content: string, fileNames: string[]): string {
  return dropLinkLines(content, ({ name, isAlone }) => isAlone && fileNames.includes(name))
}

/** Leaves out the lines that only link to a file which an earlier line has linked to. */
export function dropRepeatedFileLinkLines(content: string): string {
  const seen = new Set<string>()
  return dropLinkLines(content, ({ name, path, text, isAlone }) => {
    if (!name) return false
    // One file may lie under several paths. Two reports of one name in two folders are told apart by what they're called.
    const signs = [path, `${text}/${name}`]
    const isRepeated = signs.some((sign) => seen.has(sign))
    for (const sign of signs) seen.add(sign)
    return isRepeated && isAlone
  })
}

interface FileLink {
  text: string
  /** Without the query. */
  path: string
  name: string
  /** There is nothing else in its line. */
  isAlone: boolean
}

/** Looks only at lines that link to a stored file, since an answer comes here with every piece that arrives of it. */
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

/** Between the text and the address of a link to a stored file. */
const STORED = '](/'

function linkAt(column: number, line: string): FileLink {
  const text = line.slice(line.lastIndexOf('[', column) + 1, column)
  const [path = ''] = /^[^)?\n]*/.exec(line.slice(column + 2)) ?? []
  return { text, path, name: fileNameOf(path), isAlone: LINK_ALONE.test(line.trim()) }
}

/** A link, a picture, or a picture that is a link. */
const LINK_ALONE = /^(!?\[[^\]]*\]|\[!\[[^\]]*\]\(\/[^)]*\)\])\(\/[^)]*\)$/
