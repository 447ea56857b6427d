import { aiDataPath, ROUTES } from '../../app/renderer/foundation/routes'
import { aiData } from '../../backend/areas/ai-data'
import { type Form, fill } from './form'

const SUPPLIERS = aiDataPath('dataset-suppliers')

export const knowledgeForms: Record<string, Form> = {
  'new source of knowledge': { at: ROUTES.KNOWLEDGE, open: ['Add source'], field: 'Title', begins: 'Title' },
  'source of knowledge': { at: ROUTES.KNOWLEDGE, open: ['Update'], field: 'Title' },
  'search in the knowledge': {
    at: ROUTES.KNOWLEDGE,
    open: ['Search'],
    field: 'Search the Team library...',
    isQuestion: true,
  },
  'new dataset': { at: ROUTES.AI_DATA, open: ['New dataset'], field: 'Name', begins: 'Name' },
  'new record of a dataset': {
    at: SUPPLIERS,
    open: ['New record'],
    field: 'Name',
    begins: 'Name',
    save: 'Create record',
    sends: 'POST /v1/ai-data/datasets/:id/records/batch',
    creates: (page) => fill(page, 'E-mail', 'ong@example.com'),
  },
  'record of a dataset': {
    at: SUPPLIERS,
    open: ['Data', 'Edit'],
    field: 'Name',
    numbers: 1,
    date: 'Since',
    save: 'Save record',
    sends: 'PATCH /v1/ai-data/datasets/:id/records/:record',
    stored: {
      record: (backend) => backend.stateOf(aiData).datasets[0]?.records[0],
      holds: 'payload.name',
    },
  },
  'new field of a dataset': { at: SUPPLIERS, open: [/^Schema/, 'Add field'], field: 'Name', begins: 'Name' },
  'field of a dataset': {
    at: SUPPLIERS,
    open: [/^Schema/, (page) => page.getByRole('button', { name: 'Edit' }).nth(1)],
    field: 'Name',
    save: 'Save field',
    sends: 'PATCH /v1/ai-data/datasets/:id/fields/:key',
    stored: {
      record: (backend) => backend.stateOf(aiData).datasets[0]?.fields[1],
      holds: 'name',
      colleague: {
        theirs: { type: 'enum', options: ['Beans', 'Milk, cream'], sensitive: true },
        type: (page) => fill(page, 'Description', 'What they sell'),
        mine: { description: 'What they sell' },
      },
    },
  },
  'limits of datasets': {
    at: ROUTES.AI_DATA,
    open: [/^Settings/],
    field: 'Max datasets per team',
    numbers: 19,
    save: 'Save settings',
    sends: 'PUT /v1/ai-data/settings',
    stored: {
      record: (backend) => backend.stateOf(aiData).settings,
      holds: 'max_datasets_per_team',
      colleague: {
        theirs: { max_query_rows: 150 },
        type: (page) => fill(page, 'Max datasets per team', '90'),
        mine: { max_datasets_per_team: 90 },
      },
    },
  },
}
