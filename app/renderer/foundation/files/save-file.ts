/** Saves a file that was created or fetched by the page to the user's device. */
export function saveFile(name: string, content: Blob) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(content)
  link.download = name
  link.click()
  // The browser reads the blob after the click has returned. On iOS the user has to confirm first.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
