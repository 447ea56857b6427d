import type { ResolveContact } from './contact'

/** Returns the label for a user or peer id: the contact's name if it is known, otherwise a readable form of the id. */
export function formatUserLabel(id: string | null | undefined, resolve?: ResolveContact): string {
  if (!id) return ''
  const contact = resolve?.(id)
  if (contact?.display_name) return contact.display_name
  if (contact?.username) return `@${contact.username}`
  if (id === 'system') return 'System'
  const [first, kind = '', ...rest] = id.split(':')
  if (first === 'group' && rest.length > 0) return `${kind.charAt(0).toUpperCase()}${kind.slice(1)} ${rest.join(':')}`
  if (/^-?\d+$/.test(id)) return `#${id}`
  return id.length > 20 ? `${id.slice(0, 10)}…${id.slice(-4)}` : id
}
