import { createContext, use } from 'react'
import type { createBrowserRouter, Params } from 'react-router'

export type AppRouter = ReturnType<typeof createBrowserRouter>

export const RouterContext = createContext<AppRouter | null>(null)

export function useAppRouter(): AppRouter {
  return use(RouterContext) as AppRouter
}

/** Reads the parameters of the address as it is at that moment: what is drawn may still be the former screen. */
export function useLatestParams(): () => Params {
  const router = useAppRouter()
  return () => router.state.matches.at(-1)?.params ?? {}
}
