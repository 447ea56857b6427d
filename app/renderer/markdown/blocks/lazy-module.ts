import { useEffect, useState } from 'react'
import { importChunk } from '@/foundation/connection/import-with-retry'

/** A large module that is loaded when it is first needed. */
interface OnDemand<Part> {
  load: () => Promise<Part>
  /** The module, once it is loaded. */
  part?: Part
}

export function lazyModule<Part>(importPart: () => Promise<Part>): OnDemand<Part> {
  let loading: Promise<Part> | undefined
  const demand: OnDemand<Part> = {
    load() {
      loading ??= importChunk(importPart).then(
        (part) => {
          demand.part = part
          return part
        },
        (error: unknown) => {
          // The next call tries again.
          loading = undefined
          throw error
        },
      )
      return loading
    },
  }
  return demand
}

/** Loads a module and returns it, or undefined until it is loaded. Show a simple fallback in the meantime. */
export function useLazyModule<Part>(demand: OnDemand<Part>, isNeeded = true): Part | undefined {
  const [part, setPart] = useState(() => demand.part)

  useEffect(() => {
    if (part || !isNeeded) return
    let gone = false
    demand.load().then(
      (arrived) => gone || setPart(() => arrived),
      () => {},
    )
    return () => {
      gone = true
    }
  }, [demand, part, isNeeded])

  return part
}
