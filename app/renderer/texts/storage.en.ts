const texts = {
  title: 'Storage',
  descriptionWithSize: '{{size}} stored',
  sizeCacheInfo: 'Storage size updates every 60 minutes',
  unsupportedFile: 'This file type is not supported for preview',
  downloadFailed: 'Failed to download file',
  readFailed: "Couldn't read the file",
  search: {
    label: 'Search storage by name',
    placeholder: 'Search files and folders',
    searching: 'Searching storage...',
    error: 'Search failed',
    retry: 'Retry',
    minHint: 'Enter at least 2 characters to search',
    incompleteEmpty: 'No matches found in the scanned portion',
    empty: 'No files or folders found',
    resultsLabel: 'Storage search results',
    count_one: '{{count}} result',
    count: '{{count}} results',
    truncated: 'Showing the first 100 results.',
    incomplete: 'Scan incomplete',
    root: 'Root directory',
  },
  delete: {
    folderTitle: 'Delete folder',
    fileTitle: 'Delete file',
    description: 'Are you sure you want to delete {{name}}?',
    folderWarning: ' All contents inside will be deleted as well.',
    undone: ' This action cannot be undone.',
    confirmLabel: 'Delete',
  },
  upload: {
    title: 'Upload to Storage',
    description: 'Upload files to the organization data directory',
  },
  tree: {
    folder: 'In {{folder}}',
    cut: '{{name}} is picked up. Ctrl+V in another folder moves it there, Escape leaves it here.',
    left: '{{name}} stays where it is.',
  },
  toast: {
    loadFailed: 'Failed to load files',
    deleted: 'File deleted',
    deleteFailed: 'Failed to delete file',
    moved: '{{name}} is now in {{folder}}',
    moveFailed: 'Failed to move file',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    storage: typeof texts
  }
}
