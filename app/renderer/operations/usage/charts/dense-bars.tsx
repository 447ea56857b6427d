import { usePlotArea } from 'recharts'

interface DenseBarsProps {
  points?: readonly { x: number | null; y: number | null }[]
  stroke?: string
}

/** The shape of a `Line` that draws its points as bars: hundreds of them as elements would hold up the page. */
export function DenseBars({ points = [], stroke }: DenseBarsProps) {
  const area = usePlotArea()
  if (!area) return null
  const bottom = area.y + area.height
  const width = (area.width / points.length) * 0.8
  const bars = points.map(({ x, y }) => `M${(x ?? 0) - width / 2},${bottom}V${y ?? bottom}h${width}V${bottom}z`)
  return <path d={bars.join('')} fill={stroke} />
}
