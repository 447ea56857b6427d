export type MediaTagKind = 'image' | 'audio' | 'video' | 'voice' | 'file' | 'document'

/**
 * Replaces the tags that channels put in place of files: `<media:image …>`, and `<media:voice>what was said</media:voice>`
 * with all that stands between. A closing tag that is left over has no kind.
 */
export function replaceMediaTags(text: string, replace: (kind?: MediaTagKind) => string): string {
  const closedText = text.slice(0, text.lastIndexOf('>') + 1)
  const tags = Array.from(closedText.matchAll(TAG), ({ 0: tag, 1: kind, 2: closedKind, index }) => ({
    kind: kind?.toLowerCase() as MediaTagKind | undefined,
    closes: closedKind?.toLowerCase(),
    isAlone: tag.endsWith('/>'),
    start: index,
    end: index + tag.length,
  }))

  // Read backwards, each tag knows at once where the next closing one of its kind ends.
  const closings = new Map<string, number>()
  for (const tag of tags.toReversed()) {
    if (tag.closes !== undefined) closings.set(tag.closes, tag.end)
    else if (tag.kind && !tag.isAlone) tag.end = closings.get(tag.kind) ?? tag.end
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
