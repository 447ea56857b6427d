/** No screen shows these yet. */
const texts = {
  title: 'System Settings',
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    'system-settings': typeof texts
  }
}
