import type { ReactNode } from 'react'
import { Card, CardContent, CardHeader, CardTitle } from '@/foundation/ui/card'

/** A numbered step of the speech settings. */
export function SpeechCard({ number, title, children }: { number?: number; title: string; children: ReactNode }) {
  return (
    <Card>
      <CardHeader>
        <CardTitle>
          {number !== undefined && `${number}. `}
          {title}
        </CardTitle>
      </CardHeader>
      <CardContent className="flex flex-col gap-4">{children}</CardContent>
    </Card>
  )
}
