/** A file that was chosen, pasted, dropped or recorded and goes with the next message. */
export interface PendingAttachment {
  file: File
}
