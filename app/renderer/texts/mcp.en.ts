/** No screen shows these yet. */
const texts = {
  title: 'MCP Servers',
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    mcp: typeof texts
  }
}
