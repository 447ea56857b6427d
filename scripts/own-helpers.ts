import type { Plugin } from 'vite'

/**
 * The bundler keeps its few helpers in a file of their own, for which all others would wait. So each that needs them has
 * a copy.
 */
export function ownHelpers(): Plugin {
  return {
    name: 'own-helpers',
    apply: 'build',
    generateBundle: {
      order: 'pre',
      handler(_, bundle) {
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
        const helpers = chunks.find(({ name }) => name === 'rolldown-runtime')
        if (!helpers) return
        const body = helpers.code.replace(/export\s*\{([^}]*)\};?\s*$/, (_, names: string) => {
          const entries = names.split(',').map((name) => name.trim().split(' as ').reverse().join(':'))
          return `return{${entries.join()}}`
        })
        for (const chunk of chunks) {
          if (!chunk.imports.includes(helpers.fileName)) continue
          chunk.code = chunk.code.replace(
            /import\s*\{([^}]*)\}\s*from\s*"\.\/rolldown-runtime-[^"]+";/,
            (_, names: string) => `const{${names.replaceAll(' as ', ':')}}=(()=>{${body}})();`,
          )
          if (chunk.code.includes('./rolldown-runtime-')) throw new Error(`${chunk.fileName} imports helpers otherwise`)
          chunk.imports = chunk.imports.filter((name) => name !== helpers.fileName)
        }
        delete bundle[helpers.fileName]
      },
    },
  }
}
