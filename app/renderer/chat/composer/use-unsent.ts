import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent } from 'react'
import { useLatestParams } from '@/foundation/screens/app-router'
import { useDraft } from './draft'

/** Gives messages that could not be sent back in their conversation, before what has been written since. */
export function useUnsent(editor: Editor, sessionKey: string | undefined) {
  const all = useDraft(({ unsent }) => unsent)
  const returning = all.filter(({ places }) => places.includes(sessionKey ?? ''))
  const latestParams = useLatestParams()
  const giveBack = useEffectEvent(() => {
    // Another conversation is open already, and only not drawn yet. What is written now goes there.
    if ((latestParams().sessionKey ?? '') !== (sessionKey ?? '')) return
    // A word that an input method is still at would lose letters.
    if (editor.view.composing) return
    useDraft.setState((draft) => ({
      unsent: all.filter((message) => !returning.includes(message)),
      files: [...returning.flatMap(({ files }) => files), ...draft.files],
    }))
    const paragraphs = returning.flatMap(({ text }) => text.content ?? []).filter(({ content }) => content)
    const text = paragraphs.flatMap(({ content = [] }, index) => (index > 0 ? [LINE_BREAK, ...content] : content))
    if (text.length === 0) return
    if (editor.isEmpty) editor.commands.insertContentAt(1, text)
    else editor.commands.insertContentAt(1, [...text, LINE_BREAK], { updateSelection: false })
  })
  const isWaiting = returning.length > 0
  useEffect(() => {
    if (!isWaiting) return
    // Not at once: messages that were lost together come one by one, but belong in their order.
    const timer = setInterval(giveBack, 200)
    return () => clearInterval(timer)
  }, [isWaiting])
}

const LINE_BREAK = { type: 'hardBreak' }
