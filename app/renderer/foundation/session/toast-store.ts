import { create } from 'zustand'
import { describeError } from '../errors/describe-error'
import { onSessionChange } from './on-session-change'

export interface Toast {
  id: number
  variant: 'default' | 'success' | 'destructive' | 'warning'
  title: string
  message: string
  /** Milliseconds on screen. */
  duration: number
}

interface ToastState {
  /** What is on screen, the newest last; never more than three. */
  toasts: Toast[]
  /** Shows a toast and removes it after `duration` milliseconds. */
  add: (toast: Omit<Toast, 'id' | 'duration'>, duration?: number) => void
  dismiss: (id: number) => void
  /** Keeps a toast on screen. The returned function starts its time again. */
  pause: (toast: Toast) => () => void
}

const MOST_VISIBLE = 3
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
      set(({ toasts }) => ({ toasts: [...toasts, toast].slice(-MOST_VISIBLE) }))
      startTimer(toast)
    },
    pause(toast) {
      clearTimeout(timers.get(toast.id))
      return () => startTimer(toast)
    },
  }
})

// They tell of somebody's work, which isn't for the next person's eyes.
onSessionChange(() => useToastStore.setState({ toasts: [] }))

interface ToastOptions {
  /** Milliseconds on screen, 4000 unless given. */
  duration?: number
}

/**
 * Tells the user how something went, from anywhere. The message may be an error: it is put into plain words. Every
 * message of `error` is, since what comes from a backend isn't written for people.
 */
export const toast = {
  success: (title: string, message?: unknown, options?: ToastOptions) =>
    show('success', title, plainText(message), options),
  warning: (title: string, message?: unknown, options?: ToastOptions) =>
    show('warning', title, plainText(message), options),
  info: (title: string, message?: unknown, options?: ToastOptions) =>
    show('default', title, plainText(message), options),
  error: (title: string, message?: unknown, options?: ToastOptions) =>
    show('destructive', title, isMissing(message) ? '' : describeError(message), options),
}

function show(variant: Toast['variant'], title: string, message: string, options?: ToastOptions) {
  useToastStore.getState().add({ variant, title, message }, options?.duration)
}

function plainText(message: unknown): string {
  if (isMissing(message)) return ''
  return typeof message === 'string' ? message : describeError(message)
}

function isMissing(message: unknown): boolean {
  return message === undefined || message === null || (typeof message === 'string' && !message.trim())
}
