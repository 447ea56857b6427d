/** Templates for a new script. */
export const HOOK_SCRIPT_STARTERS = {
  allowAll: `function handle(event) {
  return { decision: "allow" };
}
`,
  blockByKeyword: `function handle(event) {
  const input = JSON.stringify(event.toolInput ?? {});
  if (input.includes("rm -rf")) {
    return { decision: "block", reason: "destructive command" };
  }
  return { decision: "allow" };
}
`,
  redactLike: `function handle(event) {
  const before = event.rawInput ?? "";
  const after = before.replace(/[A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\\.[A-Za-z]{2,}/g, "[REDACTED]");
  if (after !== before) {
    return { decision: "allow", updatedInput: { rawInput: after } };
  }
  return { decision: "allow" };
}
`,
}

export type ScriptStarter = keyof typeof HOOK_SCRIPT_STARTERS
