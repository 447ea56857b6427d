/** The chat's own id in "group:telegram:-100123456"; ids of another form stay as they are. */
export function groupChatIdFromKey(groupId: string): string {
  return /^group:[^:]*:(.+)$/s.exec(groupId)?.[1] ?? groupId
}
