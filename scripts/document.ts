import { createHash } from 'node:crypto'
import { join } from 'node:path'
import { build, type HtmlTagDescriptor, type Plugin, type Rolldown } from 'vite'
import type { FirstFiles } from '../app/renderer/shell/before-all.ts'
import { listScreens } from './screen-list.ts'

const ROOT = join(import.meta.dirname, '../app/renderer')

/**
 * What a built page may load and run. Scripts come from the dashboard's own files only, and from the one within the page
 * whose hash is named; none are made from text. The development server needs both, so it goes without.
 */
const POLICY = {
  'default-src': "'self'",
  // Formulas and diagrams carry their styles with them.
  'style-src': "'self' 'unsafe-inline'",
  'font-src': "'self' data:",
  'img-src': "'self' data: blob: https:",
  'media-src': "'self' data: blob: https:",
  // The desktop's backend is elsewhere, and so may archives be. A page on https loads nothing by http all the same.
  'connect-src': "'self' data: blob: https: http: wss:",
  'worker-src': "'self' blob:",
  'frame-src': "'self' blob:",
  'object-src': "'none'",
  'base-uri': "'none'",
  'form-action': "'self'",
}

/**
 * Puts the first script into the document, with the names of the files that each address begins with, and the policy
 * above everything.
 */
export function documentHead(): Plugin {
  return {
    name: 'document-head',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle, filename }) {
        const isDashboard = filename.endsWith('/index.html')
        const [stylesheet = '', styles] = (isDashboard && bundle && STYLESHEET.exec(html)) || []
        const script = isDashboard ? await firstScript(bundle && { styles, ...(await firstFiles(bundle)) }) : ''
        // Vite lists each file after those that it imports. The largest one, which holds the start, comes first: the first
        // request uses the connection that is already open. The app starts with these files, so they precede all others.
        const preloads = html.match(PRELOAD) ?? []
        return {
          html: html
            .replace(stylesheet, '')
            .replace(PRELOAD, '')
            .replace(ENTRY, (entry) => [...preloads.reverse(), entry, script && `<script>${script}</script>`].join('')),
          tags: bundle ? [policyTag(script)] : [],
        }
      },
    },
  }
}

function policyTag(script: string): HtmlTagDescriptor {
  const hash = script && ` 'sha256-${createHash('sha256').update(script).digest('base64')}'`
  const content = Object.entries({ ...POLICY, 'script-src': `'self'${hash}` })
    .map((rule) => rule.join(' '))
    .join('; ')
  return { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content }, injectTo: 'head-prepend' }
}

const PRELOAD = /<link rel="modulepreload"[^>]*>\s*/g
const ENTRY = /<script type="module".*?<\/script>/
const STYLESHEET = /<link rel="stylesheet"[^>]* href="([^"]+)">\s*/

async function firstScript(files: object | undefined): Promise<string> {
  const { output } = (await build({
    configFile: false,
    root: ROOT,
    publicDir: false,
    logLevel: 'error',
    resolve: { tsconfigPaths: true },
    define: { FIRST_FILES: JSON.stringify(files) ?? 'undefined' },
    build: {
      write: false,
      modulePreload: false,
      rolldownOptions: { input: join(ROOT, 'shell/before-all.ts'), output: { format: 'iife' } },
    },
  })) as Rolldown.RolldownOutput
  return output[0].code.trim()
}

/** See `shell/before-all.ts`. */
async function firstFiles(bundle: Rolldown.OutputBundle): Promise<Omit<FirstFiles, 'styles'>> {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const initial = withImports(chunks.filter((chunk) => chunk.isEntry))
  function withImports(from: Rolldown.OutputChunk[]) {
    const all = new Set(from)
    for (const { imports } of all) for (const chunk of chunks) if (imports.includes(chunk.fileName)) all.add(chunk)
    return all
  }
  const filesOf = (file: string) =>
    [...withImports(chunks.filter((chunk) => chunk.facadeModuleId === file))]
      .filter((chunk) => !initial.has(chunk))
      .flatMap((chunk) => [chunk.fileName, ...(chunk.viteMetadata?.importedCss ?? [])])

  const screens = (await listScreens()).flatMap(({ path, page }) =>
    [path].flat().map((one) => ({ path: one, files: page ? filesOf(page) : [] })),
  )
  return {
    // Fixed segments win over parameters.
    screens: screens
      .sort((one, other) => (one.path.replaceAll(':', '~') < other.path.replaceAll(':', '~') ? -1 : 1))
      .map(({ path, files }) => [patternOf(path), files]),
    startTexts: {
      en: filesOf(join(ROOT, 'foundation/texts/start-texts.en.ts')),
      vi: filesOf(join(ROOT, 'foundation/texts/start-texts.vi.ts')),
    },
    allTexts: {
      en: filesOf(join(ROOT, 'foundation/texts/all-texts.en.ts')),
      vi: filesOf(join(ROOT, 'foundation/texts/all-texts.vi.ts')),
    },
  }
}

/** "/chat/:sessionKey?" also serves "/chat". */
function patternOf(path: string): string {
  return `^${path.replace(/\/:\w+\?/, '(/[^/]+)?').replace(/:\w+/g, '[^/]+')}/?$`
}
