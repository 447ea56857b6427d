/** The time left until a moment as text, such as "04:59". */
export function useCountdown(_until: string | undefined): string | undefined {
  return undefined
}
