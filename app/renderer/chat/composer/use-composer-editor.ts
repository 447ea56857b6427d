import type { Editor } from '@tiptap/core'
import { type RefObject, useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { canSendMessage, composerSnapshot } from '../run/composer-content'
import { createComposerEditor, type EditorHooks } from './composer-editor'
import { createMentionMenu } from './mention-suggestion'

interface ComposerEditorOptions extends EditorHooks {
  disabled: boolean
  fileCount: number
  /** Changes with the language. */
  placeholder: string
}

/** An editor in the element `box`. While a lost connection hides the screen, the text waits outside of it. */
export function useComposerEditor(
  box: RefObject<HTMLElement | null>,
  { disabled, fileCount, placeholder, ...hooks }: ComposerEditorOptions,
) {
  const [menu] = useState(createMentionMenu)
  const [{ editor, connect }] = useState(() => createComposerEditor(menu))
  useLayoutEffect(() => connect(hooks))

  useLayoutEffect(() => {
    if (!box.current) return
    editor.mount(box.current)
    // Whoever comes to write can begin at once.
    if (document.activeElement === document.body) focusToWrite(editor)
    return () => editor.unmount()
  }, [editor, box])
  useEffect(() => editor.setEditable(!disabled), [editor, disabled])
  // biome-ignore lint/correctness/useExhaustiveDependencies: an empty change makes the editor ask for its texts again
  useEffect(() => editor.view.dispatch(editor.state.tr), [editor, placeholder])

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
