const texts = {
  list: { poolBadge: 'Pool', auto: '(auto)' },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    providers: typeof texts
  }
}
