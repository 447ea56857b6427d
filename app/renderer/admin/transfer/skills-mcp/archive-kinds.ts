/** An archive contains either all custom skills or all MCP servers. */
export type ArchiveKind = 'skills' | 'mcp'

/** The query key of the number of items to export, which an import changes. */
export const exportPreview = (kind: ArchiveKind) => [`${kind}-export-preview`]

/** The response fields and text keys of each kind. */
export const ARCHIVE_KINDS = {
  skills: {
    count: 'custom_skills',
    grants: 'total_grants',
    imported: 'skills_imported',
    skipped: 'skills_skipped',
    texts: {
      exportNote: 'skillsMcp.skillsNote',
      count: 'skillsMcp.customSkills',
      nothing: 'skillsMcp.noSkills',
      export: 'skillsMcp.exportSkills',
      drop: 'skillsMcp.dropSkills',
      importNote: undefined,
      import: 'skillsMcp.importSkills',
      imported: 'skillsMcp.importedSkills',
      skipped: 'skillsMcp.skippedSkills',
    },
  },
  mcp: {
    count: 'servers',
    grants: 'agent_grants',
    imported: 'servers_imported',
    skipped: 'servers_skipped',
    texts: {
      exportNote: 'skillsMcp.mcpNote',
      count: 'skillsMcp.servers',
      nothing: 'skillsMcp.noServers',
      export: 'skillsMcp.exportMcp',
      drop: 'skillsMcp.dropMcp',
      importNote: 'skillsMcp.mcpNote',
      import: 'skillsMcp.importMcp',
      imported: 'skillsMcp.importedServers',
      skipped: 'skillsMcp.skippedServers',
    },
  },
} as const
