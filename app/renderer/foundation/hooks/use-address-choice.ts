import { useSearchParams } from 'react-router'

/** A choice that is kept in the address, such as the open tab: a reload keeps it, and "Back" doesn't step through it. */
export function useAddressChoice(name: string, first: string): [value: string, choose: (value: string) => void] {
  const [search, setSearch] = useSearchParams()
  const choose = (value: string) =>
    setSearch(
      (now) => {
        now.set(name, value)
        return now
      },
      { replace: true },
    )
  return [search.get(name) ?? first, choose]
}
