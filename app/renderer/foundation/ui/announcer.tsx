import { create } from 'zustand'

const useSaid = create<{ id: number; text: string }[]>()(() => [])
let lastId = 0

/** Says to those who hear the page what others see happen: a turned page, a line that was added. */
export function announce(text: string) {
  lastId += 1
  const id = lastId
  useSaid.setState((said) => [...said, { id, text }], true)
  setTimeout(() => useSaid.setState((said) => said.filter((one) => one.id !== id), true), 5000)
}

/** Where it is said; once, at the root. */
export function Announcer() {
  const said = useSaid()
  return (
    <div aria-live="polite" className="sr-only">
      {said.map(({ id, text }) => (
        <p key={id}>{text}</p>
      ))}
    </div>
  )
}
