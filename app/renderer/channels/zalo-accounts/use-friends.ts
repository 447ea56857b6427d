import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useWs } from '@/foundation/connection/use-ws'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { useTexts } from '@/foundation/texts/use-texts'
import {
  normalizeFoundUser,
  normalizeIncomingFriendRequests,
  normalizeSentFriendRequests,
  type ZaloFriendRequest,
} from './friend-request'

export type RequestKind = 'incoming' | 'outgoing'

const requestsKey = (instanceId: string, ...kind: RequestKind[]) => ['zalo-friend-requests', instanceId, ...kind]

/** The friend requests that an account has received, or sent. */
export function useFriendRequests(instanceId: string, kind: RequestKind) {
  const ws = useWs()
  return useQuery({
    queryKey: requestsKey(instanceId, kind),
    queryFn: async () =>
      kind === 'incoming'
        ? normalizeIncomingFriendRequests(
            await ws.call('zalo.personal.getIncomingFriendRequests', { instance_id: instanceId }),
          )
        : normalizeSentFriendRequests(await ws.call('zalo.personal.getSentFriendRequest', { instance_id: instanceId })),
    staleTime: 0,
  })
}

/**
 * Finds users and handles friend requests on behalf of the account. Zalo's own error messages don't help users, so they
 * aren't shown.
 */
export function useFriends(instanceId: string) {
  const queryClient = useQueryClient()
  const { t } = useTexts('zalo')
  const errorToast = () => t('social.error')
  return {
    /** Returns null if the number is unknown or hidden. */
    find: useLazyQuery({
      queryFn: async (phone: string, { ws }) =>
        normalizeFoundUser(await ws.call('zalo.personal.findUser', { instance_id: instanceId, phone })) ?? null,
      errorToast,
    }),
    invite: useAppMutation({
      mutationKey: ['invite-friend', instanceId],
      mutationFn: ({ userId, message }: { userId: string; message: string }, { ws }) =>
        ws.call('zalo.personal.sendFriendRequest', { instance_id: instanceId, user_id: userId, message }),
      invalidates: [requestsKey(instanceId, 'outgoing')],
      successToast: t('social.sent'),
      errorToast,
    }),
    accept: useAppMutation({
      mutationKey: ['accept-friend', instanceId],
      mutationFn: async (userId: string, { ws }) => {
        await ws.call('zalo.personal.acceptFriendRequest', { instance_id: instanceId, user_id: userId })
        // Removes the accepted request, even if refetching the list fails.
        queryClient.setQueryData<ZaloFriendRequest[]>(requestsKey(instanceId, 'incoming'), (requests) =>
          requests?.filter((request) => request.userId !== userId),
        )
      },
      invalidates: [requestsKey(instanceId, 'incoming')],
      successToast: t('social.accepted'),
      errorToast,
    }),
  }
}
