import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { type NamedProvider, type TtsProviderCapability, type TtsVoice, voiceName } from '../tts-config'
import { useRefreshTtsVoices, useTtsVoices } from '../use-tts'
import { SearchableVoiceList } from './searchable-voice-list'

interface VoicePickerProps {
  /** The id of the control, for its label. */
  id: string
  provider: NamedProvider
  capability: TtsProviderCapability | undefined
  value: string
  onChange: (voiceId: string) => void
}

/** Selects a voice. The control depends on how the provider offers its voices. */
export function VoicePicker({ id, provider, capability, value, onChange }: VoicePickerProps) {
  const voices = capability?.voices ?? []
  if (provider === 'gemini' && voices.length > 0)
    return (
      <SearchableVoiceList
        id={id}
        voices={voices.map(({ preview_url, ...voice }) => voice)}
        value={value}
        onChange={onChange}
      />
    )
  if (!capability?.custom_features?.voices_dynamic && voices.length > 0)
    return <StaticVoiceSelect id={id} voices={voices} value={value} onChange={onChange} />
  return <AccountVoicePicker id={id} value={value} onChange={onChange} allowsText={provider === 'minimax'} />
}

function StaticVoiceSelect({
  id,
  voices,
  value,
  onChange,
}: Omit<VoicePickerProps, 'provider' | 'capability'> & { voices: TtsVoice[] }) {
  const { t } = useTexts('tts')
  return (
    <Select value={value} onValueChange={onChange}>
      <SelectTrigger id={id} aria-label={t('voice_label')}>
        <SelectValue placeholder={t('voice_placeholder')} />
      </SelectTrigger>
      <SelectContent>
        {voices.map((voice) => (
          <SelectItem key={voice.voice_id} value={voice.voice_id}>
            {voiceName(voice)}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}

interface AccountVoicePickerProps {
  id: string
  value: string
  onChange: (voiceId: string) => void
  /** Lets the user type an id if the list can't be loaded. */
  allowsText: boolean
}

function AccountVoicePicker({ id, value, onChange, allowsText }: AccountVoicePickerProps) {
  const { t } = useTexts('tts')
  const { data: voices = [], isError, isFetching } = useTtsVoices()
  const refreshVoices = useRefreshTtsVoices()
  const [isRefreshing, setRefreshing] = useState(false)
  if (allowsText && isError && voices.length === 0)
    return (
      <Input
        id={id}
        value={value}
        spellCheck={false}
        aria-label={t('voice_label')}
        placeholder={t('voice_picker.enter_voice_id')}
        onChange={(event) => onChange(event.target.value)}
      />
    )
  return (
    <SearchableVoiceList
      id={id}
      voices={voices}
      value={value}
      onChange={onChange}
      isLoading={isFetching || isRefreshing}
      onRefresh={async () => {
        setRefreshing(true)
        await refreshVoices()
        setRefreshing(false)
      }}
    />
  )
}
