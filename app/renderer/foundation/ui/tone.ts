/** The meaning of a colour, for badges, notices and other components. */
export type Tone = 'brand' | 'info' | 'success' | 'warning' | 'danger' | 'neutral'

/** For boxes with a border and text, such as badges and notices. */
export const TONE_BADGE_CLASSES: Record<Tone, string> = {
  brand: 'border-brand-border bg-brand-muted text-brand',
  info: 'border-info-border bg-info-muted text-info',
  success: 'border-success-border bg-success-muted text-success',
  warning: 'border-warning-border bg-warning-muted text-warning',
  danger: 'border-danger-border bg-danger-muted text-danger',
  neutral: 'border-neutral-border bg-neutral-muted text-neutral',
}

/** For solid dots and bars. */
export const TONE_DOT_CLASSES: Record<Tone, string> = {
  brand: 'bg-brand-solid dark:bg-brand',
  info: 'bg-info-solid dark:bg-info',
  success: 'bg-success-solid dark:bg-success',
  warning: 'bg-warning-solid dark:bg-warning',
  danger: 'bg-danger-solid dark:bg-danger',
  neutral: 'bg-neutral-solid dark:bg-neutral',
}

export const TONE_TEXT_CLASSES: Record<Tone, string> = {
  brand: 'text-brand',
  info: 'text-info',
  success: 'text-success',
  warning: 'text-warning',
  danger: 'text-danger',
  neutral: 'text-neutral',
}
