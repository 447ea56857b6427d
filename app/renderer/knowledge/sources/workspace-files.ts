import type { WorkspaceEntry } from './workspace-picker-items'

/** Lists all files and folders of a team's workspace. Rejects with what to tell the user. */
export type WorkspaceLister = (teamId: string) => Promise<WorkspaceEntry[]>

/** The platform has no way yet to list what a team's agents and users saved, so there is nothing to choose. */
export const listNoWorkspaceFiles: WorkspaceLister = async () => []
