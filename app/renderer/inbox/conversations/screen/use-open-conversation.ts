import { ApiError, ERROR_CODES, isMissing } from '@/foundation/connection/api-error'
import type { InboxConversation } from '../inbox-conversation'
import { useTranscriptHead } from '../use-transcript'
import type { InboxMode } from './inbox-view'

interface List {
  rows: InboxConversation[]
  isLoading: boolean
}

/** The conversation that the address names, from the list or, when that doesn't have it, from its messages. */
export function useOpenConversation(id: string, { rows, isLoading }: List, mode: InboxMode) {
  const { data, error, isPending, refetch } = useTranscriptHead(id)
  const records = [rows.find((row) => row.id === id), data?.conversation?.id === id ? data.conversation : undefined]
  const found = records[0] ?? records[1]
  const isWanted = !found || mode === 'all' || isZaloGroupConversation(found)
  return {
    conversation: isWanted ? found : undefined,
    /** All that is known of it; one record may be newer than the other. */
    records,
    usage: data?.usage,
    isLoading: id !== '' && !found && (isPending || isLoading),
    /** Why it isn't known, when trying again may help. */
    failure: found || isUnknown(error) ? undefined : error,
    retry: refetch,
    /** The address leads nowhere. */
    isGone: !isWanted || (id !== '' && !found && !isLoading && isUnknown(error)),
  }
}

export function isZaloGroupConversation({ channelType, peerKind }: InboxConversation): boolean {
  return channelType === 'zalo_personal' && peerKind === 'group'
}

function isUnknown(error: unknown): boolean {
  return isMissing(error) || (error instanceof ApiError && error.code === ERROR_CODES.INVALID_REQUEST)
}
