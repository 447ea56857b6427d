/** The server's marker between the part of a prompt that can be cached and the part that changes. */
export const PROMPT_CACHE_BOUNDARY = '<!-- TAVELMIR_CACHE_BOUNDARY -->'

const PROMPT_WRAPPER_TAGS = [
  'internal_config',
  'context_file',
  'system_context',
  'extra_context',
  'current_reply_target',
  'available_skills',
  'team_guidelines',
  'agent_custom_instructions',
]

export type PromptBlock =
  | { kind: 'markdown'; content: string }
  | { kind: 'wrapper'; tag: string; name?: string; content: string; closed: boolean }

const FENCE = /^\s*```/
const OPENING_TAG = /^<([a-z_]+)(?:\s+name="([^"]+)")?>\s*$/
const CLOSING_TAG = /^<\/([a-z_]+)>\s*$/

/**
 * Splits a prompt at the tags that the server wraps around its sections. Only tags on a line of their own count. Tags
 * inside code blocks are text, and so are all tags inside a section except its closing tag.
 */
export function splitPromptSections(prompt: string): PromptBlock[] {
  const blocks: PromptBlock[] = []
  let markdown: string[] = []
  let wrapper: { tag: string; name?: string; lines: string[] } | undefined
  let isInFence = false

  function endMarkdown() {
    const content = markdown.join('\n').trim()
    if (content) blocks.push({ kind: 'markdown', content })
    markdown = []
  }

  function endWrapper(closed: boolean) {
    if (!wrapper) return
    const { lines, ...label } = wrapper
    blocks.push({ kind: 'wrapper', ...label, content: lines.join('\n').trim(), closed })
    wrapper = undefined
  }

  for (const line of prompt.split('\n')) {
    if (FENCE.test(line)) isInFence = !isInFence
    if (wrapper) {
      if (!isInFence && CLOSING_TAG.exec(line)?.[1] === wrapper.tag) endWrapper(true)
      else wrapper.lines.push(line)
      continue
    }
    const [, tag, name] = (!isInFence && OPENING_TAG.exec(line)) || []
    if (tag && PROMPT_WRAPPER_TAGS.includes(tag)) {
      endMarkdown()
      wrapper = { tag, ...(name && { name }), lines: [] }
    } else markdown.push(line)
  }
  endWrapper(false)
  endMarkdown()
  return blocks
}
