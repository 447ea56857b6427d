import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent } from 'react'
import { useLatestParams } from '@/foundation/screens/app-router'
import { useDraft } from './draft'

/** Restores unsent messages in the composer of their conversation, before any text written since then. */
export function useRestoreUnsent(editor: Editor, sessionKey: string | undefined) {
  const unsent = useDraft(({ unsent }) => unsent)
  const returned = unsent.filter(({ sessionKeys }) => sessionKeys.includes(sessionKey ?? ''))
  const latestParams = useLatestParams()
  const restore = useEffectEvent(() => {
    // The user has opened another conversation, which isn't rendered yet. The composer's text already belongs to it.
    if ((latestParams().sessionKey ?? '') !== (sessionKey ?? '')) return
    // Changing the text during an IME composition would lose letters.
    if (editor.view.composing) return
    useDraft.setState((draft) => ({
      unsent: unsent.filter((message) => !returned.includes(message)),
      files: [...returned.flatMap(({ files }) => files), ...draft.files],
    }))
    const paragraphs = returned.flatMap(({ text }) => text.content ?? []).filter(({ content }) => content)
    const text = paragraphs.flatMap(({ content = [] }, index) => (index > 0 ? [LINE_BREAK, ...content] : content))
    if (text.length === 0) return
    if (editor.isEmpty) editor.commands.insertContentAt(1, text)
    else editor.commands.insertContentAt(1, [...text, LINE_BREAK], { updateSelection: false })
  })
  const hasReturned = returned.length > 0
  useEffect(() => {
    if (!hasReturned) return
    // Wait a moment: messages that failed together are returned one by one, but have to be restored in their order.
    const timer = setInterval(restore, 200)
    return () => clearInterval(timer)
  }, [hasReturned])
}

const LINE_BREAK = { type: 'hardBreak' }
