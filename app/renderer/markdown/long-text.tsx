import { cn } from '@/foundation/ui/cn'

interface LongTextProps {
  text: string
  /** Its lines wrap: then what is far from the view is laid out only when one gets there. */
  wraps?: boolean
}

/** A plain text of any length, to be put into a `pre`: a new line costs the same below ten lines and below ten thousand. */
export function LongText({ text, wraps = false }: LongTextProps) {
  const pieces = []
  const size = text.length > LONG ? 10 * PIECE : PIECE
  let start = 0
  while (start < text.length) {
    const end = endOfPiece(text, start + size)
    pieces.push(
      <span
        key={start}
        className={cn('block', wraps && '[contain-intrinsic-size:auto_700px] [content-visibility:auto]')}
      >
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
