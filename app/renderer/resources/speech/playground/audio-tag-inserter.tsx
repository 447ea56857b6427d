import { useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { AUDIO_TAG_CATEGORIES, AUDIO_TAGS } from './audio-tags'

/** Lets the user insert audio tags, such as "[laughs]", into a text. */
export function AudioTagInserter({ onInsert }: { onInsert: (tag: string) => void }) {
  const { t } = useTexts('tts')
  const [search, setSearch] = useState('')
  const [category, setCategory] = useState<(typeof AUDIO_TAG_CATEGORIES)[number]>('all')
  const matchesSearch = createTextFilter(search)
  const isSearching = search.trim() !== ''
  const shown = AUDIO_TAGS.filter((one) =>
    isSearching ? matchesSearch(one.tag, one.description) : category === 'all' || one.category === category,
  )
  return (
    <div className="flex flex-col gap-2">
      <p className="text-muted-foreground text-xs">{t('gemini.audioTagsHint')}</p>
      <Input
        type="search"
        value={search}
        onChange={(event) => setSearch(event.target.value)}
        aria-label={t('gemini.searchPlaceholder')}
        placeholder={t('gemini.searchPlaceholder')}
        className="sm:w-64"
      />
      {!isSearching && (
        <SegmentedControl
          label={t('gemini.categories')}
          value={category}
          onChange={setCategory}
          choices={AUDIO_TAG_CATEGORIES.map((value) => ({ value, label: t(`gemini.filter.${value}`) }))}
        />
      )}
      <div className="flex max-h-32 flex-wrap gap-1.5 overflow-y-auto">
        {shown.map(({ tag, description }) => (
          <button
            key={tag}
            type="button"
            title={description}
            onClick={() => onInsert(tag)}
            className="rounded-md border border-border px-2 py-0.5 font-mono text-xs hover:border-border-strong hover:bg-muted pointer-coarse:min-h-9"
          >
            {tag}
          </button>
        ))}
      </div>
    </div>
  )
}
