import { durationBetween, formatDuration } from '@/foundation/format/durations'
import type { Trace, TraceError, TraceSpan } from './trace'

/** Previews name pictures and files by tags such as `<media:image>`, which mean nothing to a reader. */
export function replaceMediaTags<Text extends string | undefined>(text: Text): Text {
  return text?.replace(/<media:\w+>/g, '[media]') as Text
}

/** The best that a failed step tells of its failure. */
export function failureExcerpt({ error, output_preview, input_preview }: TraceSpan | TraceError): string {
  return replaceMediaTags(error || output_preview || input_preview || '')
}

/** How long a run or a step took; "—" while nobody knows. */
export function durationOf({ duration_ms, start_time, end_time }: Trace | TraceSpan): string {
  return formatDuration(duration_ms || durationBetween(start_time, end_time))
}
