interface LongTextProps {
  text: string
  /** For text with line wrapping: parts outside the visible area are only laid out when they are scrolled into view. */
  wraps?: boolean
}

/** Plain text of any length, for use in a `pre`. Appending a line to ten thousand lines takes as long as to ten. */
export function LongText({ text, wraps = false }: LongTextProps) {
  const isLong = text.length > LONG
  const size = isLong ? 10 * PIECE : PIECE
  // About the height of a piece. With a smaller one, more pieces would seem to be in view and would be laid out.
  const height = isLong ? '[contain-intrinsic-size:auto_7000px]' : '[contain-intrinsic-size:auto_700px]'
  const look = wraps ? `block [content-visibility:auto] ${height}` : 'block'
  const pieces = []
  let start = 0
  while (start < text.length) {
    const end = endOfPiece(text, start + size)
    pieces.push(
      <span key={start} className={look}>
        {text.slice(start, end)}
      </span>,
    )
    start = end
  }
  return pieces
}

function endOfPiece(text: string, minEnd: number): number {
  const newline = text.indexOf('\n', minEnd)
  return newline < 0 ? text.length : newline + 1
}

const PIECE = 2_000
/** From this length on the pieces are larger, because thousands of them would be slow, too. */
const LONG = 500_000
