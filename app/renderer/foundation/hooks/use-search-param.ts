import { useSearchParams } from 'react-router'

/**
 * UI state in the query string, such as the active tab. It survives a reload, and changing it adds no history entry.
 */
export function useSearchParam(name: string, initial: string): [value: string, choose: (value: string) => void] {
  const [search, setSearch] = useSearchParams()
  const choose = (value: string) =>
    setSearch(
      (params) => {
        params.set(name, value)
        return params
      },
      { replace: true },
    )
  return [search.get(name) ?? initial, choose]
}
