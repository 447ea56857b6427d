import { useQuery } from '@tanstack/react-query'
import { useWs } from '@/foundation/connection/use-ws'

/** A user or a group that a personal account can write to. */
export interface ZaloContact {
  id: string
  name: string
  /** The number of members, for groups only. */
  members?: number
}

export interface ZaloContacts {
  friends: ZaloContact[]
  groups: ZaloContact[]
}

interface ContactsResponse {
  friends?: { userId: string; displayName?: string | null }[] | null
  groups?: { groupId: string; name?: string | null; totalMember?: number | null }[] | null
}

/** The contacts of a personal account. They load once the account is signed in. */
export function useZaloContacts(instanceId: string, isSignedIn: boolean) {
  const ws = useWs()
  return useQuery({
    queryKey: ['zalo-contacts', instanceId],
    queryFn: async (): Promise<ZaloContacts> => {
      const response = await ws.call<ContactsResponse | null>('zalo.personal.contacts', { instance_id: instanceId })
      return {
        friends: (response?.friends ?? []).map(({ userId, displayName }) => ({ id: userId, name: displayName ?? '' })),
        groups: (response?.groups ?? []).map((group) => ({
          id: group.groupId,
          name: group.name ?? '',
          members: group.totalMember ?? undefined,
        })),
      }
    },
    enabled: isSignedIn,
  })
}
