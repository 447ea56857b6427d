import type { Editor } from '@tiptap/core'
import { type RefObject, useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { canSendMessage, composerSnapshot } from './composer-content'
import type { EditorHooks } from './composer-editor'
import { useDraft } from './draft'

interface ComposerEditorOptions extends EditorHooks {
  disabled: boolean
  fileCount: number
}

/** Mounts the draft's editor in `box`. The editor keeps its text while the screen is hidden or unmounted. */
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
  // Focus the editor when the screen opens and when files were added or removed, but don't take the focus from others.
  // biome-ignore lint/correctness/useExhaustiveDependencies: `fileCount` is a trigger
  useEffect(() => {
    if (document.activeElement?.matches('body, main')) focusToWrite(editor)
  }, [editor, fileCount])
  // biome-ignore lint/correctness/useExhaustiveDependencies: an empty transaction shows a new placeholder
  useEffect(() => editor.view.dispatch(editor.state.tr), [editor, hooks.placeholder])

  const takeSnapshot = () => composerSnapshot(true, disabled, editor.getText(), fileCount, editor.getJSON())
  const hasContent = useSyncExternalStore(
    (notify) => {
      editor.on('update', notify)
      return () => editor.off('update', notify)
    },
    // Mentions count by their labels in the text. Serializing long texts on each keystroke would be slow.
    () => canSendMessage(true, disabled, editor.getText(), fileCount, 0),
  )
  return { editor, menu, hasContent, takeSnapshot, focusToWrite: () => focusToWrite(editor) }
}

/** Does nothing on touch devices, where the on-screen keyboard would cover the conversation. */
function focusToWrite(editor: Editor) {
  if (matchMedia('(pointer: fine)').matches) editor.commands.focus()
}
