const texts = {
  currentTenant: 'Current Tenant',
  roleOwner: 'Owner',
  roleAdmin: 'Admin',
  roleOperator: 'Operator',
  roleViewer: 'Viewer',
  workspaceInfo: {
    title: 'Workspace information',
    description:
      'Update the display name of your current workspace. Access permissions and your service plan stay unchanged.',
    name: 'Workspace name',
    readOnly: 'Only workspace owners and administrators can change this information.',
    saved: 'Workspace information updated',
    saveError: 'Unable to save workspace information. Check your connection and permissions, then try again.',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    tenants: typeof texts
  }
}
