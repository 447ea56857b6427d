const texts = {
  actions: { retry: 'Retry' },
  states: { fallbackError: 'The knowledge service could not complete this request.' },
  errors: {
    knowledge_source_managed: 'This managed Product Catalog source cannot be changed here.',
    knowledge_source_job_in_progress: 'This source is processing and cannot be moved to Trash yet.',
    knowledge_source_deleted: 'This source is already in Trash.',
    knowledge_source_not_deleted: 'This source is not in Trash.',
    knowledge_source_restore_invalid: 'This source has an invalid restore state.',
    provider_unavailable: 'Unable to process document. Please contact an administrator to connect an AI service.',
    provider_billing: 'Wallet balance is insufficient to process this document. Please top up your balance.',
    provider_auth: 'The AI service rejected the current credentials. Please check connection settings.',
    provider_model_missing: 'The configured AI model is unavailable or no longer exists.',
    provider_rate_limited: 'The AI service is rate limited right now. Please try again in a few minutes.',
    capability_unavailable: 'The required AI capability is unavailable for this source.',
    stage_failed: 'Document processing failed before completing this step.',
    attempts_exhausted: 'Multiple processing retries were exhausted for this document.',
    partial_ineligible: 'This source cannot resume from a previous processing state.',
  },
  toast: {
    createFailed: 'Could not save the source',
    retryRequested: 'Retry requested',
    retryFailed: 'Could not retry',
    previewFailed: 'Could not preview files',
    filesConfirmed: 'Files confirmed',
    confirmFailed: 'Could not confirm files',
    updateQueued: 'Update queued',
    updateFailed: 'Could not queue update',
    restoreQueued: 'Restore queued',
    restoreFailed: 'Could not restore',
    conflict: 'The source changed',
    conflictDesc: 'Review the latest version and try again.',
    entitiesMerged: 'Entities merged',
    reviewDismissed: 'Review dismissed',
    reviewFailed: 'Review action failed',
    sourceDeleted: 'Source moved to Trash',
    deleteFailed: 'Could not move source to Trash',
    sourceRestored: 'Source restored',
    sourceRestoreFailed: 'Could not restore source',
  },
  assetDialog: {
    title: 'Add file to knowledge',
    description: 'Confirm title, optional note for AI assistant, and file sharing policy.',
    previewFallback: 'Preview unavailable',
    titleLabel: 'Title',
    titlePlaceholder: 'A clear title',
    titleHint: 'Required and searchable.',
    annotationLabel: 'Note for AI assistant',
    annotationPlaceholder: 'What should the AI assistant remember about this file?',
    annotationHint: 'Stored separately to improve search and answering accuracy.',
    policyLabel: 'File sharing policy',
    policyHint: 'Choose whether the original file may be sent over chat channels.',
    state: {
      adding: 'Adding...',
      processing: 'Processing',
      processingDescription: 'The file is registered and processing continues.',
      already: 'Already in knowledge',
      alreadyDescription: 'This Team already registered the file.',
      error: 'Could not add the file',
      errorDescription: 'Review the fields and retry.',
    },
    actions: { submit: 'Add to knowledge' },
  },
  deliveryPolicy: {
    never: {
      label: 'Do not send the original file',
      description: 'Keep it searchable but never send the original.',
    },
    internal_only: {
      label: 'Internal web only',
      description: 'Allow internal web delivery, but block external channels.',
    },
    external_allowed: {
      label: 'Allow chat channels',
      description: 'Allow sending files over chat channels when valid.',
    },
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    knowledge: typeof texts
  }
}
