import { useEffect, useState } from 'react'
import { importChunk } from '@/foundation/connection/import-with-retry'

/** A large module that is loaded when it is first needed. */
interface LazyModule<Module> {
  load: () => Promise<Module>
  /** The module, once it is loaded. */
  module?: Module
}

export function lazyModule<Module>(importModule: () => Promise<Module>): LazyModule<Module> {
  let loading: Promise<Module> | undefined
  const lazy: LazyModule<Module> = {
    load() {
      loading ??= importChunk(importModule).then(
        (module) => {
          lazy.module = module
          return module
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
  return lazy
}

/** Loads a module and returns it, or undefined until it is loaded. Show a simple fallback in the meantime. */
export function useLazyModule<Module>(lazy: LazyModule<Module>, isNeeded = true): Module | undefined {
  const [module, setModule] = useState(() => lazy.module)

  useEffect(() => {
    if (module || !isNeeded) return
    let isCancelled = false
    lazy.load().then(
      (arrived) => isCancelled || setModule(() => arrived),
      () => {},
    )
    return () => {
      isCancelled = true
    }
  }, [lazy, module, isNeeded])

  return module
}
