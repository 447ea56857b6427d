import { useState } from 'react'

/**
 * What a person changed of stored fields and hasn't saved. The other fields follow the stored ones, so neither a
 * reload nor another save takes away what was typed.
 */
export function useEdits<Fields extends object>(stored: Fields) {
  const [edits, setEdits] = useState<Partial<Fields>>({})
  return {
    values: { ...stored, ...edits },
    edits,
    change: (changes: Partial<Fields>) => setEdits((current) => ({ ...current, ...changes })),
    /** Lets go of what was saved, but for fields that were changed again meanwhile. */
    settle: (saved: Partial<Fields>) =>
      setEdits((current) => {
        const left = Object.entries(current).filter(([name, value]) => saved[name as keyof Fields] !== value)
        return Object.fromEntries(left) as Partial<Fields>
      }),
  }
}
