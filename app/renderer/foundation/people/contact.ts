/** A person or a group that writes to the workspace on a channel. */
export interface Contact {
  id: string
  display_name?: string
  username?: string
  sender_id?: string
  thread_id?: string
  channel_type?: string
  contact_type?: 'user' | 'group' | 'topic'
  /** The workspace user with whom this contact has been merged. */
  merged_id?: string
  last_seen_at?: string
}

/** Contacts by the id that was looked up. */
export type ContactMap = Record<string, Contact>

export type ResolveContact = (id: string) => Contact | null
