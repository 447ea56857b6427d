import './typing-dots.css'

/** Three dots that wait for a text. */
export function TypingDots() {
  return (
    <span aria-hidden className="typing-dots">
      <i />
      <i />
      <i />
    </span>
  )
}
