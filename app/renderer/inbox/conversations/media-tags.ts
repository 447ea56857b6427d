export type MediaTagKind = 'image' | 'audio' | 'video' | 'voice' | 'file' | 'document'

/**
 * Replaces the tags that channels insert for files, such as `<media:image …>`. An element with content, such as
 * `<media:voice>transcript</media:voice>`, is replaced as a whole. A closing tag without an opening one has no kind.
 */
export function replaceMediaTags(text: string, replace: (kind?: MediaTagKind) => string): string {
  const closedText = text.slice(0, text.lastIndexOf('>') + 1)
  const tags = Array.from(closedText.matchAll(TAG), ({ 0: tag, 1: kind, 2: closedKind, index }) => ({
    kind: kind?.toLowerCase() as MediaTagKind | undefined,
    closes: closedKind?.toLowerCase(),
    isSelfClosing: tag.endsWith('/>'),
    start: index,
    end: index + tag.length,
  }))

  // Iterating backwards finds the next closing tag of each kind in linear time.
  const closings = new Map<string, number>()
  for (const tag of tags.toReversed()) {
    if (tag.closes !== undefined) closings.set(tag.closes, tag.end)
    else if (tag.kind && !tag.isSelfClosing) tag.end = closings.get(tag.kind) ?? tag.end
  }

  let replaced = ''
  let end = 0
  for (const tag of tags) {
    if (tag.start < end) continue
    replaced += text.slice(end, tag.start) + replace(tag.kind)
    end = tag.end
  }
  return replaced + text.slice(end)
}

const TAG = /<media:(image|audio|video|voice|file|document)\b[^>]*>|<\/media:([^>]*)>/gi
