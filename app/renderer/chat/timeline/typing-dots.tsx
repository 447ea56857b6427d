import './typing-dots.css'

/** Three animated dots, shown until the first text arrives. */
export function TypingDots() {
  return (
    <span aria-hidden className="typing-dots">
      <i />
      <i />
      <i />
    </span>
  )
}
