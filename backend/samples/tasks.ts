import { askForApproval, newTask, recordEvent, type Task, type TaskPlan, updateTask } from '../chat-task'

export const openingPlan: TaskPlan = {
  summary:
    'The opening is planned: **Saturday the 14th, from 8:00**. Flowers and music are booked, 214 guests invited.',
  steps: [
    {
      key: 'date',
      title: 'Find a good date',
      call: ['read_schedule', { weeks: 6 }, 'Saturday the 14th: 9 people free, no public holiday'],
      said: 'Saturday the 14th suits best: nine people are free, and the street market brings guests.',
    },
    {
      key: 'costs',
      title: 'Work out the costs',
      call: ['query_sales', { kind: 'openings', last: 3 }, 'flowers 2.1, music 4.0, free drinks 6.4 (million VNĐ)'],
      said: 'Expect 12.5 million VNĐ, half of it for free drinks.',
    },
    {
      key: 'order',
      title: 'Order flowers and music',
      approval: { actionType: 'payment', reason: 'Pay 6.1 million VNĐ to two suppliers' },
      call: ['send_message', { to: ['Hoa Tươi 36', 'Acoustic Trio'] }, 'Both confirmed for Saturday, 8:00'],
      said: 'Flowers and music are booked.',
    },
    {
      key: 'invite',
      title: 'Invite the regular guests',
      call: ['send_message', { to: 'regular guests', channel: 'zalo' }, 'Delivered to 214 people'],
      said: '214 guests have their invitation.',
    },
  ],
}

const SIGNING = { actionType: 'sign_contract', reason: 'Sign with Sao Việt for 17.5 million VNĐ' }

/** A task from the sample conversation: moving a shop. It waits for an approval. */
const movingPlan: TaskPlan = {
  summary: 'The move of Gò Vấp is arranged: movers on the 20th, all permits applied for, and the customers know.',
  steps: [
    {
      key: 'permits',
      title: 'Find out which permits are needed',
      call: ['fetch_page', { url: 'https://govap.example/permits/food' }, 'Three permits'],
      said: 'Three permits are needed. The food safety certificate takes longest: 15 working days.',
    },
    {
      key: 'movers',
      title: 'Compare movers',
      call: ['send_message', { to: ['Thành Hưng', 'Kiến Vàng', 'Sao Việt'] }, '3 offers received'],
      said: 'Sao Việt is the cheapest and insures the coffee machines.',
    },
    {
      key: 'contract',
      title: 'Sign the movers',
      approval: SIGNING,
      call: ['send_message', { to: 'Sao Việt' }, 'Confirmed for the 20th'],
      said: 'Sao Việt comes on the 20th at 21:00.',
    },
    {
      key: 'customers',
      title: 'Tell the customers',
      call: ['write_post', { channel: 'zalo', state: 'published' }, 'Delivered to 1840 people'],
      said: 'The customers know the new address.',
    },
  ],
}

export function movingTask(conversation: Parameters<typeof newTask>[0]): Task {
  const task = newTask(conversation, 'Move the Gò Vấp shop to its new address', movingPlan, 'task-move')
  for (const [index, step] of task.detail.steps.slice(0, 2).entries()) {
    Object.assign(step, { status: 'completed', outcome: movingPlan.steps[index]?.said })
    task.detail.attempts.push({ attemptId: `attempt-${index}`, strategy: step.title, status: 'completed' })
  }
  askForApproval(task, SIGNING)
  updateTask(task, { progressPercent: 50 })
  for (const name of ['created', 'updated', 'blocked']) recordEvent(task, name)
  return task
}
