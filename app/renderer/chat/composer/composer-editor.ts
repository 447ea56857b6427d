import { Editor, Extension } from '@tiptap/core'
import { Document } from '@tiptap/extension-document'
import { HardBreak } from '@tiptap/extension-hard-break'
import { Mention } from '@tiptap/extension-mention'
import { Paragraph } from '@tiptap/extension-paragraph'
import { Text } from '@tiptap/extension-text'
import { Placeholder, UndoRedo } from '@tiptap/extensions'
import { Fragment, type Schema, Slice } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'
import type { WorkspacePickerItem } from '@/knowledge/sources/workspace-picker-items'
import { createMentionMenu, createMentionSuggestion } from './mention-suggestion'

/** What the composer provides to the editor. */
export interface EditorHooks {
  /** Also the editor's accessible name. */
  placeholder: string
  send: () => void
  /** Attaches the images of a paste and returns whether there were any. If not, the editor handles the paste. */
  attachImages: (clipboard: DataTransfer) => boolean
  loadMentions: (query: string) => Promise<WorkspacePickerItem[]>
}

/**
 * Creates an editor for text with line breaks and mentions. Further extensions are left out on purpose: their input
 * rules, which create lists for example, would change the text that is sent.
 */
export function createComposerEditor() {
  const menu = createMentionMenu()
  let hooks: EditorHooks
  // The editor reads the placeholder once before `connect` is called.
  const placeholder = () => hooks?.placeholder ?? ''
  const editor = new Editor({
    element: null,
    extensions: [
      Document,
      Paragraph,
      Text,
      HardBreak,
      UndoRedo,
      Placeholder.configure({ placeholder, showOnlyWhenEditable: false }),
      WorkspaceMentionNode.configure({
        HTMLAttributes: { class: 'rounded-sm bg-brand-muted px-1 py-0.5 font-medium text-brand' },
        suggestion: createMentionSuggestion((query) => hooks.loadMentions(query), menu),
      }),
      enterSends(() => hooks.send()),
    ],
    editorProps: {
      attributes: () => ({
        'aria-label': placeholder(),
        'aria-multiline': 'true',
        'aria-autocomplete': 'list',
        'data-part': '',
      }),
      clipboardTextParser: (text, _context, _isPlain, view) => toSlice(text, view.state.schema),
      handlePaste: (view, { clipboardData }) => {
        if (!clipboardData) return false
        const text = clipboardData.getData('text/plain')
        if (hooks.attachImages(clipboardData)) {
          if (text.trim()) view.pasteText(text.trim())
          return true
        }
        // Paste web pages, tables and code as plain text, which keeps lines and columns. Only mentions need the HTML.
        if (!text || clipboardData.getData('text/html').includes('data-type="mention"')) return false
        view.pasteText(text)
        return true
      },
      // The surrounding drop zone handles files. The editor would also insert the URL of an image from a web page.
      handleDrop: (_view, event) => (event.dataTransfer?.files.length ?? 0) > 0,
    },
  })
  return {
    editor,
    /** The state of the list that "@" opens. */
    menu,
    /** Sets the current callbacks. Call it before the editor is mounted, and after each render. */
    connect: (current: EditorHooks) => {
      hooks = current
    },
  }
}

const WorkspaceMentionNode = Mention.extend({
  addAttributes() {
    return {
      ...this.parent?.(),
      path: attribute('path', null),
      source: attribute('source', null),
      kind: attribute('kind', 'file'),
    }
  },
})

function attribute(name: string, ifAbsent: string | null) {
  return {
    default: ifAbsent,
    parseHTML: (element: HTMLElement) => element.getAttribute(`data-${name}`) ?? ifAbsent,
    renderHTML: (attributes: Record<string, unknown>) =>
      attributes[name] == null ? {} : { [`data-${name}`]: attributes[name] },
  }
}

/**
 * Sends the message on Enter. The mention list handles the key first, and the editor ignores keys during an IME
 * composition, so an Enter that confirms a word or a mention sends nothing.
 */
function enterSends(send: () => void) {
  return Extension.create({
    name: 'enterSends',
    addProseMirrorPlugins: () => [
      new Plugin({
        props: {
          handleKeyDown: (_view, event) => {
            if (event.key !== 'Enter' || event.shiftKey) return false
            send()
            return true
          },
        },
      }),
    ],
  })
}

/** Converts pasted text to one paragraph with hard breaks, so that exactly the pasted lines are sent. */
function toSlice(text: string, schema: Schema): Slice {
  const lines = text.replace(/\r\n?/g, '\n').split('\n')
  const nodes = lines.flatMap((line, index) => [
    ...(index > 0 ? [schema.nodes.hardBreak?.create()] : []),
    ...(line ? [schema.text(line)] : []),
  ])
  const paragraph = schema.nodes.paragraph?.create(
    null,
    nodes.filter((node) => node !== undefined),
  )
  return paragraph ? new Slice(Fragment.from(paragraph), 1, 1) : Slice.empty
}
