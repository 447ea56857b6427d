import { create } from 'zustand'

const useAnnouncements = create<{ id: number; text: string }[]>()(() => [])
let lastId = 0

/** Announces a visible change to screen readers, such as a new page of a list or an added row. */
export function announce(text: string) {
  lastId += 1
  const id = lastId
  useAnnouncements.setState((announcements) => [...announcements, { id, text }], true)
  setTimeout(
    () => useAnnouncements.setState((announcements) => announcements.filter((one) => one.id !== id), true),
    5000,
  )
}

/** The live region for `announce`. Rendered once, at the root. */
export function Announcer() {
  const announcements = useAnnouncements()
  return (
    <div aria-live="polite" className="sr-only">
      {announcements.map(({ id, text }) => (
        <p key={id}>{text}</p>
      ))}
    </div>
  )
}
