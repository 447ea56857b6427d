/** No screen shows these yet. */
const texts = {}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    'system-settings': typeof texts
  }
}
