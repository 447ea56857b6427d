import { Plus, X } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import type { TtsSpeaker } from '../tts-config'

const MAX_SPEAKERS = 2

interface MultiSpeakerEditorProps {
  speakers: TtsSpeaker[]
  /** The ids of the voices. */
  voices: string[]
  onChange: (speakers: TtsSpeaker[]) => void
}

export function MultiSpeakerEditor({ speakers, voices, onChange }: MultiSpeakerEditorProps) {
  const { t } = useTexts('tts')
  const change = (index: number, changes: Partial<TtsSpeaker>) =>
    onChange(speakers.map((one, position) => (position === index ? { ...one, ...changes } : one)))
  const isFull = speakers.length >= MAX_SPEAKERS
  return (
    <div className="flex flex-col gap-2">
      <p className="text-muted-foreground text-xs">{t('gemini.multiSpeakerHint')}</p>
      {speakers.map(({ speaker, voiceId }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two speakers may have the same name
        <div key={index} className="flex gap-2">
          <Input
            value={speaker}
            aria-label={t('gemini.speakerName')}
            placeholder={t('gemini.speakerName')}
            onChange={(event) => change(index, { speaker: event.target.value })}
          />
          <Select value={voiceId} onValueChange={(voice) => change(index, { voiceId: voice })}>
            <SelectTrigger aria-label={t('voice_label')}>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {voices.map((voice) => (
                <SelectItem key={voice} value={voice}>
                  {voice}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
          <IconButton
            label={speaker ? `${t('gemini.removeSpeaker')}: ${speaker}` : t('gemini.removeSpeaker')}
            onClick={() => onChange(speakers.filter((_, position) => position !== index))}
          >
            <X />
          </IconButton>
        </div>
      ))}
      <Button
        type="button"
        variant="outline"
        size="sm"
        className="w-fit"
        disabled={isFull}
        onClick={() => onChange([...speakers, { speaker: '', voiceId: voices[0] ?? '' }])}
      >
        <Plus />
        {t(isFull ? 'gemini.maxSpeakersReached' : 'gemini.addSpeaker')}
      </Button>
    </div>
  )
}
