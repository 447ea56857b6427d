import { usePlotArea } from 'recharts'

interface BarsProps {
  points?: readonly { x: number | null; y: number | null }[]
  stroke?: string
}

const MAX_WIDTH = 28
const RADIUS = 3

/** Draws the points of a `Line` as bars in a single path. Hundreds of separate elements would slow down the page. */
export function Bars({ points = [], stroke }: BarsProps) {
  const area = usePlotArea()
  if (!area) return null
  const bottom = area.y + area.height
  const width = Math.min((area.width / points.length) * 0.8, MAX_WIDTH)
  const bars = points.map(({ x, y }) => {
    const height = bottom - (y ?? bottom)
    const radius = Math.min(RADIUS, width / 2, height)
    return `M${(x ?? 0) - width / 2},${bottom}v${radius - height}q0,${-radius} ${radius},${-radius}h${width - 2 * radius}q${radius},0 ${radius},${radius}V${bottom}z`
  })
  return <path d={bars.join('')} fill={stroke} />
}
