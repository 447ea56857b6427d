import { safeLocalStorage } from '@/foundation/session/safe-storage'

/** The last input of a hook's test run, stored in this browser. */
interface StoredHookTestInput {
  toolName: string
  /** The text as it was typed, including its formatting. */
  toolInputRaw: string
  rawInput: string
}

export function loadHookTestInput(hookId: string): StoredHookTestInput | undefined {
  if (!hookId) return undefined
  try {
    const stored = JSON.parse(safeLocalStorage.getItem(keyOf(hookId)) ?? 'null') as Partial<StoredHookTestInput> | null
    if (typeof stored !== 'object' || stored === null) return undefined
    const { toolName, toolInputRaw, rawInput } = stored
    return {
      toolName: String(toolName ?? ''),
      toolInputRaw: String(toolInputRaw ?? ''),
      rawInput: String(rawInput ?? ''),
    }
  } catch {
    return undefined
  }
}

export function saveHookTestInput(hookId: string, input: StoredHookTestInput) {
  if (hookId) safeLocalStorage.setItem(keyOf(hookId), JSON.stringify(input))
}

const keyOf = (hookId: string) => `tavelmir:hook-test:${hookId}`
