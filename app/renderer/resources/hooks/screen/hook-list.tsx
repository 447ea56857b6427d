import type { UseQueryResult } from '@tanstack/react-query'
import { Plus, Webhook } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { SearchInput } from '@/foundation/ui/search-input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { HookRow } from '../hook-row'
import type { HookTask } from '../hook-task-dialogs'
import { HOOK_EVENTS, type Hook, useToggleHook } from '../use-hooks'

interface HookListProps {
  query: UseQueryResult<Hook[]>
  onStart: (task: HookTask) => void
  onOpen: (hook: Hook) => void
}

export function HookList({ query, onStart, onOpen }: HookListProps) {
  const { t } = useTexts('hooks')
  const toggle = useToggleHook()
  const [text, setText] = useState('')
  const [event, setEvent] = useState('all')
  const [scope, setScope] = useState('all')
  const passes = (hook: Hook) =>
    (event === 'all' || hook.event === event) && (scope === 'all' || hook.scope === scope) && holds(hook, text)

  const createButton = (
    <Button type="button" onClick={() => onStart({ kind: 'create' })}>
      <Plus />
      {t('actions.create')}
    </Button>
  )

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('subtitle')}
        actions={
          <>
            <RefreshButton refreshing={query.isFetching} onClick={() => query.refetch()} />
            {createButton}
          </>
        }
      />
      <div className="flex flex-wrap gap-2">
        <SearchInput value={text} onChange={setText} placeholder={t('filters.event')} />
        <Filter label={t('filters.event')} value={event} onChange={setEvent} choices={HOOK_EVENTS} />
        <Filter label={t('filters.scope')} value={scope} onChange={setScope} choices={['global', 'tenant', 'agent']} />
      </div>
      <DataState
        query={query}
        skeleton={<TableSkeleton />}
        isEmpty={(hooks) => !hooks.some(passes)}
        empty={<EmptyState icon={Webhook} title={t('empty')} action={createButton} />}
      >
        {(hooks) => (
          <ul className="flex flex-col gap-2">
            {hooks.filter(passes).map((hook) => (
              <li key={hook.id}>
                <HookRow
                  hook={hook}
                  onClick={() => onOpen(hook)}
                  onToggle={(enabled) => toggle.mutate({ hookId: hook.id, enabled })}
                  onTest={() => onStart({ kind: 'test', hook })}
                  onEdit={() => onStart({ kind: 'edit', hook })}
                  onDelete={() => onStart({ kind: 'delete', hook })}
                />
              </li>
            ))}
          </ul>
        )}
      </DataState>
    </div>
  )
}

function holds(hook: Hook, text: string): boolean {
  const wanted = text.toLowerCase()
  return [hook.event, hook.handler_type, hook.matcher ?? ''].some((value) => value.toLowerCase().includes(wanted))
}

interface FilterProps {
  label: string
  value: string
  onChange: (value: string) => void
  choices: readonly string[]
}

function Filter({ label, value, onChange, choices }: FilterProps) {
  const { t } = useTexts('hooks')
  return (
    <Select value={value} onValueChange={onChange}>
      <SelectTrigger className="w-fit max-sm:flex-1" aria-label={label}>
        <span className="flex min-w-0 gap-1.5">
          <span className="text-muted-foreground">{label}</span>
          <SelectValue />
        </span>
      </SelectTrigger>
      <SelectContent>
        <SelectItem value="all">{t('filters.all')}</SelectItem>
        {choices.map((choice) => (
          <SelectItem key={choice} value={choice}>
            {choice}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
