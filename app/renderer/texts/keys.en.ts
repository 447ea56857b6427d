/** The hint about F6 navigation, shown to users who press Tab many times. */
const texts = {
  next: 'F6 leads to the next part of the page',
  back: 'Shift+F6 leads back.',
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    keys: typeof texts
  }
}
