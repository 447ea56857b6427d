import type { Skill } from '@/resources/skills/use-skills'
import { defineArea } from '../area'

/** What agents can be taught to do. */
export const skills = defineArea<{ skills: Skill[] }>({
  name: 'skills',
  seed: () => ({
    skills: [
      { name: 'order-status', description: 'Looks an order up and tells how far it is' },
      { name: 'table-booking', description: 'Books, moves and cancels tables' },
      { name: 'loyalty-points', description: 'Tells how many points a member has' },
      { name: 'shift-plan', description: '' },
    ],
  }),
  reads: { 'skills.list': ({ state }) => ({ skills: state.skills }) },
})
