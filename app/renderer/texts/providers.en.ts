const texts = {
  list: { poolBadge: 'Pool', auto: '(auto)' },
  toast: {
    created: 'Provider created',
    createdDesc: '{{name}} has been added',
    updated: 'Provider updated',
    deleted: 'Provider deleted',
    failedCreate: 'Failed to create provider',
    failedCreateDesc: 'Could not add AI service. Please check your configuration and try again.',
    failedUpdate: 'Failed to update provider',
    failedUpdateDesc: 'Could not save AI service updates. Please try again later.',
    failedDelete: 'Failed to delete provider',
    failedDeleteDesc: 'Could not delete AI service. Please try again later.',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    providers: typeof texts
  }
}
