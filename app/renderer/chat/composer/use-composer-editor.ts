import type { Editor } from '@tiptap/core'
import { type RefObject, useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { canSendMessage, composerSnapshot } from './composer-content'
import type { EditorHooks } from './composer-editor'
import { useDraft } from './draft'

interface ComposerEditorOptions extends EditorHooks {
  disabled: boolean
  fileCount: number
}

/** The draft's editor in the element `box`. While the screen is away or hidden, the text waits outside of it. */
export function useComposerEditor(
  box: RefObject<HTMLElement | null>,
  { disabled, fileCount, ...hooks }: ComposerEditorOptions,
) {
  const [{ editor, menu, connect }] = useState(() => useDraft.getState().composer)
  useLayoutEffect(() => connect(hooks))

  useLayoutEffect(() => {
    if (!box.current) return
    editor.mount(box.current)
    return () => editor.unmount()
  }, [editor, box])
  useEffect(() => editor.setEditable(!disabled), [editor, disabled])
  // Whoever comes to write can begin at once, and go on after a file was dropped, or was removed with its button.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only then, not whenever the focus is nowhere
  useEffect(() => {
    if (document.activeElement?.matches('body, main')) focusToWrite(editor)
  }, [editor, fileCount])
  // biome-ignore lint/correctness/useExhaustiveDependencies: an empty change makes the editor ask for its texts again
  useEffect(() => editor.view.dispatch(editor.state.tr), [editor, hooks.placeholder])

  const takeSnapshot = () => composerSnapshot(true, disabled, editor.getText(), fileCount, editor.getJSON())
  const hasContent = useSyncExternalStore(
    (tell) => {
      editor.on('update', tell)
      return () => editor.off('update', tell)
    },
    // Mentions count by their labels in the text. The whole snapshot with every letter would slow down long texts.
    () => canSendMessage(true, disabled, editor.getText(), fileCount, 0),
  )
  return { editor, menu, hasContent, takeSnapshot, focusToWrite: () => focusToWrite(editor) }
}

/** Not on a phone, where the keyboard would cover the conversation. */
function focusToWrite(editor: Editor) {
  if (matchMedia('(pointer: fine)').matches) editor.commands.focus()
}
