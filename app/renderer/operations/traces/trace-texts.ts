import { durationBetween, formatDuration } from '@/foundation/format/durations'
import type { Trace, TraceError, TraceSpan } from './trace'

/** Replaces tags such as `<media:image>` in previews by "[media]". */
export function replaceMediaTags<Text extends string | undefined>(text: Text): Text {
  return text?.replace(/<media:\w+>/g, '[media]') as Text
}

/** The most specific description of a failure. */
export function failureExcerpt({ error, output_preview, input_preview }: TraceSpan | TraceError): string {
  return replaceMediaTags(error || output_preview || input_preview || '')
}

/** The duration of a run or a step, or "—" if unknown. */
export function durationOf({ duration_ms, start_time, end_time }: Trace | TraceSpan): string {
  return formatDuration(duration_ms || durationBetween(start_time, end_time))
}
