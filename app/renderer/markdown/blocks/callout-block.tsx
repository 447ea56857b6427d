import { CircleAlert, Info, Lightbulb, type LucideIcon, OctagonAlert, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import type { CalloutType } from '../parser/callout-plugin'

interface CalloutBlockProps {
  calloutType?: string
  calloutTitle?: string
  children: ReactNode
}

export function CalloutBlock({ calloutType = 'note', calloutTitle, children }: CalloutBlockProps) {
  const type = calloutType in ICONS ? (calloutType as CalloutType) : 'note'
  const Icon = ICONS[type]
  return (
    <div className={`md-callout ${type}`}>
      <p className="md-callout-title">
        <Icon aria-hidden />
        {calloutTitle}
      </p>
      {children}
    </div>
  )
}

const ICONS: Record<CalloutType, LucideIcon> = {
  note: Info,
  info: Info,
  tip: Lightbulb,
  warning: TriangleAlert,
  danger: OctagonAlert,
  important: CircleAlert,
}
