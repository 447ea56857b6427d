import { File, Folder, RotateCw, Search, X } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useId, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { Input } from '@/foundation/ui/input'
import { ScrollArea } from '@/foundation/ui/scroll-area'
import { Spinner } from '@/foundation/ui/spinner'
import { toWorkspacePickerItems, type WorkspacePickerItem } from '../workspace-picker-items'
import { PickerItemText } from './picker-item-text'
import type { WorkspaceChoice } from './use-workspace-selection'
import { WorkspaceFolder } from './workspace-folder'

interface WorkspaceFilePickerProps {
  teamId: string
  choice: WorkspaceChoice
  disabled?: boolean
}

/** Searches a team's workspace for files and folders. The files of a selected folder are checked one by one. */
export function WorkspaceFilePicker({ teamId, choice, disabled = false }: WorkspaceFilePickerProps) {
  const { t } = useTexts('common')
  const id = useId()
  const [text, setText] = useState('@')
  const [activeId, setActiveId] = useState<string>()
  const { entries, selections, listing, files } = choice
  const isDisabled = disabled || !teamId
  const items = toWorkspacePickerItems(entries, { query: text.slice(1), disableUnsupportedFiles: true })
  const activeItem =
    items.find((item) => item.id === activeId && !item.disabled) ?? items.find((item) => !item.disabled)

  function search(typed: string) {
    setText(typed.startsWith('@') ? typed : `@${typed}`)
    setActiveId(undefined)
  }

  function choose(item: WorkspacePickerItem | undefined) {
    if (!item || isDisabled) return
    choice.choose(item)
    search('@')
  }

  function handleKey(event: KeyboardEvent) {
    if (items.length === 0) return
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step) setActiveId(nextEnabled(items, activeItem, step)?.id)
    else if (event.key === 'Enter') choose(activeItem)
    else if (event.key === 'Escape' && text !== '@') {
      // Otherwise Escape would also close the dialog.
      event.stopPropagation()
      search('@')
    } else return
    event.preventDefault()
  }

  return (
    <div className="flex flex-col gap-3 text-sm">
      <div className="flex flex-col gap-1.5">
        <label htmlFor={id} className="font-medium">
          {t('workspacePicker.label')}
        </label>
        <div className="relative">
          <Search
            aria-hidden
            className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
          />
          <Input
            id={id}
            role="combobox"
            aria-expanded={items.length > 0}
            aria-controls={`${id}-results`}
            aria-activedescendant={activeItem && `${id}-${activeItem.id}`}
            autoComplete="off"
            spellCheck={false}
            className="pl-8"
            value={text}
            disabled={isDisabled}
            placeholder={t('workspacePicker.placeholder')}
            onChange={(event) => search(event.target.value)}
            onKeyDown={handleKey}
          />
        </div>
        <p className="text-muted-foreground text-xs">
          {teamId ? t('workspacePicker.hint') : t('workspacePicker.noTeamHint')}
        </p>
      </div>

      {selections.length > 0 && (
        <ul className="flex flex-wrap gap-1.5">
          {selections.map((selection) => (
            <li key={`${selection.kind} ${selection.path}`} className="min-w-0">
              <Badge variant="secondary" className="h-7 pr-0.5">
                <KindIcon kind={selection.kind} />
                <span className="truncate">{selection.label}</span>
                <Button
                  type="button"
                  variant="ghost"
                  size="icon-xs"
                  disabled={disabled}
                  aria-label={`${t('workspacePicker.removeSelection')}: ${selection.label}`}
                  onClick={() => choice.remove(selection)}
                >
                  <X />
                </Button>
              </Badge>
            </li>
          ))}
        </ul>
      )}

      {teamId && (
        <section className="rounded-lg border border-border">
          <div className="flex items-center justify-between gap-2 border-border border-b py-1 pr-1 pl-3">
            <h3 className="font-medium">{t('workspacePicker.results')}</h3>
            <Button
              type="button"
              variant="ghost"
              size="sm"
              disabled={isDisabled || listing.isFetching}
              onClick={() => void listing.refetch()}
            >
              <RotateCw className={cn(listing.isFetching && 'animate-spin')} />
              {t('retry')}
            </Button>
          </div>
          <DataState
            query={listing}
            skeleton={<Notice icon={<Spinner />} text={t('loading')} />}
            errorTitle={(reason) => `${reason} ${t('workspacePicker.retryHint')}`}
            isEmpty={() => items.length === 0}
            empty={<Notice text={t('workspacePicker.noResults')} />}
          >
            {() => (
              <ScrollArea className="max-h-56">
                <div id={`${id}-results`} role="listbox" aria-label={t('workspacePicker.results')} className="p-1">
                  {items.map((item) => (
                    <ResultRow
                      key={item.id}
                      id={`${id}-${item.id}`}
                      item={item}
                      isActive={item === activeItem}
                      isChosen={choice.isChosen(item)}
                      disabled={isDisabled}
                      onChoose={() => choose(item)}
                    />
                  ))}
                </div>
              </ScrollArea>
            )}
          </DataState>
        </section>
      )}

      {selections.map(
        ({ kind, path }) =>
          kind === 'folder' && <WorkspaceFolder key={path} path={path} choice={choice} disabled={isDisabled} />,
      )}
      <p className="rounded-lg bg-muted px-3 py-2 text-muted-foreground">
        {t('workspacePicker.summary', { count: files.length })}
      </p>
    </div>
  )
}

/** The next enabled item. Wraps around at the ends of the list. */
function nextEnabled(items: WorkspacePickerItem[], current: WorkspacePickerItem | undefined, step: number) {
  const enabled = items.filter((item) => !item.disabled)
  const index = current ? enabled.indexOf(current) : -1
  return enabled.at((index + step) % enabled.length)
}

interface ResultRowProps {
  id: string
  item: WorkspacePickerItem
  isActive: boolean
  isChosen: boolean
  disabled: boolean
  onChoose: () => void
}

function ResultRow({ id, item, isActive, isChosen, disabled, onChoose }: ResultRowProps) {
  const { t } = useTexts('common')
  return (
    <button
      id={id}
      type="button"
      role="option"
      tabIndex={-1}
      aria-selected={isChosen}
      disabled={item.disabled || isChosen || disabled}
      onClick={onChoose}
      className={cn(
        'flex w-full items-center gap-2.5 rounded-md px-2 py-1.5 text-left hover:bg-muted disabled:pointer-events-none disabled:opacity-60',
        isActive && !isChosen && 'bg-muted',
      )}
    >
      <KindIcon kind={item.kind} />
      <PickerItemText item={item} />
      <Badge variant={isChosen ? 'success' : 'outline'}>
        {isChosen ? t('workspacePicker.selected') : t(`workspacePicker.${item.kind}`)}
      </Badge>
    </button>
  )
}

function KindIcon({ kind }: { kind: 'file' | 'folder' }) {
  const Icon = kind === 'folder' ? Folder : File
  return <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />
}

function Notice({ icon, text }: { icon?: ReactNode; text: string }) {
  return (
    <p className="flex items-center justify-center gap-2 px-3 py-8 text-center text-muted-foreground">
      {icon}
      {text}
    </p>
  )
}
