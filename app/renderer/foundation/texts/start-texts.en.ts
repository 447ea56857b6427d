import type { TextGroup } from './dictionary'

export default import.meta.glob<TextGroup>('./{channels,common,keys,overview,shell,sidebar,tenants}.en.ts', {
  base: '../../texts',
  import: 'default',
  eager: true,
})
