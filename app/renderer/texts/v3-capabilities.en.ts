const texts = {
  title: 'Advanced AI Assistant Capabilities',
  subtitle: "Core systems powering your AI assistant's intelligence",
  alwaysOn: 'All capabilities are always-on in the new processing mode.',
  tabs: {
    pipeline: 'Processing Flow',
    memory: 'Memory',
    knowledge: 'Documents & Knowledge',
    orchestration: 'Orchestration',
  },
  pipeline: {
    title: '8-Step Processing Mode',
    description: 'Every message passes through 8 structured steps across 3 phases.',
    setup: 'Setup',
    setupText:
      "The run begins by enriching the context with the assistant's settings, your organization's details, the user's history and memories recalled from earlier conversations.",
    loop: 'Iteration Loop',
    loopNote: 'Repeats until task complete or max iterations reached.',
    steps: {
      think: { label: 'Think', description: 'AI service reasoning with full context' },
      prune: { label: 'Optimize', description: 'Automatic conversation compaction and optimization' },
      tools: { label: 'Tools', description: 'Execute tools requested by the AI service' },
      observe: { label: 'Observe', description: 'Capture and validate output' },
      checkpoint: { label: 'Checkpoint', description: 'Save intermediate state' },
    },
    finalize: 'Finalize',
    finalizeText:
      'The run ends by saving its details, triggering memory consolidation and completing the conversation run.',
  },
  memory: {
    title: '3-Tier Memory System',
    description: 'Progressive memory from conversation to long-term knowledge.',
    working: {
      title: 'L0 Working Memory',
      text: 'Conversation history with automatic compaction. When the history grows long, the AI service summarizes older messages before they are compacted.',
    },
    episodic: {
      title: 'L1 Episodic Memory',
      text: "A summary is made after each conversation run. Its highlights are added to the assistant's instructions when they are relevant.",
    },
    longTerm: {
      title: 'L2 Long-term Memory',
      text: 'A knowledge map of entities and their relationships, extracted by the AI service and consolidated into searchable long-term documents.',
    },
    note: 'When a conversation finishes, the system saves its summary and updates the long-term memory.',
  },
  knowledge: {
    platform: {
      title: 'Knowledge and Document Platform',
      text: 'Organized documents, scoped retrieval and automatic processing lead to accurate answers.',
    },
    synthesis: {
      title: 'Knowledge Synthesis',
      text: 'As conversations accumulate, the AI service distills long-term facts, such as user preferences and key decisions, into searchable documents.',
    },
  },
  orchestration: {
    delegation: {
      title: 'AI Assistant Delegation',
      text: 'An assistant may hand tasks to other linked assistants, subject to permission checks. It then waits for the result or is notified when the work is done.',
    },
    optimization: {
      title: 'Self-Optimization',
      text: 'The use of tools and documents is monitored every week to detect patterns and to suggest better settings for the assistant.',
    },
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    'v3-capabilities': typeof texts
  }
}
