import type { Plugin } from 'vite'

/**
 * The router names its components for developers. To a bundler that is a use of each, which keeps those in the first
 * load that nobody calls. Its links also load pages ahead for a server of its own, which isn't ours.
 */
export function slimRouter(): Plugin {
  return {
    name: 'slim-router',
    apply: 'build',
    transform: {
      filter: { id: /\/react-router\/dist\/.*\.mjs$/ },
      handler: (code) => ({
        code: code
          .replace(/^\w+\.displayName = "\w+";$/gm, '')
          .replace(/^var \w+ = (?=\w+\.forwardRef\()/gm, '$&/* @__PURE__ */ ')
          .replace('shouldPrefetch && !isAbsolute ?', 'false ?'),
        map: null,
      }),
    },
  }
}
