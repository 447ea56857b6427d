import { Play, Square } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Count } from '@/foundation/ui/count'
import { Label } from '@/foundation/ui/label'
import { Textarea } from '@/foundation/ui/textarea'
import { insertTagAtCaret } from '../tts-config'
import { type SynthesisRequest, useSynthesize } from '../use-tts'
import { AudioTagInserter } from './audio-tag-inserter'

const PLAYGROUND_MAX_CHARS = 500

interface TtsPlaygroundProps {
  provider: string
  voiceId: string
  modelId: string
  showAudioTags: boolean
  text: string
  onText: (text: string) => void
}

/** Speaks a text with the stored settings. */
export function TtsPlayground(props: TtsPlaygroundProps) {
  const { provider, voiceId, modelId, showAudioTags, text, onText } = props
  const { t } = useTexts('tts')
  const synthesize = useSynthesize()
  const { play, stop, isPlaying } = usePlayer()
  const field = useRef<HTMLTextAreaElement>(null)
  const speech = useLazyQuery({
    queryFn: async (request: SynthesisRequest) => play(await synthesize(request)),
    errorToast: t('playground.playbackFailed'),
  })
  useUnsavedWarning(text.trim() !== '' && speech.request?.for.text !== text.trim())
  const speak = () =>
    speech.fetch({
      text: text.trim(),
      provider,
      voice_id: voiceId || undefined,
      model_id: modelId || undefined,
    })

  function insert(tag: string) {
    const caret = field.current?.selectionStart ?? text.length
    const next = insertTagAtCaret(text, tag, caret)
    const nextCaret = caret + next.length - text.length
    onText(next)
    requestAnimationFrame(() => {
      field.current?.focus()
      // A new text moves the caret to its end, where the next tag would be inserted.
      field.current?.setSelectionRange(nextCaret, nextCaret)
    })
  }

  const canPlay = text.trim() !== '' && text.length <= PLAYGROUND_MAX_CHARS && !isPlaying
  return (
    <div className="flex flex-col gap-3">
      <div className="flex items-end justify-between gap-3">
        <Label htmlFor="playground-text">{t('playground.inputLabel')}</Label>
        <span className="text-muted-foreground text-xs tabular-nums">
          <Count value={text.length} />/<Count value={PLAYGROUND_MAX_CHARS} />
        </span>
      </div>
      <Textarea
        ref={field}
        id="playground-text"
        rows={3}
        // Tags may exceed the limit. The user must still be able to shorten the text.
        maxLength={Math.max(PLAYGROUND_MAX_CHARS, text.length)}
        value={text}
        onChange={(event) => onText(event.target.value)}
        placeholder={t('playground.placeholder')}
      />
      {showAudioTags && <AudioTagInserter onInsert={insert} />}
      <div className="flex gap-2">
        <Button type="button" disabled={!canPlay} onClick={speak}>
          <Play />
          {t(speech.isFetching ? 'playground.synthesizing' : 'playground.play')}
        </Button>
        {isPlaying && (
          <Button type="button" variant="outline" onClick={stop}>
            <Square />
            {t('playground.stop')}
          </Button>
        )}
      </div>
    </div>
  )
}

/** An audio player that stops when its screen closes. */
function usePlayer() {
  const [player] = useState(() => new Audio())
  const [isPlaying, setPlaying] = useState(false)
  const url = useRef('')
  const isUnmounted = useRef(false)

  useEffect(() => {
    isUnmounted.current = false
    const stopped = () => setPlaying(false)
    player.addEventListener('ended', stopped)
    player.addEventListener('error', stopped)
    return () => {
      player.removeEventListener('ended', stopped)
      player.removeEventListener('error', stopped)
      player.pause()
      isUnmounted.current = true
      URL.revokeObjectURL(url.current)
    }
  }, [player])

  return {
    isPlaying,
    async play(sound: Blob) {
      // The screen has closed, so the user couldn't stop the sound any more.
      if (isUnmounted.current) return
      URL.revokeObjectURL(url.current)
      url.current = URL.createObjectURL(sound)
      player.src = url.current
      setPlaying(true)
      await player.play().catch((error) => {
        setPlaying(false)
        throw error
      })
    },
    stop() {
      player.pause()
      player.currentTime = 0
      setPlaying(false)
    },
  }
}
