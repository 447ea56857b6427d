/** Ten colours that are easy to distinguish, in light and dark mode. */
export const CHART_PALETTE = [
  'oklch(0.6 0.1 174)',
  'oklch(0.62 0.14 250)',
  'oklch(0.7 0.14 70)',
  'oklch(0.6 0.17 25)',
  'oklch(0.6 0.14 305)',
  'oklch(0.68 0.14 135)',
  'oklch(0.68 0.1 215)',
  'oklch(0.66 0.15 350)',
  'oklch(0.55 0.07 100)',
  'oklch(0.58 0.04 260)',
]

/** For errors, in all charts. */
export const ERROR_COLOUR = 'var(--danger-solid)'
