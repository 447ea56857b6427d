import type { Hook, HookDecision, HookExecution } from '@/resources/hooks/use-hooks'

/** One hook of each handler type, two of the platform, and an old one that runs a command. */
export function sampleHooks(): Hook[] {
  return [
    hook({
      id: 'hook-destructive',
      name: 'Stop destructive commands',
      event: 'pre_tool_use',
      handler_type: 'script',
      scope: 'tenant',
      matcher: '^(exec|bash)$',
      priority: 500,
      config: { source: BLOCK_DESTRUCTIVE },
    }),
    hook({
      id: 'hook-builtin-redact',
      name: 'Mask e-mail addresses',
      event: 'user_prompt_submit',
      handler_type: 'script',
      scope: 'global',
      priority: 900,
      source: 'builtin',
      config: { source: REDACT },
    }),
    hook({
      id: 'hook-orders-log',
      name: 'Report order changes to the till system',
      event: 'post_tool_use',
      handler_type: 'http',
      scope: 'agent',
      agent_ids: ['agent-orders', 'agent-care'],
      matcher: '^mcp__orders__.*',
      on_timeout: 'allow',
      version: 4,
      config: {
        url: 'https://till.lotus-coffee.example/hooks/orders',
        method: 'POST',
        headers: { 'X-Branch': 'hcm-01' },
        body_template: '{\n  "event": "{{.Event}}",\n  "tool": "{{.ToolName}}",\n  "input": {{.ToolInput}}\n}',
      },
    }),
    hook({
      id: 'hook-discounts',
      name: 'Giữ giảm giá trong mức cho phép',
      event: 'pre_tool_use',
      handler_type: 'prompt',
      scope: 'agent',
      agent_ids: ['agent-care'],
      if_expr: 'tool_input.discount > 20',
      timeout_ms: 15_000,
      config: {
        prompt_template:
          'A customer-care assistant wants to give a discount. Allow at most 30 % and only for orders that arrived late. Answer allow or block with a short reason.',
        provider: 'lotus-ai',
        model: 'atlas-small',
        max_invocations_per_turn: 3,
      },
    }),
    hook({
      id: 'hook-legacy',
      name: '',
      event: 'session_start',
      handler_type: 'command',
      scope: 'tenant',
      enabled: false,
      source: 'import',
      created_at: '2025-03-11T02:10:00Z',
      updated_at: '2025-03-11T02:10:00Z',
      config: {},
    }),
    hook({
      id: 'hook-builtin-depth',
      name: 'Limit sub-assistants',
      event: 'subagent_start',
      handler_type: 'script',
      scope: 'global',
      source: 'builtin',
      config: { source: 'function handle(event) {\n  return { decision: "allow" };\n}\n' },
    }),
  ]
}

export function sampleHistory(): Record<string, HookExecution[]> {
  const runs: [minutesAgo: number, decision: HookDecision, duration: number, error?: string][] = [
    [4, 'allow', 6],
    [19, 'block', 11],
    [52, 'allow', 5],
    [130, 'timeout', 5000, 'no decision within 5000 ms'],
    [131, 'allow', 7],
    [1500, 'error', 3, "TypeError: Cannot read properties of undefined (reading 'command') at handle (hook.js:2:31)"],
    [1620, 'allow', 6],
  ]
  return {
    'hook-destructive': runs.map(([minutesAgo, decision, duration_ms, error], index) => ({
      id: `run-${index}`,
      decision,
      duration_ms,
      error,
      created_at: new Date(Date.now() - minutesAgo * 60_000).toISOString(),
    })),
  }
}

function hook(fields: Pick<Hook, 'id' | 'event' | 'handler_type' | 'scope'> & Partial<Hook>): Hook {
  return {
    agent_ids: [],
    timeout_ms: 5000,
    on_timeout: 'block',
    priority: 100,
    enabled: true,
    source: 'ui',
    version: 1,
    created_at: '2026-02-03T03:20:00Z',
    updated_at: '2026-04-18T08:45:00Z',
    ...fields,
  }
}

const BLOCK_DESTRUCTIVE = `// Nothing may wipe the order archive.
const FORBIDDEN = ["rm -rf", "drop table", "mkfs"];

function handle(event) {
  const input = JSON.stringify(event.toolInput ?? {}).toLowerCase();
  const found = FORBIDDEN.find((word) => input.includes(word));
  if (found) {
    return { decision: "block", reason: "destructive command: " + found };
  }
  return { decision: "allow" };
}
`

const REDACT = `function handle(event) {
  const before = event.rawInput ?? "";
  const after = before.replace(/[A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\\.[A-Za-z]{2,}/g, "[REDACTED]");
  return after === before ? { decision: "allow" } : { decision: "allow", updatedInput: { rawInput: after } };
}
`
