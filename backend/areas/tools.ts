import type { BuiltinTool } from '@/resources/tools/use-builtin-tools'
import { defineArea } from '../area'

export const tools = defineArea<{ tools: BuiltinTool[] }>({
  name: 'tools',
  seed: () => ({ tools: TOOLS.map(([name, display_name, enabled = true]) => ({ name, display_name, enabled })) }),
  routes: {
    'GET /v1/tools/builtin': ({ state }) => ({ tools: state.tools }),
  },
})

const TOOLS: [name: string, label: string, enabled?: boolean][] = [
  ['exec', 'Run a command'],
  ['read_file', 'Read a file'],
  ['write_file', 'Write a file'],
  ['edit', 'Edit a file'],
  ['list_files', 'List files'],
  ['web_search', 'Search the web'],
  ['web_fetch', 'Fetch a web page'],
  ['memory_search', 'Search memory'],
  ['knowledge_search', 'Search knowledge'],
  ['knowledge_save', 'Save knowledge'],
  ['delegate', 'Delegate to an assistant'],
  ['message', 'Send a message'],
  ['create_image', 'Create an image'],
  ['read_document', 'Read a document'],
  ['skill_search', 'Search skills'],
  ['cron', 'Schedule a task'],
  ['datetime', ''],
  ['product_lookup', 'Look up a product'],
  ['browser', 'Use a browser', false],
]
