import { ChevronDown, RefreshCw } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { FIELD_CLASSES, Input } from '@/foundation/ui/input'
import { Popover, PopoverContent, PopoverTrigger } from '@/foundation/ui/popover'
import { Skeleton } from '@/foundation/ui/skeleton'
import { type TtsVoice, voiceName } from '../tts-config'
import { VoicePreviewButton } from './voice-preview-button'

interface SearchableVoiceListProps {
  id: string
  voices: TtsVoice[]
  value: string
  onChange: (voiceId: string) => void
  isLoading?: boolean
  onRefresh?: () => void
}

export function SearchableVoiceList(props: SearchableVoiceListProps) {
  const { id, voices, value, onChange, isLoading, onRefresh } = props
  const { t } = useTexts('tts')
  const [isOpen, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const chosen = voices.find(({ voice_id }) => voice_id === value)
  const buttonText = chosen ? voiceName(chosen) : t('voice_placeholder')
  const matchesSearch = createTextFilter(search)
  const found = voices.filter((voice) => matchesSearch(voiceName(voice)))

  function changeOpen(next: boolean) {
    setSearch('')
    setOpen(next)
  }

  function choose(voice: TtsVoice) {
    onChange(voice.voice_id)
    changeOpen(false)
  }

  /** After a search, Enter selects the first voice. */
  function handleKeyDown(event: KeyboardEvent) {
    const [first] = found
    if (event.key === 'Enter' && !event.nativeEvent.isComposing && search.trim() && first && !isLoading) choose(first)
  }

  return (
    <Popover open={isOpen} onOpenChange={changeOpen}>
      <PopoverTrigger
        type="button"
        id={id}
        aria-label={`${t('voice_label')}: ${buttonText}`}
        className={cn(FIELD_CLASSES, 'flex h-control items-center justify-between gap-2 pr-2 pl-2.5 text-left')}
      >
        <span className={cn('truncate', !chosen && 'text-faint-foreground')}>
          {isLoading ? t('voice_loading') : buttonText}
        </span>
        <ChevronDown aria-hidden className="size-4 shrink-0 text-muted-foreground" />
      </PopoverTrigger>
      <PopoverContent align="start" className="flex w-(--anchor-width) min-w-72 flex-col gap-2 p-2">
        <div className="flex gap-1">
          <Input
            autoFocus
            type="search"
            value={search}
            onChange={(event) => setSearch(event.target.value)}
            onKeyDown={handleKeyDown}
            aria-label={t('voice_placeholder')}
            placeholder={t('voice_placeholder')}
          />
          {onRefresh && (
            <IconButton label={t('voice_refresh')} disabled={isLoading} onClick={onRefresh}>
              <RefreshCw className={cn(isLoading && 'animate-spin')} />
            </IconButton>
          )}
        </div>
        {isLoading ? (
          <Skeleton className="h-24" />
        ) : found.length === 0 ? (
          <p className="px-2 py-4 text-center text-muted-foreground text-sm">
            {t(voices.length === 0 ? 'voice_save_config_first' : 'voice_no_voices')}
          </p>
        ) : (
          <ul className="max-h-64 overflow-y-auto">
            {found.map((voice) => (
              <li
                key={voice.voice_id}
                className={cn('flex items-center rounded-md hover:bg-muted', voice === chosen && 'bg-brand-muted')}
              >
                <button
                  type="button"
                  aria-pressed={voice === chosen}
                  onClick={() => choose(voice)}
                  className="flex min-h-8 min-w-0 flex-1 items-center gap-1.5 px-2 text-left text-sm pointer-coarse:min-h-11"
                >
                  <span className="min-w-0 flex-1 truncate">{voiceName(voice)}</span>
                  {labelsOf(voice).map((label) => (
                    <Badge key={label} variant="outline">
                      {label}
                    </Badge>
                  ))}
                </button>
                <VoicePreviewButton previewUrl={voice.preview_url} />
              </li>
            ))}
          </ul>
        )}
      </PopoverContent>
    </Popover>
  )
}

/** The two most informative labels. */
function labelsOf({ labels }: TtsVoice): string[] {
  const values = ['gender', 'accent', 'age', 'use_case', 'style'].map((name) => labels?.[name])
  return [...new Set(values.filter((value) => !!value) as string[])].slice(0, 2)
}
