/** Empty, because no screen uses this namespace yet. */
const texts = {}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    packages: typeof texts
  }
}
