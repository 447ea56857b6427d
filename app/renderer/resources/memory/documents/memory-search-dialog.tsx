import { Search } from 'lucide-react'
import { type SyntheticEvent, useState } from 'react'
import { useAgentChoices } from '@/agents/use-agent-choices'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { MemoryScoreBar } from '../score-bar'
import { useMemorySearch } from '../use-memory'

interface MemorySearchDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The agent chosen on the screen. */
  agentId: string
}

/** Searches an agent's memory by meaning. The query and its results are kept while the screen is open. */
export function MemorySearchDialog({ open, onOpenChange, agentId }: MemorySearchDialogProps) {
  const { t } = useTexts('memory')
  const agents = useAgentChoices()
  const search = useMemorySearch()
  const [text, setText] = useState('')
  const [selection, setSelection] = useState({ screenAgentId: agentId, searchedAgentId: agentId })
  if (selection.screenAgentId !== agentId) setSelection({ screenAgentId: agentId, searchedAgentId: agentId })
  const query = text.trim()

  function submit(event: SyntheticEvent) {
    event.preventDefault()
    if (query) void search.fetch({ agentId: selection.searchedAgentId, query })
  }
  const note = (text: string) => (
    <p role="status" className="py-6 text-center text-muted-foreground text-sm">
      {text}
    </p>
  )

  return (
    <TitledDialog open={open} onOpenChange={onOpenChange} size="3xl" title={t('searchDialog.title')}>
      <form onSubmit={submit} className="flex flex-wrap gap-2">
        <Input
          type="search"
          value={text}
          onChange={(event) => setText(event.target.value)}
          aria-label={t('searchDialog.queryPlaceholder')}
          placeholder={t('searchDialog.queryPlaceholder')}
          className="min-w-48 flex-1"
        />
        <Select
          value={selection.searchedAgentId}
          onValueChange={(searchedAgentId) => setSelection({ ...selection, searchedAgentId })}
        >
          <SelectTrigger className="w-52" aria-label={t('searchDialog.agentIdPlaceholder')}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {agents.map(({ value, label }) => (
              <SelectItem key={value} value={value}>
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
        <Button disabled={!query} loading={search.isFetching}>
          <Search />
          {t('searchDialog.search')}
        </Button>
      </form>
      {!search.request && note(t('searchDialog.noResults'))}
      <DataState
        query={search.query}
        skeleton={note(t('searchDialog.searching'))}
        isEmpty={(results) => results.length === 0}
        empty={note(t('searchDialog.noResults'))}
        errorTitle={t('toast.searchFailed')}
      >
        {(results) => (
          <div className="flex flex-col gap-2">
            <p role="status" className="text-muted-foreground text-sm">
              {t('searchDialog.results')}: {results.length}
            </p>
            {results.map((hit, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the same lines may be found twice
              <article key={index} className="rounded-md border border-border p-3">
                <div className="mb-1.5 flex flex-wrap items-center gap-2 text-xs">
                  <span className="wrap-anywhere font-mono">{hit.path}</span>
                  <span className="text-muted-foreground tabular-nums">
                    L{hit.start_line}-{hit.end_line}
                  </span>
                  <MemoryScoreBar score={hit.score} />
                  {hit.scope && <Badge variant={hit.scope === 'personal' ? 'secondary' : 'outline'}>{hit.scope}</Badge>}
                </div>
                <pre className="wrap-anywhere whitespace-pre-wrap text-xs">{hit.snippet}</pre>
              </article>
            ))}
          </div>
        )}
      </DataState>
    </TitledDialog>
  )
}
