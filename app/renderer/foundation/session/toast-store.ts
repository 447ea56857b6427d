import { create } from 'zustand'
import { describeError } from '../errors/describe-error'
import { onSessionChange } from './on-session-change'

export interface Toast {
  id: number
  variant: 'default' | 'success' | 'destructive' | 'warning'
  title: string
  message: string
  /** In milliseconds. */
  duration: number
}

interface ToastState {
  /** The visible toasts, the newest last. There are never more than three. */
  toasts: Toast[]
  /** Shows a toast and removes it after `duration` milliseconds. */
  add: (toast: Omit<Toast, 'id' | 'duration'>, duration?: number) => void
  dismiss: (id: number) => void
  /** Stops the timer of a toast. The returned function starts it again. */
  pause: (toast: Toast) => () => void
}

const MAX_VISIBLE = 3
const DURATION = 4000
let lastId = 0
const timers = new Map<number, ReturnType<typeof setTimeout>>()

export const useToastStore = create<ToastState>()((set) => {
  function dismiss(id: number) {
    clearTimeout(timers.get(id))
    timers.delete(id)
    set(({ toasts }) => ({ toasts: toasts.filter((toast) => toast.id !== id) }))
  }
  function startTimer({ id, duration }: Toast) {
    timers.set(
      id,
      setTimeout(() => dismiss(id), duration),
    )
  }
  return {
    toasts: [],
    dismiss,
    add(content, duration = DURATION) {
      lastId += 1
      const toast = { ...content, id: lastId, duration }
      set(({ toasts }) => ({ toasts: [...toasts, toast].slice(-MAX_VISIBLE) }))
      startTimer(toast)
    },
    pause(toast) {
      clearTimeout(timers.get(toast.id))
      return () => startTimer(toast)
    },
  }
})

// Toasts may contain data of the previous user.
onSessionChange(() => useToastStore.setState({ toasts: [] }))

interface ToastOptions {
  /** In milliseconds. Default: 4000. */
  duration?: number
}

/**
 * Shows a toast, also from outside of components. A message that is an error is replaced by a readable text.
 * `toast.error` does the same with texts, because they usually come from the backend.
 */
export const toast = {
  success: (title: string, message?: unknown, options?: ToastOptions) =>
    show('success', title, plainText(message), options),
  warning: (title: string, message?: unknown, options?: ToastOptions) =>
    show('warning', title, plainText(message), options),
  info: (title: string, message?: unknown, options?: ToastOptions) =>
    show('default', title, plainText(message), options),
  error: (title: string, message?: unknown, options?: ToastOptions) =>
    show('destructive', title, isBlank(message) ? '' : describeError(message), options),
}

function show(variant: Toast['variant'], title: string, message: string, options?: ToastOptions) {
  useToastStore.getState().add({ variant, title, message }, options?.duration)
}

function plainText(message: unknown): string {
  if (isBlank(message)) return ''
  return typeof message === 'string' ? message : describeError(message)
}

function isBlank(message: unknown): boolean {
  return message === undefined || message === null || (typeof message === 'string' && !message.trim())
}
