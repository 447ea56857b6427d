import { ApiError, ERROR_CODES, isNotFound } from '@/foundation/connection/api-error'
import type { InboxConversation } from '../inbox-conversation'
import { useTranscriptHead } from '../use-transcript'
import type { InboxMode } from './inbox-view'

interface List {
  rows: InboxConversation[]
  isLoading: boolean
}

/** The conversation in the URL, from the list or, if that doesn't contain it, from the response with its messages. */
export function useOpenConversation(id: string, { rows, isLoading }: List, mode: InboxMode) {
  const { data, error, isPending, refetch } = useTranscriptHead(id)
  const records = [rows.find((row) => row.id === id), data?.conversation?.id === id ? data.conversation : undefined]
  const found = records[0] ?? records[1]
  const isWanted = !found || mode === 'all' || isZaloGroupConversation(found)
  return {
    conversation: isWanted ? found : undefined,
    /** The conversation's records from the list and from its messages. Either may be the newer one. */
    records,
    usage: data?.usage,
    isLoading: id !== '' && !found && (isPending || isLoading),
    /** Why the conversation couldn't be loaded. Undefined if it doesn't exist, since a retry wouldn't help. */
    failure: found || isUnknown(error) ? undefined : error,
    retry: refetch,
    /** The URL names no conversation of this inbox. */
    isGone: !isWanted || (id !== '' && !found && !isLoading && isUnknown(error)),
  }
}

export function isZaloGroupConversation({ channelType, peerKind }: InboxConversation): boolean {
  return channelType === 'zalo_personal' && peerKind === 'group'
}

function isUnknown(error: unknown): boolean {
  return isNotFound(error) || (error instanceof ApiError && error.code === ERROR_CODES.INVALID_REQUEST)
}
