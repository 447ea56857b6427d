interface LongTextProps {
  text: string
  /** Its lines wrap: then what is far from the view is laid out only when one gets there. */
  wraps?: boolean
}

/** A plain text of any length, to be put into a `pre`: a new line costs the same below ten lines and below ten thousand. */
export function LongText({ text, wraps = false }: LongTextProps) {
  const isLong = text.length > LONG
  const size = isLong ? 10 * PIECE : PIECE
  // About as high as a piece becomes: the more seem to be near the view, the more are laid out.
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

function endOfPiece(text: string, least: number): number {
  const newline = text.indexOf('\n', least)
  return newline < 0 ? text.length : newline + 1
}

const PIECE = 2_000
/** Thousands of pieces would themselves be a burden. */
const LONG = 500_000
