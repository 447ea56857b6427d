import {
  exitSuggestion,
  type SuggestionKeyDownProps,
  type SuggestionMount,
  type SuggestionOptions,
  SuggestionPluginKey,
  type SuggestionProps,
} from '@tiptap/suggestion'
import { createStore, type StoreApi } from 'zustand/vanilla'
import { createTextFilter } from '@/foundation/format/text-search'
import type { WorkspacePickerItem } from '@/knowledge/sources/workspace-picker-items'
import { nextEnabledIndex } from './composer-content'

/** The state of the list that "@" opens. */
export interface MentionMenu {
  items: WorkspacePickerItem[]
  selected: number
  loading: boolean
  choose: (item: WorkspacePickerItem) => void
  /** Positions the list's element at the caret. Returns the cleanup function. */
  mount: SuggestionMount
  /** The editor's element. */
  field: HTMLElement
}

/** Null while the list is closed. */
export type MentionMenuStore = StoreApi<MentionMenu | null>

export function createMentionMenu(): MentionMenuStore {
  return createStore<MentionMenu | null>(() => null)
}

/** Options for Tiptap's suggestion plugin. They update `menu` as the user types and handle the list's keys. */
export function createMentionSuggestion(
  load: (query: string) => Promise<WorkspacePickerItem[]>,
  menu: MentionMenuStore,
): Omit<SuggestionOptions<WorkspacePickerItem>, 'editor'> {
  function show({ editor, query, command, mount, loading, ...props }: SuggestionProps<WorkspacePickerItem>) {
    const previous = menu.getState()
    // Until the response arrives, filter the previous items, so that a quick Enter chooses the intended one.
    const matchesQuery = createTextFilter(query)
    const items = loading ? (previous?.items ?? []).filter(({ label, path }) => matchesQuery(label, path)) : props.items
    const isUnchanged =
      previous?.items.length === items.length && items.every(({ id }, index) => id === previous.items[index]?.id)
    menu.setState({
      items,
      selected: isUnchanged ? previous.selected : Math.max(0, nextEnabledIndex(items, 0, 1)),
      loading,
      choose: ({ id, label, path, source, kind }) => command({ id, label, path, source, kind }),
      mount: previous?.mount ?? mount,
      field: editor.view.dom,
    })
  }

  function handleKeyDown({ event, view }: SuggestionKeyDownProps): boolean {
    // Tab moves the focus to the buttons, so the list closes.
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
    // If nothing matches, Enter sends the message.
    return item !== undefined || loading
  }

  return {
    char: '@',
    pluginKey: SuggestionPluginKey,
    items: ({ query }) => load(query),
    placement: 'top-start',
    offset: { mainAxis: 8 },
    // The composer is at the bottom of the screen, so the list always opens above it.
    flip: false,
    floatingUi: { strategy: 'fixed', middleware: [KEEP_IN_WINDOW] },
    render: () => ({
      onStart: show,
      onUpdate: show,
      onExit: () => menu.setState(null, true),
      onKeyDown: handleKeyDown,
    }),
  }
}

const STEPS: Partial<Record<string, 1 | -1>> = { ArrowUp: -1, ArrowDown: 1 }

/** Keeps the list inside the window. On a phone the caret may be too far to the right for it. */
const KEEP_IN_WINDOW = {
  name: 'withinWindow',
  fn: ({ x, rects }: { x: number; rects: { floating: { width: number } } }) => ({
    x: Math.max(8, Math.min(x, window.innerWidth - rects.floating.width - 8)),
  }),
}
