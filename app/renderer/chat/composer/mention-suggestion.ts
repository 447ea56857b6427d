import {
  exitSuggestion,
  type SuggestionKeyDownProps,
  type SuggestionMount,
  type SuggestionOptions,
  SuggestionPluginKey,
  type SuggestionProps,
} from '@tiptap/suggestion'
import { createStore, type StoreApi } from 'zustand/vanilla'
import { searchTexts } from '@/foundation/format/same-text'
import type { WorkspacePickerItem } from '@/knowledge/sources/workspace-picker-items'
import { nextEnabledIndex } from './composer-content'

/** The open list of files that "@" offers. */
export interface MentionMenu {
  items: WorkspacePickerItem[]
  selected: number
  loading: boolean
  choose: (item: WorkspacePickerItem) => void
  /** Puts the list's element to the caret, until the returned function is called. */
  mount: SuggestionMount
  /** The element that is written in. */
  field: HTMLElement
}

/** Empty while no list is open. */
export type MentionMenuStore = StoreApi<MentionMenu | null>

export function createMentionMenu(): MentionMenuStore {
  return createStore<MentionMenu | null>(() => null)
}

/** Keeps the menu as the text at the caret asks for, and lets the keyboard choose from it. */
export function createMentionSuggestion(
  load: (query: string) => Promise<WorkspacePickerItem[]>,
  menu: MentionMenuStore,
): Omit<SuggestionOptions<WorkspacePickerItem>, 'editor'> {
  function show({ editor, query, command, mount, loading, ...props }: SuggestionProps<WorkspacePickerItem>) {
    const former = menu.getState()
    // Until the answer comes, what is there already is narrowed down, so that a quick Enter chooses what was meant.
    const isMeant = searchTexts(query)
    const items = loading ? (former?.items ?? []).filter(({ label, path }) => isMeant(label, path)) : props.items
    const isSame =
      former?.items.length === items.length && items.every(({ id }, index) => id === former.items[index]?.id)
    menu.setState({
      items,
      selected: isSame ? former.selected : Math.max(0, nextEnabledIndex(items, 0, 1)),
      loading,
      choose: ({ id, label, path, source, kind }) => command({ id, label, path, source, kind }),
      mount: former?.mount ?? mount,
      field: editor.view.dom,
    })
  }

  function press({ event, view }: SuggestionKeyDownProps): boolean {
    // The focus goes on to the buttons.
    if (event.key === 'Tab') exitSuggestion(view)
    const shown = menu.getState()
    if (!shown || event.shiftKey) return false
    const { items, selected, loading, choose } = shown
    const step = STEPS[event.key]
    if (step) {
      const next = nextEnabledIndex(items, selected + step, step)
      if (next >= 0) menu.setState({ selected: next })
      return true
    }
    if (event.key !== 'Enter') return false
    const item = items[selected]
    if (item && !item.disabled) choose(item)
    // With nothing to choose from, Enter sends the text as it is.
    return item !== undefined || loading
  }

  return {
    char: '@',
    pluginKey: SuggestionPluginKey,
    items: ({ query }) => load(query),
    placement: 'top-start',
    offset: { mainAxis: 8 },
    // The text stands at the bottom of the screen, and there is more room above it than beside.
    flip: false,
    floatingUi: { strategy: 'fixed', middleware: [WITHIN_WINDOW] },
    render: () => ({ onStart: show, onUpdate: show, onExit: () => menu.setState(null, true), onKeyDown: press }),
  }
}

const STEPS: Partial<Record<string, 1 | -1>> = { ArrowUp: -1, ArrowDown: 1 }

/** On a phone the caret may be so far to the right that the list doesn't fit beside it. */
const WITHIN_WINDOW = {
  name: 'withinWindow',
  fn: ({ x, rects }: { x: number; rects: { floating: { width: number } } }) => ({
    x: Math.max(8, Math.min(x, window.innerWidth - rects.floating.width - 8)),
  }),
}
