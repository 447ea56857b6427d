import { type Namespace, translator } from './translator'

/** Code that is loaded on first use, once its texts are here too. The build writes the calls: see `vite.config.ts`. */
export async function withTexts<Module>(code: Promise<Module>, namespaces: Namespace[]): Promise<Module> {
  const [module] = await Promise.all([code, translator.load(...namespaces)])
  return module
}
