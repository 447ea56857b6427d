import { useEffect, useState } from 'react'
import { importCode } from '@/foundation/connection/load-code'

/** A heavy part of the dashboard that loads when something on screen first needs it. */
interface OnDemand<Part> {
  load: () => Promise<Part>
  /** There once it has loaded. */
  part?: Part
}

export function onDemand<Part>(importPart: () => Promise<Part>): OnDemand<Part> {
  let loading: Promise<Part> | undefined
  const demand: OnDemand<Part> = {
    load() {
      loading ??= importCode(importPart).then(
        (part) => {
          demand.part = part
          return part
        },
        (error: unknown) => {
          // The next need tries again.
          loading = undefined
          throw error
        },
      )
      return loading
    },
  }
  return demand
}

/** The part, or nothing while it isn't needed or hasn't arrived. Callers show something plain until then. */
export function useOnDemand<Part>(demand: OnDemand<Part>, isNeeded = true): Part | undefined {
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
