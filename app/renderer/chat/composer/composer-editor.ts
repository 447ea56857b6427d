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

/** What the editor leaves to the composer. */
export interface EditorHooks {
  /** Also the field's name. */
  placeholder: string
  send: () => void
  /** Takes the pictures of a paste. Without any, the paste is the editor's. */
  attachImages: (clipboard: DataTransfer) => boolean
  loadMentions: (query: string) => Promise<WorkspacePickerItem[]>
}

/**
 * Text with line breaks and mentioned files, and nothing else: any further rule of the editor kit, such as one that
 * makes lists, would change what is sent.
 */
export function createComposerEditor() {
  const menu = createMentionMenu()
  let hooks: EditorHooks
  // The kit asks for it once before the editor is mounted.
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
      clipboardTextParser: (text, _context, _isPlain, view) => asWritten(text, view.state.schema),
      handlePaste: (view, { clipboardData }) => {
        if (!clipboardData) return false
        const text = clipboardData.getData('text/plain')
        if (hooks.attachImages(clipboardData)) {
          if (text.trim()) view.pasteText(text.trim())
          return true
        }
        // The plain form of a web page, a table or code keeps its lines and columns. Only mentions need the other one.
        if (!text || clipboardData.getData('text/html').includes('data-type="mention"')) return false
        view.pasteText(text)
        return true
      },
      // Files belong to the drop zone around, without the address that comes along with a picture of a web page.
      handleDrop: (_view, event) => (event.dataTransfer?.files.length ?? 0) > 0,
    },
  })
  return {
    editor,
    /** The list that "@" opens. */
    menu,
    /** Must be called before the editor is mounted, and with every change. */
    connect: (current: EditorHooks) => {
      hooks = current
    },
  }
}

/** A file or folder in the text. */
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
 * The editor never asks for the keys of an input method, so an Enter that ends a word doesn't come here, and the
 * list of mentions is asked first.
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

/** One paragraph, each line ending a line break, so that the text is sent with exactly the lines it was pasted with. */
function asWritten(text: string, schema: Schema): Slice {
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
