import mermaid from 'mermaid'

/** Draws a diagram as SVG markup; rejects what it can't read. */
export async function renderDiagram(id: string, code: string, isDark: boolean): Promise<string> {
  // The strictest level keeps whoever wrote the diagram from loading pictures or linking to other hosts.
  mermaid.initialize({ startOnLoad: false, theme: isDark ? 'dark' : 'default', securityLevel: 'stricter' })
  await mermaid.parse(code)
  const { svg, width } = await mermaid.render(id, code)
  if (FAILURE_SIGNS.some((sign) => svg.toLowerCase().includes(sign))) throw new Error('The diagram has errors')
  return (
    svg
      // A phone scrolls it: squeezed into the screen nobody could read it.
      .replace('max-width:', `min-width:${Math.round(width * SMALLEST_SCALE)}px;max-width:`)
      // The texts in it are read aloud instead of a picture without a name.
      .replace('role="img"', 'role="group"')
  )
}

const SMALLEST_SCALE = 0.75

/** Some mistakes don't reject: the drawing itself tells of them. */
const FAILURE_SIGNS = ['syntax error in text', 'mermaid version', 'error-icon', 'class="error"', "class='error'"]
