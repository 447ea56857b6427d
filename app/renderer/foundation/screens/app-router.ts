import { createContext, use } from 'react'
import type { createBrowserRouter, Params } from 'react-router'

export type AppRouter = ReturnType<typeof createBrowserRouter>

export const RouterContext = createContext<AppRouter | null>(null)

export function useAppRouter(): AppRouter {
  return use(RouterContext) as AppRouter
}

/**
 * Returns a function that reads the current path parameters. Use it in callbacks: `useParams` may still return those of
 * the previous screen while the next one is being rendered.
 */
export function useLatestParams(): () => Params {
  const router = useAppRouter()
  return () => router.state.matches.at(-1)?.params ?? {}
}
