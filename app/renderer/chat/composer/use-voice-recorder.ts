import { useEffect, useRef, useState } from 'react'
import { holdDrafts } from '@/foundation/leaving/holds'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'

/** A recording goes with the tab, even a moment after the line was back. */
let isHeld = false
holdDrafts(() => isHeld)

interface Recording {
  recorder?: MediaRecorder
  slices: Blob[]
  clock?: ReturnType<typeof setInterval>
  /** Takes what was recorded; nothing after a cancelled recording. */
  deliver: (audio: Blob | null) => void
}

/**
 * Records from the microphone, which is held only meanwhile. `onCutShort` receives what was recorded until the
 * microphone went away or the screen did, as when the connection is lost.
 */
export function useVoiceRecorder(onCutShort: (audio: Blob) => void) {
  const [isRecording, setRecording] = useState(false)
  const [duration, setDuration] = useState(0)
  const current = useRef<Recording>(null)
  const latest = useRef(onCutShort)
  useEffect(() => {
    latest.current = onCutShort
  })
  useEffect(
    () => () => {
      if (current.current?.recorder) current.current.recorder.stop()
      else current.current = null
    },
    [],
  )

  function release() {
    const recording = current.current
    current.current = null
    isHeld = false
    clearInterval(recording?.clock)
    for (const track of recording?.recorder?.stream.getTracks() ?? []) track.stop()
    setRecording(false)
  }

  function cancelRecording() {
    const recording = current.current
    release()
    setDuration(0)
    if (recording?.recorder) recording.deliver(null)
  }

  async function startRecording(): Promise<void> {
    cancelRecording()
    const mimeType = FORMATS.find((format) => window.MediaRecorder?.isTypeSupported(format))
    if (!mimeType) return toast.error(translator.t('chat:composer.cannotRecord'))
    const recording: Recording = { slices: [], deliver: (audio) => audio && latest.current(audio) }
    current.current = recording
    const recorder = await openRecorder(mimeType, () => current.current === recording)
    if (!recorder) return
    recording.recorder = recorder
    recorder.ondataavailable = ({ data }) => data.size > 0 && recording.slices.push(data)
    recorder.onstop = () => {
      if (current.current !== recording) return
      release()
      recording.deliver(recording.slices.length > 0 ? new Blob(recording.slices, { type: recorder.mimeType }) : null)
    }
    const start = performance.now()
    recording.clock = setInterval(() => setDuration(Math.floor((performance.now() - start) / 1000)), 1000)
    recorder.start(SLICE)
    setRecording(true)
    isHeld = true
  }

  /** Resolves with the recorded audio, or with nothing when there is none. */
  async function stopRecording(): Promise<Blob | null> {
    const recording = current.current
    if (recording?.recorder?.state !== 'recording') return null
    return new Promise((resolve) => {
      recording.deliver = resolve
      recording.recorder?.stop()
    })
  }

  return { isRecording, duration, startRecording, stopRecording, cancelRecording }
}

/** Nothing when there is no microphone, the user refuses it, or it is no longer wanted once it is there. */
async function openRecorder(mimeType: string, isWanted: () => boolean): Promise<MediaRecorder | null> {
  let stream: MediaStream | undefined
  try {
    stream = await navigator.mediaDevices.getUserMedia({ audio: true })
    if (isWanted()) return new MediaRecorder(stream, { mimeType })
  } catch {
    // Shown by the browser itself.
  }
  for (const track of stream?.getTracks() ?? []) track.stop()
  return null
}

/** The first that the browser knows. Safari knew only the last for long. */
const FORMATS = ['audio/webm;codecs=opus', 'audio/webm', 'audio/mp4']
/** How often the recorder hands on audio, in milliseconds. */
const SLICE = 100
