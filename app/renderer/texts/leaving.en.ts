const texts = {
  page: {
    title: 'Leave without saving?',
    description: "What you changed on this page hasn't been saved and will be lost.",
    leave: 'Leave',
    stay: 'Keep editing',
  },
  saving: {
    title: 'Still being saved',
    description: 'What you changed on this page is on its way. The page you chose opens once it is saved.',
    leave: 'Leave now',
    stay: 'Stay here',
  },
  uncopied: {
    title: 'Close without copying?',
    description: "The API key or the signing secret hasn't been copied yet, and neither will be shown again.",
    leave: 'Close anyway',
    stay: 'Go back',
  },
  dialog: {
    title: 'Close without saving?',
    description: "What you changed in this window hasn't been saved and will be lost.",
    leave: 'Discard changes',
    stay: 'Keep editing',
  },
  job: {
    title: 'Leave this page?',
    description: "What you started here goes on, but you won't see how far it is or how it ends.",
    leave: 'Leave',
    stay: 'Stay here',
  },
  draft: {
    title: 'Leave without sending?',
    description: "What you wrote in a conversation hasn't been sent and will be lost.",
    leave: 'Discard and leave',
    stay: 'Keep editing',
  },
  work: {
    title: 'Leave before it has arrived?',
    description: "Something is still being sent from this page. What hasn't arrived yet will be missing.",
    leave: 'Leave anyway',
    stay: 'Stay here',
  },
  role: {
    title: 'You are no longer an administrator here',
    description: "What you changed on this page can't be saved any more. Copy what you still need before you go on.",
    leave: 'Go on to the chat',
    stay: 'Stay and copy',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    leaving: typeof texts
  }
}
