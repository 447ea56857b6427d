import type { StreamEvent } from './event-stream'

/** One phase of a streamed operation. */
interface ProgressStep {
  id: string
  label: string
  status: 'pending' | 'running' | 'done' | 'error'
  detail?: string
  current?: number
  total?: number
  errorMessage?: string
}

/** The data of a `progress` event. */
interface SseProgressUpdate {
  phase: string
  status?: string
  detail?: string
  current?: number
  total?: number
}

/** The data of an `error` event: why the operation failed, and what it has left behind. */
interface SseOperationError {
  phase: string
  detail: string
  rolled_back: boolean
  status?: number
  cleanup?: Record<string, unknown>
  partial_success?: boolean
  created?: unknown[]
  failed_roles?: unknown[]
  warnings?: unknown[]
}

export interface OperationProgress<Result> {
  steps: ProgressStep[]
  status: 'idle' | 'running' | 'complete' | 'error'
  error: SseOperationError | null
  /** Whole seconds since the start. */
  elapsed: number
  /** The data of the `complete` event. */
  result: Result | null
}

export const IDLE_PROGRESS: OperationProgress<never> = {
  steps: [],
  status: 'idle',
  error: null,
  elapsed: 0,
  result: null,
}

/** Returns the progress after an event of the stream. Unknown events and invalid JSON are ignored. */
export function reduceProgress<Result>(
  progress: OperationProgress<Result>,
  { name, data }: StreamEvent,
): OperationProgress<Result> {
  const value = parse(data)
  if (value === undefined) return progress
  if (name === 'complete') return { ...progress, status: 'complete', result: value as Result }
  if (typeof value !== 'object' || value === null) return progress
  if (name === 'progress') return { ...progress, steps: withUpdate(progress.steps, value as SseProgressUpdate) }
  if (name === 'error') return { ...progress, status: 'error', error: reportedError(value as Record<string, unknown>) }
  return progress
}

/**
 * The steps after the end of the stream. A step that was still running gets a final status, so that its spinner stops.
 */
export function finalSteps({ steps, status }: OperationProgress<unknown>): ProgressStep[] {
  const end = status === 'complete' ? 'done' : status === 'error' ? 'error' : 'pending'
  return steps.map((step) => (step.status === 'running' ? { ...step, status: end } : step))
}

export function failedProgress<Result>(
  progress: OperationProgress<Result>,
  phase: string,
  detail: string,
): OperationProgress<Result> {
  return { ...progress, status: 'error', error: { phase, detail, rolled_back: false } }
}

function withUpdate(steps: ProgressStep[], { phase, status, detail, current, total }: SseProgressUpdate) {
  const step: ProgressStep = {
    id: phase,
    label: phase.replaceAll('_', ' ').replace(/(?<=^|\s)\S/g, (letter) => letter.toUpperCase()),
    status: status === 'error' || status === 'done' ? status : 'running',
    detail,
    current,
    total,
  }
  return steps.some(({ id }) => id === phase) ? steps.map((one) => (one.id === phase ? step : one)) : [...steps, step]
}

function reportedError(data: Record<string, unknown>): SseOperationError {
  const detail = [data.detail, data.error].find((text) => typeof text === 'string')
  const given = Object.entries(OPTIONAL_FIELDS).filter(([name, isGiven]) => isGiven(data[name]))
  return {
    phase: typeof data.phase === 'string' ? data.phase : 'error',
    detail: (detail as string | undefined) ?? 'Operation failed',
    rolled_back: data.rolled_back === true,
    ...Object.fromEntries(given.map(([name]) => [name, data[name]])),
  }
}

const OPTIONAL_FIELDS: Record<string, (value: unknown) => boolean> = {
  status: (value) => typeof value === 'number',
  cleanup: (value) => typeof value === 'object' && value !== null && !Array.isArray(value),
  partial_success: (value) => typeof value === 'boolean',
  created: Array.isArray,
  failed_roles: Array.isArray,
  warnings: Array.isArray,
}

function parse(data: string): unknown {
  try {
    return JSON.parse(data)
  } catch {
    return undefined
  }
}
