import { useState } from 'react'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import type { StagedApiChatCredentials } from './api-chat-credentials-panel'

/** For credentials that will never be shown again: until each was copied, people are asked before they leave the page. */
export function useShownOnce({ serverKey, signingSecret }: StagedApiChatCredentials) {
  const [copied, setCopied] = useState<string[]>([])
  const isUncopied = [serverKey?.key, signingSecret].some((one) => one && !copied.includes(one))
  const letGo = useUnsavedWarning(isUncopied)
  return { isUncopied, letGo, onCopied: (value: string) => setCopied((before) => [...before, value]) }
}
