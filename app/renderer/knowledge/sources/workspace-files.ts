import type { WorkspaceEntry } from './workspace-picker-items'

/** Lists all files and folders of a team's workspace. Rejects with an error to show to the user. */
export type WorkspaceLister = (teamId: string) => Promise<WorkspaceEntry[]>

/** The server can't list workspace files yet, so there is nothing to select. */
export const listNoWorkspaceFiles: WorkspaceLister = async () => []
