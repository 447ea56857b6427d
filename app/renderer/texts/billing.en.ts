const texts = {
  desktopPayment: {
    opened: 'Opened in your browser',
    openedDesc: 'Complete the payment on the website, then come back here to see your balance.',
    failed: "Couldn't open the browser",
    failedDesc: 'Please open the website in your browser to complete the payment.',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    billing: typeof texts
  }
}
