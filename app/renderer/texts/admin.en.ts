const texts = {
  title: 'Permissions',
  description: 'Manage users and resource access for the current tenant.',
  tabs: { users: 'Users', agents: 'Agents', summary: 'Tổng kết hội thoại' },
  users: {
    id: 'User ID',
    role: 'Role',
    actions: 'Actions',
    roles: { owner: 'Owner', admin: 'Admin', operator: 'Operator', member: 'Member', viewer: 'Viewer' },
    noEmail: 'No email',
    none: 'No users found.',
    remove: 'Remove {{name}}',
    removeConfirm: 'Are you sure you want to remove user {{id}} from this tenant?',
    removeSuccess: 'User removed successfully',
    inviteMember: 'Invite Member',
    inviteDialogTitle: 'Invite Member to Organization',
    inviteDialogDescription:
      'Send an invitation to join the organization via email. The recipient will sign in or sign up to accept the invitation.',
    email: 'Email',
    emailPlaceholder: 'name@example.com',
    emailRequired: 'Please enter an email address',
    emailInvalid: 'Please enter a valid email address',
    selectRole: 'Select role',
    sendInvite: 'Send Invitation',
    sending: 'Sending...',
    inviteSuccess: 'Invitation successfully sent to {{email}}',
    inviteFailed: 'Failed to send invitation. Please try again later.',
    inviteForbidden: 'You do not have permission to invite members.',
    memberLimitReached: 'Organization has reached its member limit for the current plan.',
  },
  agents: {
    description: 'Combined view of direct and team-inherited permissions.',
    selectPrompt: 'Select an agent from the left to manage its access.',
    none: 'No agents found.',
    permissions: 'Effective Permissions',
    grantAccess: 'Grant Access',
    grantDescription: 'Select a user to give them direct access to this agent.',
    selectUser: 'Select a user',
    selectUserPrompt: 'Please select a user',
    selectRole: 'Select role',
    noEmail: 'no email',
    grant: 'Grant',
    grantSuccess: 'Access granted',
    revoke: 'Revoke',
    revokeConfirm: 'Revoke direct access for user {{id}}?',
    revokeSuccess: 'Access revoked',
    revokeInheritedTitle: 'Inherited Access',
    revokeInheritedDesc: 'This access is inherited from team "{{team}}".',
    adminBypass: 'Bypasses grant (Tenant Admin)',
    fullAccess: 'Full Access',
    directAccess: 'Explicit access',
    inheritedFrom: 'Inherited from team: {{team}}',
    unknownTeam: 'Unknown',
    noAccess: 'No access',
  },
  common: {
    search: 'Search users...',
    settings: 'Settings',
    selectAgent: 'Select an Agent',
    labels: { user: 'User', accessLevel: 'Access Level' },
    accessLevels: { view: 'View (Read-only)', chat: 'Chat (Can use)', manage: 'Manage (Can share and manage)' },
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    admin: typeof texts
  }
}
