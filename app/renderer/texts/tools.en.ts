const texts = {
  builtin: {
    settingsDialog: {
      toast: {
        saved: 'Settings saved',
        failed: 'Failed to save settings',
      },
    },
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    tools: typeof texts
  }
}
