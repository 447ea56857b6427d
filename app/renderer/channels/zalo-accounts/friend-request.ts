import { isPlainObject } from '@/foundation/data/is-equal'

/** A friend request, received or sent. */
export interface ZaloFriendRequest {
  userId: string
  /** May be empty. */
  displayName: string
  /** Only set if it differs from the display name. */
  zaloName?: string
  avatar?: string
  message?: string
  /** Milliseconds since the epoch. */
  time?: number
}

type Fields = Record<string, unknown>

/** The `recommType` of friend requests. Other entries are suggestions. */
const REQUEST = 2

/** Throws if the response has another shape. */
export function normalizeIncomingFriendRequests(response: unknown): ZaloFriendRequest[] {
  if (isNothing(response)) return []
  if (!Array.isArray(response)) throw new TypeError('Received friend requests are no list')
  return latestPerUser(
    response
      .filter((entry) => isPlainObject(entry) && entry.recommType === REQUEST)
      .map((entry) => ({
        ...personOf(entry, textOf(entry.userId)),
        message: messageOf(entry.recommInfo),
        time: toEpochMillis(entry.recommTime),
      })),
  )
}

/** Throws if the response has another shape. */
export function normalizeSentFriendRequests(response: unknown): ZaloFriendRequest[] {
  if (isNothing(response)) return []
  if (!isPlainObject(response)) throw new TypeError('Sent friend requests are no record')
  return latestPerUser(
    Object.entries(response).flatMap(([key, entry]) => {
      if (!isPlainObject(entry)) return []
      const details = isPlainObject(entry.fReqInfo) ? entry.fReqInfo : {}
      const person = personOf(entry, textOf(entry.userId) || key.trim())
      return { ...person, message: textOf(details.message) || undefined, time: toEpochMillis(details.time) }
    }),
  )
}

/** Lists each user once, the latest request first. */
function latestPerUser(requests: ZaloFriendRequest[]): ZaloFriendRequest[] {
  const seen = new Set([''])
  const unique = requests.filter(({ userId }) => !seen.has(userId) && seen.add(userId))
  return unique.sort((a, b) => (b.time ?? 0) - (a.time ?? 0))
}

function personOf(entry: Fields, userId: string) {
  const displayName = textOf(entry.displayName)
  const zaloName = textOf(entry.zaloName)
  return {
    userId,
    displayName: displayName || zaloName,
    zaloName: displayName && zaloName !== displayName ? zaloName || undefined : undefined,
    avatar: avatarOf(entry.avatar),
  }
}

/** The message is sent in an object, in JSON, or as it is. */
function messageOf(info: unknown): string | undefined {
  if (isPlainObject(info)) return textOf(info.message) || undefined
  const text = textOf(info)
  if (text.startsWith('[')) return undefined
  if (!text.startsWith('{')) return text || undefined
  try {
    return messageOf(JSON.parse(text))
  } catch {
    return undefined
  }
}

/** Zalo sends seconds or milliseconds. */
function toEpochMillis(time: unknown): number | undefined {
  if (typeof time !== 'number' || !Number.isFinite(time) || time <= 0) return undefined
  return time < 100_000_000_000 ? time * 1000 : time
}

/** A user who was found by phone number. */
export interface ZaloFoundUser {
  uid: string
  name: string
  avatar?: string
}

export function normalizeFoundUser(response: unknown): ZaloFoundUser | undefined {
  if (!isPlainObject(response)) return undefined
  const name = textOf(response.display_name)
  return typeof response.uid === 'string' && response.uid && name
    ? { uid: response.uid, name, avatar: avatarOf(response.avatar) }
    : undefined
}

function avatarOf(url: unknown): string | undefined {
  const text = textOf(url)
  return /^https:\/\//i.test(text) ? text : undefined
}

function isNothing(response: unknown): boolean {
  return response === null || response === undefined || response === ''
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value.trim() : ''
}
