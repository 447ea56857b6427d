const texts = {
  title: 'Logs',
  description: 'Live log tailing',
  descriptionTailing: 'Live tailing at {{level}} level',
  live: 'Live',
  start: 'Start',
  stop: 'Stop',
  clear: 'Clear',
  logLevel: 'Log level',
  lowestShown: 'Lowest level shown',
  filterPlaceholder: 'Filter logs...',
  noMatch: 'No logs match filter.',
  waiting: 'Waiting for logs...',
  clickStart: 'Click "Start" to begin streaming logs.',
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    logs: typeof texts
  }
}
