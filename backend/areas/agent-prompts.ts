import type { SystemPromptPreview } from '@/agent-editor/prompt-preview/use-system-prompt-preview'
import type { Agent } from '@/agents/agent'
import { defineArea, notFound, RequestError } from '../area'
import { agents } from './agents'
import { skills } from './skills'

/** Previews of the agents' system prompts, generated from their records. */
export const agentPrompts = defineArea({
  name: 'agent-prompts',
  seed: () => ({}),
  routes: {
    'GET /v1/agents/:key/system-prompt-preview': ({ stateOf, path, query, workspace }): SystemPromptPreview => {
      const { agents: all, grants } = stateOf(agents)
      const agent = all.find((one) => one.agent_key === path.key)
      if (!agent) throw notFound('Agent')
      const mode = query.get('mode') ?? 'full'
      const write = WRITERS[mode]
      if (!write) throw new RequestError('INVALID_REQUEST', `Unknown prompt mode "${mode}"`)
      const granted = grants.get(agent.id)
      const agentSkills = stateOf(skills).skills.filter(({ id = '', is_system }) => is_system || granted?.has(id))
      const prompt = write({ agent, company: workspace.name, skills: agentSkills })
      // English text has about four characters per token. The schema of a tool takes about 180 tokens.
      const promptTokens = Math.ceil(prompt.length / 4)
      const toolTokens = mode === 'none' ? 0 : (agent.tools_config?.allow?.length ?? 34) * 180
      return {
        prompt,
        token_usage: {
          prompt_tokens: promptTokens,
          tool_schema_tokens: toolTokens,
          total_tokens: promptTokens + toolTokens,
          model: agent.model ?? '',
        },
        ...(mode === 'full' && { warnings: WARNINGS }),
      }
    },
  },
})

interface PromptSource {
  agent: Agent
  company: string
  skills: { name: string; slug: string; description?: string }[]
}

const WRITERS: Record<string, (source: PromptSource) => string> = {
  full: (source) =>
    [
      opening(source),
      tooling(),
      files(source),
      instructions(source),
      skillList(source),
      BOUNDARY,
      `## Current time\n\n${new Date().toISOString().slice(0, 10)}, Asia/Ho_Chi_Minh`,
      part(
        'system_context',
        'Messages come from Zalo, Facebook and the web site. Replies are sent back as plain text.',
      ),
      // The platform truncates long prompts, so the last section lacks its closing tag.
      '<extra_context>\nOpening hours changed last week. The new ones are in the knowledge base',
    ].join('\n\n'),
  task: (source) =>
    [
      opening(source),
      tooling(),
      'Work on the task you were given until it is done, then answer with the result alone.',
      instructions(source),
      BOUNDARY,
    ].join('\n\n'),
  minimal: (source) => [opening(source), instructions(source)].join('\n\n'),
  none: () => '',
}

const BOUNDARY = '<!-- TAVELMIR_CACHE_BOUNDARY -->'

const WARNINGS = [
  { code: 'no_user', message: 'Notes about the user (USER.md) are added for each conversation.' },
  { code: 'no_memory', message: 'Memories are searched with the message that came in.' },
]

function opening({ agent, company }: PromptSource): string {
  const name = agent.display_name || agent.agent_key
  return `# ${name}\n\nYou are **${name}**, an assistant of ${company}. ${agent.frontmatter ?? ''}`.trim()
}

function tooling(): string {
  return [
    '## Tools',
    '- Look facts up before you state them.\n- Call one tool at a time when the next step depends on its result.',
    'A call looks like this:\n\n```json\n{ "tool": "knowledge_search", "query": "opening hours district 1" }\n```',
  ].join('\n\n')
}

function files({ agent }: PromptSource): string {
  return [
    part('context_file', agent.agent_description || 'Friendly, honest and brief.', 'SOUL.md'),
    part(
      'context_file',
      `- **Name:** ${agent.display_name || agent.agent_key}\n- **Emoji:** ${agent.emoji ?? 'none'}`,
      'IDENTITY.md',
    ),
    part('context_file', '', 'AGENTS.md'),
  ].join('\n\n')
}

function instructions({ agent }: PromptSource): string {
  return part('agent_custom_instructions', agent.custom_instructions ?? '')
}

function skillList({ skills }: PromptSource): string {
  const lines = skills.map(({ name, slug, description }) => `- **${name}** (\`${slug}\`) ${description ?? ''}`.trim())
  return part('available_skills', lines.join('\n'))
}

function part(tag: string, content: string, name?: string): string {
  return `<${tag}${name ? ` name="${name}"` : ''}>\n${content}\n</${tag}>`
}
