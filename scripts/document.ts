import { createHash } from 'node:crypto'
import { basename, join } from 'node:path'
import { build, type HtmlTagDescriptor, type Plugin, type Rolldown } from 'vite'

const ROOT = join(import.meta.dirname, '../app/renderer')

/** The modules that a screen begins with. */
export interface Beginning {
  /** Of its address, which is empty for those who must sign in first. */
  pattern: string
  page: string
  texts: { en: string[]; vi: string[] }
}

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
export function documentHead(beginnings: () => Beginning[]): Plugin {
  return {
    name: 'document-head',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle, filename }) {
        const isDashboard = filename.endsWith('/index.html')
        const [stylesheet = '', styles] = (isDashboard && bundle && STYLESHEET.exec(html)) || []
        const script = isDashboard ? await firstScript(bundle && { styles, ...firstFiles(bundle, beginnings()) }) : ''
        // What is asked for first has a connection to itself: the largest file, which starts everything.
        const [, start] = /<script type="module"[^>]* src="(\/assets\/[^"]+)"/.exec(html) ?? []
        const first = [
          start && `<link rel="modulepreload" crossorigin href="${start}">`,
          script && `<script>${script}</script>`,
        ]
        return {
          html: html
            .replace(stylesheet, '')
            .replace(/(?=<script type="module")/, () => first.filter(Boolean).join('\n    ')),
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
function firstFiles(bundle: Rolldown.OutputBundle, beginnings: Beginning[]) {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const chunkOf = new Map(
    chunks.flatMap((chunk) => [...chunk.moduleIds, chunk.facadeModuleId ?? ''].map((id) => [id, chunk] as const)),
  )
  const initial = closureOf(chunks.filter((chunk) => chunk.isEntry))

  const files: string[] = []
  const numberOf = (file: string) => {
    if (!files.includes(file)) files.push(file)
    return files.indexOf(file)
  }
  const filesOf = (modules: string[]) => {
    const needed = [...closureOf(modules.flatMap((id) => chunkOf.get(id) ?? []))].filter((chunk) => !initial.has(chunk))
    return needed.flatMap((chunk) => [chunk.fileName, ...(chunk.viteMetadata?.importedCss ?? [])]).map(numberOf)
  }
  function closureOf(from: Rolldown.OutputChunk[]) {
    const all = new Set(from)
    for (const chunk of all)
      for (const name of chunk.imports) {
        const imported = bundle[name]
        if (imported?.type === 'chunk') all.add(imported)
      }
    return all
  }
  const screens = beginnings.map(({ pattern, page, texts }) => [
    pattern,
    filesOf([page]),
    { en: filesOf(texts.en), vi: filesOf(texts.vi) },
  ])
  return { files: files.map((file) => basename(file)), screens }
}
