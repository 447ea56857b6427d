import mermaid from 'mermaid'

/** Renders a diagram as SVG markup. Rejects if the source is invalid. */
export async function renderDiagram(id: string, code: string, isDark: boolean): Promise<string> {
  // The strictest level: the author of a diagram must not be able to load images or link to other hosts.
  mermaid.initialize({ startOnLoad: false, theme: isDark ? 'dark' : 'default', securityLevel: 'stricter' })
  await mermaid.parse(code)
  const { svg, width } = await mermaid.render(id, code)
  if (ERROR_MARKERS.some((marker) => svg.toLowerCase().includes(marker))) throw new Error('The diagram has errors')
  return (
    svg
      // Keeps the text readable on a phone, where the diagram scrolls instead of shrinking to the screen.
      .replace('max-width:', `min-width:${Math.round(width * MIN_SCALE)}px;max-width:`)
      // Lets screen readers read the texts of the diagram. As an image it would only be one without a name.
      .replace('role="img"', 'role="group"')
  )
}

const MIN_SCALE = 0.75

/** Some errors don't reject: the SVG itself contains the error message. */
const ERROR_MARKERS = ['syntax error in text', 'mermaid version', 'error-icon', 'class="error"', "class='error'"]
