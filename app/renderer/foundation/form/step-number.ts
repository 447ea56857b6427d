interface Steps {
  step: number | 'any'
  min?: number
  max?: number
}

/** The value after an arrow key, as in native number inputs: steps are counted from `min`. */
export function stepNumber(value: number, direction: 1 | -1, { step, min, max }: Steps): number {
  const begin = step === 'any' ? value : (min ?? 0)
  const size = step === 'any' ? 1 : step
  const steps = exact((value - begin) / size)
  const next = exact(begin + size * (direction > 0 ? Math.floor(steps) + 1 : Math.ceil(steps) - 1))
  return Math.min(max ?? Infinity, Math.max(min ?? -Infinity, next))
}

/** Removes floating-point errors: 0.1 + 0.2 becomes 0.3. */
function exact(value: number): number {
  return Number(value.toPrecision(15))
}
