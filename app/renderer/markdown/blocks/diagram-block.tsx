import { useEffect, useId, useState } from 'react'
import { Skeleton } from '@/foundation/ui/skeleton'
import { lazyModule } from './lazy-module'
import { useIsDark } from './use-is-dark'
import { useIsIdle } from './use-is-idle'

interface Drawing {
  of: string
  /** Undefined if the diagram can't be rendered. */
  svg?: string
}

/** Renders a Mermaid diagram once its source is complete. */
export function DiagramBlock({ code, isOpen = false }: { code: string; isOpen?: boolean }) {
  const id = `diagram-${useId().replaceAll(':', '')}`
  const isDark = useIsDark()
  const isComplete = useIsIdle(code, isOpen)
  const [drawing, setDrawing] = useState<Drawing>()
  const wanted = `${isDark} ${code}`

  useEffect(() => {
    if (!isComplete) return
    let isCancelled = false
    const show = (svg?: string) => isCancelled || setDrawing({ of: wanted, svg })
    diagrams
      .load()
      .then((render) => render(id, code, isDark))
      .then(show, (error: unknown) => {
        console.warn('The diagram could not be drawn.', error)
        show()
      })
    return () => {
      isCancelled = true
    }
  }, [id, code, isDark, wanted, isComplete])

  if (!isComplete || drawing?.of !== wanted) return <Skeleton className="md-diagram h-32" />
  if (drawing.svg) {
    return (
      <div
        className="md-diagram"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: makes a wide diagram scrollable by keyboard
        tabIndex={0}
        // biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer escapes texts and allows no URLs
        dangerouslySetInnerHTML={{ __html: drawing.svg }}
      />
    )
  }
  return (
    // These texts are Vietnamese in every language.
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

const diagrams = lazyModule(async () => (await import('./diagram-renderer')).renderDiagram)
