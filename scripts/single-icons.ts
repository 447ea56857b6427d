import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const LIST = 'node_modules/lucide-react/dist/esm/lucide-react.mjs'

/**
 * Imports each icon from its own file. By the package's list of all 1,700 nobody could tell which screen needs which,
 * and the bundler would read them all.
 */
export function singleIcons(): Plugin {
  const files = new Map<string, string>()
  return {
    name: 'single-icons',
    apply: 'build',
    buildStart() {
      for (const [, names = '', file = ''] of readFileSync(LIST, 'utf8').matchAll(
        /^export \{([^}]*)\} from '\.\/(icons\/[\w-]+\.mjs)'/gm,
      ))
        for (const [, name = ''] of names.matchAll(/default as (\w+)/g)) files.set(name, file)
    },
    transform: {
      filter: { id: /\/app\/renderer\/.*\.tsx?$/, code: 'lucide-react' },
      handler: (code) => ({
        code: code.replace(/^import \{([^}]*)\} from ["']lucide-react["']/gm, (_, names: string) =>
          names
            .split(',')
            .filter((name) => name.trim())
            .map((given) => {
              const [name = '', local = name] = given.trim().split(' as ')
              const file = files.get(name)
              if (!file) throw new Error(`There is no icon "${name}"`)
              return `import ${local} from "lucide-react/dist/esm/${file}"`
            })
            .join(';'),
        ),
        map: null,
      }),
    },
  }
}
