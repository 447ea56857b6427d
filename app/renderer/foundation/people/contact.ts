/** Somebody or some group that writes to the workspace on a channel. */
export interface Contact {
  id: string
  display_name?: string
  username?: string
  sender_id?: string
  thread_id?: string
  channel_type?: string
  contact_type?: 'user' | 'group' | 'topic'
  /** The workspace user that this contact was found to be. */
  merged_id?: string
  last_seen_at?: string
}

/** Contacts by the id they were asked for with. */
export type ContactMap = Record<string, Contact>

export type ResolveContact = (id: string) => Contact | null
