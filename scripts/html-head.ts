import { createHash } from 'node:crypto'
import { join } from 'node:path'
import { build, type HtmlTagDescriptor, type Plugin, type Rolldown } from 'vite'
import type { FirstFiles } from '../app/renderer/shell/inline-bootstrap.ts'
import { listScreens } from './screen-list.ts'

const ROOT = join(import.meta.dirname, '../app/renderer')

/**
 * The content security policy of the built pages. Scripts may only come from the dashboard's own files, apart from the
 * inline script whose hash is added. `eval` is forbidden. The development server needs inline scripts and `eval`, so it
 * has no policy.
 */
const POLICY = {
  'default-src': "'self'",
  // Formulas and diagrams contain inline styles.
  'style-src': "'self' 'unsafe-inline'",
  'font-src': "'self' data:",
  'img-src': "'self' data: blob: https:",
  'media-src': "'self' data: blob: https:",
  // The desktop app's backend and archives can have other origins. An HTTPS page still can't load anything over HTTP.
  'connect-src': "'self' data: blob: https: http: wss:",
  'worker-src': "'self' blob:",
  'frame-src': "'self' blob:",
  'object-src': "'none'",
  'base-uri': "'none'",
  'form-action': "'self'",
}

/**
 * Adds the inline script to the HTML document, with the names of the files that each path needs first. Also adds the
 * content security policy, before everything else.
 */
export function htmlHead(): Plugin {
  return {
    name: 'document-head',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle, filename }) {
        const isDashboard = filename.endsWith('/index.html')
        const [stylesheet = '', styles] = (isDashboard && bundle && STYLESHEET.exec(html)) || []
        const script = isDashboard ? await firstScript(bundle && { styles, ...(await firstFiles(bundle)) }) : ''
        // Vite lists each file after its imports. The order is reversed, so that the largest file is requested first,
        // over the connection that is already open. The app starts with these files, so they precede all others.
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
      rolldownOptions: { input: join(ROOT, 'shell/inline-bootstrap.ts'), output: { format: 'iife' } },
    },
  })) as Rolldown.RolldownOutput
  return output[0].code.trim()
}

/** See `shell/inline-bootstrap.ts`. */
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
    // Fixed segments take precedence over parameters.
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

/** Returns a regular expression. That of "/chat/:sessionKey?" also matches "/chat". */
function patternOf(path: string): string {
  return `^${path.replace(/\/:\w+\?/, '(/[^/]+)?').replace(/:\w+/g, '[^/]+')}/?$`
}
