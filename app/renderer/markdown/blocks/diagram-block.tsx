import { useEffect, useId, useState } from 'react'
import { Skeleton } from '@/foundation/ui/skeleton'
import { onDemand } from './on-demand'
import { useIsDark } from './use-is-dark'
import { useIsStill } from './use-is-still'

interface Drawing {
  of: string
  /** Missing when the diagram can't be drawn. */
  svg?: string
}

/** A diagram drawn from its source, once that is complete. */
export function DiagramBlock({ code, isOpen = false }: { code: string; isOpen?: boolean }) {
  const id = `diagram-${useId().replaceAll(':', '')}`
  const isDark = useIsDark()
  const isComplete = useIsStill(code, isOpen)
  const [drawing, setDrawing] = useState<Drawing>()
  const wanted = `${isDark} ${code}`

  useEffect(() => {
    if (!isComplete) return
    let gone = false
    const show = (svg?: string) => gone || setDrawing({ of: wanted, svg })
    diagrams
      .load()
      .then((render) => render(id, code, isDark))
      .then(show, (error: unknown) => {
        console.warn('The diagram could not be drawn.', error)
        show()
      })
    return () => {
      gone = true
    }
  }, [id, code, isDark, wanted, isComplete])

  if (!isComplete || drawing?.of !== wanted) return <Skeleton className="md-diagram h-32" />
  if (drawing.svg) {
    return (
      <div
        className="md-diagram"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls a wide diagram
        tabIndex={0}
        // biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer draws texts as texts and refuses addresses
        dangerouslySetInnerHTML={{ __html: drawing.svg }}
      />
    )
  }
  return (
    // These texts are the same in every language.
    <div lang="vi" className="md-diagram text-muted-foreground text-sm">
      <p>Không thể hiển thị sơ đồ Mermaid.</p>
      <details className="mt-2">
        <summary>Xem mã nguồn Mermaid</summary>
        <pre className="mt-2 overflow-x-auto text-foreground leading-5">
          <code className="md-plain-code">{code}</code>
        </pre>
      </details>
    </div>
  )
}

const diagrams = onDemand(async () => (await import('./diagram-renderer')).renderDiagram)
