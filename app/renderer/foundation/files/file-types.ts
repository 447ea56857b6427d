/** The text after the last dot, in lower case; empty without one. */
export function getFileExtension(name: string): string {
  const dot = name.lastIndexOf('.')
  return dot < 0 ? '' : name.slice(dot + 1).toLowerCase()
}

export const CODE_EXTENSIONS: ReadonlySet<string> = words(
  'ts tsx js jsx py go json yaml yml toml sh bash css html sql rs rb java kt swift c cpp h xml graphql proto lua zig env',
)
export const IMAGE_EXTENSIONS: ReadonlySet<string> = words('jpg jpeg png gif webp svg ico bmp')
const AUDIO_EXTENSIONS = words('mp3 wav ogg flac m4a aac wma')
// Without "ts", which is TypeScript in a workspace, not a transport stream.
const VIDEO_EXTENSIONS = words('mp4 webm mov avi mkv wmv flv')
const PLAIN_TEXT_EXTENSIONS = words('md csv txt log cfg ini conf')

export function isImageFile(name: string): boolean {
  return IMAGE_EXTENSIONS.has(getFileExtension(name))
}

export function isAudioFile(name: string): boolean {
  return AUDIO_EXTENSIONS.has(getFileExtension(name))
}

export function isVideoFile(name: string): boolean {
  return VIDEO_EXTENSIONS.has(getFileExtension(name))
}

export function isTextPreviewable(name: string): boolean {
  const extension = getFileExtension(name)
  return CODE_EXTENSIONS.has(extension) || PLAIN_TEXT_EXTENSIONS.has(extension)
}

/** The name that the syntax highlighter uses for the extension's language. */
export function languageForExtension(extension: string): string {
  return LANGUAGES.get(extension) ?? extension
}

const LANGUAGES = new Map([
  ['ts', 'typescript'],
  ['js', 'javascript'],
  ['py', 'python'],
  ['rs', 'rust'],
  ['rb', 'ruby'],
  ['sh', 'bash'],
  ['yml', 'yaml'],
  ['kt', 'kotlin'],
  ['h', 'c'],
  ['proto', 'protobuf'],
])

const KIB = 1024

/** Larger files get a more prominent badge. */
export function sizeBadgeVariant(bytes: number): 'outline' | 'info' | 'warning' | 'destructive' {
  if (bytes < 100 * KIB) return 'outline'
  if (bytes < KIB * KIB) return 'info'
  return bytes < 10 * KIB * KIB ? 'warning' : 'destructive'
}

type MediaKind = 'image' | 'video' | 'audio' | 'code' | 'document'

export function mediaKindFromMime(type: string | undefined): MediaKind {
  const [main = '', sub = ''] = (type ?? '').toLowerCase().split(/[;/]/)
  if (main === 'image' || main === 'video' || main === 'audio') return main
  return SOURCE_TYPES.has(sub.trim().replace(/^x-/, '')) || /\+(json|xml)$/.test(sub) ? 'code' : 'document'
}

/** The MIME subtypes of source code and data, without the "x-" prefix. */
const SOURCE_TYPES = words(
  'json xml yaml toml html css javascript ecmascript typescript jsx tsx python go rust ruby java java-source kotlin swift c c++ csrc c++src sh shellscript sql graphql',
)

function words(text: string): Set<string> {
  return new Set(text.split(' '))
}
