const texts = {
  add: 'Add',
  rows_one: '{{count}} row',
  rows_other: '{{count}} rows',
  errors: { serverError: 'Something went wrong. Please try again later.' },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    common: typeof texts
  }
}
