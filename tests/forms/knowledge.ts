import { aiDataPath, ROUTES } from '../../app/renderer/foundation/routes'
import { aiData } from '../../backend/areas/ai-data'
import { type FormEntry, fill } from './form'

const SUPPLIERS = aiDataPath('dataset-suppliers')

export const knowledgeForms: Record<string, FormEntry> = {
  'new source of knowledge': { path: ROUTES.KNOWLEDGE, open: ['Add source'], field: 'Title', initialFocus: 'Title' },
  'source of knowledge': { path: ROUTES.KNOWLEDGE, open: ['Update'], field: 'Title' },
  'search in the knowledge': {
    path: ROUTES.KNOWLEDGE,
    open: ['Search'],
    field: 'Search the Team library...',
    hasNoLeaveWarning: true,
  },
  'new dataset': { path: ROUTES.AI_DATA, open: ['New dataset'], field: 'Name', initialFocus: 'Name' },
  'new record of a dataset': {
    path: SUPPLIERS,
    open: ['New record'],
    field: 'Name',
    initialFocus: 'Name',
    save: 'Create record',
    request: 'POST /v1/ai-data/datasets/:id/records/batch',
    fillRequired: (page) => fill(page, 'E-mail', 'ong@example.com'),
  },
  'record of a dataset': {
    path: SUPPLIERS,
    open: ['Data', 'Edit'],
    field: 'Name',
    numberFieldCount: 1,
    date: 'Since',
    save: 'Save record',
    request: 'PATCH /v1/ai-data/datasets/:id/records/:record',
    stored: {
      record: (backend) => backend.stateOf(aiData).datasets[0]?.records[0],
      value: 'payload.name',
    },
  },
  'new field of a dataset': { path: SUPPLIERS, open: [/^Schema/, 'Add field'], field: 'Name', initialFocus: 'Name' },
  'field of a dataset': {
    path: SUPPLIERS,
    open: [/^Schema/, (page) => page.getByRole('button', { name: 'Edit' }).nth(1)],
    field: 'Name',
    save: 'Save field',
    request: 'PATCH /v1/ai-data/datasets/:id/fields/:key',
    stored: {
      record: (backend) => backend.stateOf(aiData).datasets[0]?.fields[1],
      value: 'name',
      colleague: {
        theirs: { type: 'enum', options: ['Beans', 'Milk, cream'], sensitive: true },
        type: (page) => fill(page, 'Description', 'What they sell'),
        mine: { description: 'What they sell' },
      },
    },
  },
  'limits of datasets': {
    path: ROUTES.AI_DATA,
    open: [/^Settings/],
    field: 'Max datasets per team',
    numberFieldCount: 19,
    save: 'Save settings',
    request: 'PUT /v1/ai-data/settings',
    stored: {
      record: (backend) => backend.stateOf(aiData).settings,
      value: 'max_datasets_per_team',
      colleague: {
        theirs: { max_query_rows: 150 },
        type: (page) => fill(page, 'Max datasets per team', '90'),
        mine: { max_datasets_per_team: 90 },
      },
    },
  },
}
