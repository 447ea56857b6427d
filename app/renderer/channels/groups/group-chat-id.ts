/** The chat's own id in a key such as "group:telegram:-100123456". Other ids are returned unchanged. */
export function groupChatIdFromKey(groupId: string): string {
  return /^group:[^:]*:(.+)$/s.exec(groupId)?.[1] ?? groupId
}
