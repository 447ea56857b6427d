/** Whether a link leads to a stored file. Such links open a preview instead of a new tab. */
export function isFileLink(target: string): boolean {
  if (target.includes('/v1/files/')) return true
  return /^\.\.?\//.test(target) && FILE_LINK.test(target)
}

const FILE_LINK_EXTENSIONS =
  'png jpg jpeg gif webp svg bmp mp3 wav ogg flac aac m4a mp4 webm mkv avi mov pdf doc docx xls xlsx csv txt md json zip'.split(
    ' ',
  )

const FILE_LINK = endsWith(FILE_LINK_EXTENSIONS)

export type PreviewMediaKind = 'image' | 'audio' | 'video'

export function previewMediaKind(name: string): PreviewMediaKind | undefined {
  if (IMAGE.test(name)) return 'image'
  if (AUDIO.test(name)) return 'audio'
  return VIDEO.test(name) ? 'video' : undefined
}

const IMAGE = endsWith('jpg jpeg png gif webp svg bmp ico'.split(' '))
const AUDIO = endsWith('mp3 wav ogg flac aac m4a wma opus'.split(' '))
const VIDEO = endsWith('mp4 webm mkv avi mov wmv'.split(' '))

export function isTextPreviewableName(name: string): boolean {
  return TEXT.test(name)
}

const TEXT = endsWith(
  'md mdx markdown txt csv json yml yaml toml xml html css js jsx ts tsx py go rs rb java kt swift c cpp h sql sh bash log cfg ini conf'.split(
    ' ',
  ),
)

export function isMarkdownFileName(name: string): boolean {
  return MARKDOWN.test(name)
}

const MARKDOWN = endsWith(['md', 'mdx', 'markdown'])

/** The decoded last segment of a URL, without the query. Used as the name of the saved file. */
export function fileNameOf(url: string): string {
  const name = url.split('?')[0]?.split('/').at(-1) ?? ''
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}

function endsWith(extensions: string[]): RegExp {
  return new RegExp(`\\.(${extensions.join('|')})$`, 'i')
}
