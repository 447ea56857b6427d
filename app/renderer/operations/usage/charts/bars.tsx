import { usePlotArea } from 'recharts'

interface BarsProps {
  points?: readonly { x: number | null; y: number | null }[]
  stroke?: string
}

const WIDEST = 28
const RADIUS = 3

/** The shape of a `Line` that draws its points as bars: hundreds of them as elements would hold up the page. */
export function Bars({ points = [], stroke }: BarsProps) {
  const area = usePlotArea()
  if (!area) return null
  const bottom = area.y + area.height
  const width = Math.min((area.width / points.length) * 0.8, WIDEST)
  const bars = points.map(({ x, y }) => {
    const height = bottom - (y ?? bottom)
    const radius = Math.min(RADIUS, width / 2, height)
    return `M${(x ?? 0) - width / 2},${bottom}v${radius - height}q0,${-radius} ${radius},${-radius}h${width - 2 * radius}q${radius},0 ${radius},${radius}V${bottom}z`
  })
  return <path d={bars.join('')} fill={stroke} />
}
