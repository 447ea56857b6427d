import { useEffect, useRef, useState } from 'react'
import { addDraftCheck } from '@/foundation/leaving/leave-guards'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'

/**
 * A recording counts as a draft until its audio was delivered, which may be shortly after the screen was unmounted.
 * Otherwise the tab could be closed without a warning, and the recording would be lost.
 */
let hasRecording = false
addDraftCheck(() => hasRecording)

interface Recording {
  recorder?: MediaRecorder
  slices: Blob[]
  clock?: ReturnType<typeof setInterval>
  /** Called when the recording ends: with its audio, or with null if there is none. */
  deliver: (audio: Blob | null) => void
}

/**
 * Records audio from the microphone, which is released after each recording. `onCutShort` receives the audio if the
 * recording ends by itself, because the microphone was disconnected, or the screen was left or hidden by a lost
 * connection.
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
    hasRecording = false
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
    hasRecording = true
  }

  /** Resolves with the recorded audio, or with null if there is none. */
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

/** Resolves with null if there is no microphone, if access is denied, or if the recording was cancelled meanwhile. */
async function openRecorder(mimeType: string, isWanted: () => boolean): Promise<MediaRecorder | null> {
  let stream: MediaStream | undefined
  try {
    stream = await navigator.mediaDevices.getUserMedia({ audio: true })
    if (isWanted()) return new MediaRecorder(stream, { mimeType })
  } catch {
    // The browser itself informs the user.
  }
  for (const track of stream?.getTracks() ?? []) track.stop()
  return null
}

/** The first supported format is used. Older versions of Safari only support the last one. */
const FORMATS = ['audio/webm;codecs=opus', 'audio/webm', 'audio/mp4']
/** How often the recorder delivers audio, in milliseconds. */
const SLICE = 100
