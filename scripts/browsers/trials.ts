import { chatPath, inboxPath, ROUTES } from '../../app/renderer/foundation/routes'
import { CARE_KEY } from '../../backend/samples/conversations'
import { ENTER } from './browser'
import type { Visitor } from './visitor'

/** What these browsers do in their own way. A trial fails when something in it never comes. */
export const TRIALS: Record<string, (visitor: Visitor) => Promise<void>> = {
  'what is opened first while the server is away comes with it': async (visitor) => {
    await visitor.open(ROUTES.HOOKS)
    await visitor.look()
    await visitor.backend.stop()
    await visitor.press('header [aria-haspopup=menu]')
    await visitor.backend.listen()
    await visitor.find('[role=menu]')
  },

  'an empty message shows what it is for': async (visitor) => {
    await visitor.open(chatPath(CARE_KEY))
    await visitor.find('.composer-text .is-editor-empty')
    const hint = `getComputedStyle(document.querySelector('.composer-text .is-editor-empty'), '::before')`
    // WebKit cuts off all that is higher than its box.
    const height = await visitor.ask<number>(`parseFloat(${hint}.height)`)
    if (!(height >= 16)) throw new Error(`Its hint has ${height} px`)
  },

  'a reply grows with its text': async (visitor) => {
    await visitor.open(inboxPath('talk-sour-coffee'))
    await visitor.press('textarea')
    const height = () => visitor.ask<number>(`document.querySelector('textarea').offsetHeight`)
    const before = await height()
    await visitor.type(['One', 'Two', 'Three'].join(ENTER))
    await visitor.look()
    const after = await height()
    if (after < before + 30) throw new Error(`It was ${before} px high, and is ${after} px with three lines`)
  },

  'a paste is read as it was meant, and can be undone': async (visitor) => {
    await visitor.open(inboxPath('talk-sour-coffee'))
    await visitor.press('textarea')
    await visitor.type(' Lan ')
    await visitor.command('ac')
    await visitor.press('input[type=search]')
    await visitor.type('An')
    const expectText = async (wanted: RegExp) => {
      const text = await visitor.ask<string>(`document.querySelector('input[type=search]').value`)
      if (!wanted.test(text)) throw new Error(`The search is "${text}"`)
    }
    await visitor.command('v')
    await visitor.type('h')
    await expectText(/^An Lanh$/)
    // Some take back at once what was typed before it.
    await visitor.ask(`[document.execCommand('undo'), document.execCommand('undo')]`)
    await expectText(/^(An)?$/)
  },

  'the first click on "Save" also saves a tag that was just typed': async (visitor) => {
    await visitor.open(ROUTES.SKILLS)
    await visitor.press('[role=tab]:not([aria-selected=true])')
    await visitor.press('button:has(.lucide-pencil)')
    await visitor.press('[role=dialog] input[autocapitalize=off]')
    await visitor.type('milk')
    await visitor.press('[role=dialog] [type=submit]')
    await visitor.look()
    const saved = visitor.backend.steering.calls('PUT /v1/skills/:id').map(({ params }) => params.tags)
    if (!JSON.stringify(saved).includes('"milk"')) throw new Error(`Saved were ${JSON.stringify(saved)}`)
  },

  'what is said becomes a file': async (visitor) => {
    await visitor.open(chatPath(CARE_KEY))
    await visitor.press('button:has(.lucide-mic)')
    await visitor.find('[role=timer]')
    await visitor.look()
    await visitor.press('button:has(.lucide-square)')
    await visitor.find('[aria-label*=voice-]')
  },
}
