import { useEffect, useId, useLayoutEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { useStore } from 'zustand'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { POPUP_BOX, POPUP_ITEM } from '@/foundation/ui/popup-styles'
import type { WorkspacePickerItem } from '@/knowledge/sources/workspace-picker-items'
import { mentionDescription, mentionDisplayLabel, mentionWorkspacePath } from '../message/mention-labels'
import { MentionItemIcon } from './mention-item-icon'
import type { MentionMenu, MentionMenuStore } from './mention-suggestion'

/** The files and folders that can be mentioned, in a list above the caret. */
export function MentionList({ menu }: { menu: MentionMenuStore }) {
  const shown = useStore(menu)
  return shown && <OpenList {...shown} />
}

function OpenList({ items, selected, loading, choose, mount, field }: MentionMenu) {
  const { t } = useTexts('chat')
  const id = useId()
  const [container] = useState(() => {
    const element = document.createElement('div')
    element.className = 'z-50'
    return element
  })
  useLayoutEffect(() => mount(container), [mount, container])

  // The focus stays in the editor. These attributes tell screen readers about the list and the selected option.
  const selectedId = items[selected] && `${id}-${selected}`
  useEffect(() => {
    if (!selectedId) return
    field.setAttribute('aria-controls', id)
    field.setAttribute('aria-activedescendant', selectedId)
    document.getElementById(selectedId)?.scrollIntoView({ block: 'nearest' })
    return () => {
      field.removeAttribute('aria-controls')
      field.removeAttribute('aria-activedescendant')
    }
  }, [field, id, selectedId])

  if (items.length === 0) {
    return createPortal(
      <p role="status" className={cn(POPUP_BOX, 'px-3 py-2 text-muted-foreground text-sm', loading && 'appear-late')}>
        {t(loading ? 'common:loading' : 'composer.noFiles')}
      </p>,
      container,
    )
  }
  return createPortal(
    <div
      id={id}
      role="listbox"
      aria-label={t('composer.workspaceMentions')}
      className={cn(POPUP_BOX, 'max-h-[min(18rem,40dvh)] w-80 max-w-[calc(100vw-1rem)] overflow-y-auto p-1')}
    >
      {items.map((item, index) => (
        <MentionOption
          key={item.id}
          id={`${id}-${index}`}
          item={item}
          isSelected={index === selected}
          onChoose={choose}
        />
      ))}
    </div>,
    container,
  )
}

interface MentionOptionProps {
  id: string
  item: WorkspacePickerItem
  isSelected: boolean
  onChoose: (item: WorkspacePickerItem) => void
}

function MentionOption({ id, item, isSelected, onChoose }: MentionOptionProps) {
  const name = mentionDisplayLabel(item) || item.label
  const path = mentionWorkspacePath(item)
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the text has the focus and handles the keys
    <div
      id={id}
      role="option"
      tabIndex={-1}
      aria-selected={isSelected}
      aria-disabled={item.disabled}
      title={mentionDescription(item)}
      data-highlighted={isSelected || undefined}
      data-disabled={item.disabled || undefined}
      className={cn(POPUP_ITEM, 'gap-2.5')}
      // Keeps the focus in the editor.
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => onChoose(item)}
    >
      <MentionItemIcon item={item} className="text-muted-foreground" />
      <span className="min-w-0 flex-1">
        <span className="block truncate">{name}</span>
        {path && path !== name && <span className="block truncate text-muted-foreground text-xs">{path}</span>}
      </span>
      <span className="text-muted-foreground text-xs uppercase">{item.sourceLabel || item.source}</span>
    </div>
  )
}
