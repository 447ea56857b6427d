import type { SameTexts } from '@/foundation/texts/translator'
import type english from './mcp.en'

const texts: SameTexts<typeof english> = {
  title: 'Máy chủ MCP',
}

export default texts
