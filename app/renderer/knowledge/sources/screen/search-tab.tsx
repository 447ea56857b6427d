import { Search } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Input } from '@/foundation/ui/input'
import type { KnowledgeSource } from '../knowledge-source'
import { KnowledgeData, KnowledgeEmptyState } from '../knowledge-states'
import { useKnowledgeSearch } from '../use-knowledge-sources'
import { KnowledgeSearchResults } from './search-results'

interface SearchTabProps {
  teamId: string
  onOpen: (sourceId: string, source?: KnowledgeSource) => void
}

export function SearchTab({ teamId, onOpen }: SearchTabProps) {
  const { t } = useTexts('knowledge')
  const [text, setText] = useState('')
  const [submitted, setSubmitted] = useState('')
  const query = useKnowledgeSearch(teamId, submitted)

  function submit(event: FormEvent) {
    event.preventDefault()
    if (text.trim()) setSubmitted(text.trim())
  }

  return (
    <div className="flex flex-col gap-4">
      <form onSubmit={submit} className="flex max-w-2xl gap-2">
        <Input
          type="search"
          value={text}
          onChange={(event) => setText(event.target.value)}
          placeholder={t('search.placeholder')}
          aria-label={t('search.placeholder')}
          className="[&::-webkit-search-cancel-button]:hidden"
        />
        <Button type="submit" disabled={!text.trim()}>
          <Search />
          {t('actions.search')}
        </Button>
      </form>
      {submitted ? (
        <KnowledgeData
          query={query}
          isEmpty={({ sources, chunks }) => !sources?.length && !chunks?.length}
          empty={<KnowledgeEmptyState title={t('search.emptyTitle')} description={t('search.emptyDescription')} />}
        >
          {(result) => <KnowledgeSearchResults result={result} query={submitted} onOpen={onOpen} />}
        </KnowledgeData>
      ) : (
        <KnowledgeEmptyState title={t('search.startTitle')} description={t('search.startDescription')} />
      )}
    </div>
  )
}
