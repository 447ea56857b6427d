/** Hands a file that was made or fetched here to the browser, which saves it under the name. */
export function saveFile(name: string, content: Blob) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(content)
  link.download = name
  link.click()
  // The browser reads the object after the click has returned; an iPhone asks first.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
