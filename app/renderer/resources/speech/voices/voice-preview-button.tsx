import { Play, Square } from 'lucide-react'
import { useSyncExternalStore } from 'react'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { useRefreshTtsVoices } from '../use-tts'

/** The sample that is being played. All buttons share it, so that only one sample plays at a time. */
let playing: { url: string; player: HTMLAudioElement } | undefined
const listeners = new Set<() => void>()

function setPlaying(next: typeof playing) {
  playing?.player.pause()
  playing = next
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    // The last button has unmounted, so the user couldn't stop the sample any more.
    if (listeners.size === 0) setPlaying(undefined)
  }
}

export function VoicePreviewButton({ previewUrl }: { previewUrl: string | undefined }) {
  const { t } = useTexts('tts')
  const refreshVoices = useRefreshTtsVoices()
  const isPlaying = useSyncExternalStore(subscribe, () => !!previewUrl && playing?.url === previewUrl)
  if (!previewUrl) return null

  function toggle(url: string) {
    if (isPlaying) return setPlaying(undefined)
    const player = new Audio(url)
    const isCurrent = () => playing?.player === player
    player.addEventListener('ended', () => isCurrent() && setPlaying(undefined))
    function fail() {
      // The sample was stopped before it started, or the error has already been shown.
      if (!isCurrent()) return
      setPlaying(undefined)
      toast.warning(t('voice_preview_error'))
      void refreshVoices()
    }
    player.addEventListener('error', fail)
    setPlaying({ url, player })
    player.play().catch(fail)
  }

  return (
    <IconButton
      label={t(isPlaying ? 'voice_stop_preview' : 'voice_preview')}
      className="size-7 pointer-coarse:size-11"
      onClick={() => toggle(previewUrl)}
    >
      {isPlaying ? <Square /> : <Play />}
    </IconButton>
  )
}
