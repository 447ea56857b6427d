declare global {
  interface Window {
    tavelmirSocket?: WebSocket
  }
}

/** Opens the first socket to the gateway from the HTML document, while the code that uses it is still loading. */
export function openEarlySocket(url: string) {
  window.tavelmirSocket = new WebSocket(url)
}

/** Returns that socket once, unless it has failed. */
export function takeEarlySocket(): WebSocket | undefined {
  const socket = globalThis.window?.tavelmirSocket
  if (!socket) return
  window.tavelmirSocket = undefined
  return socket.readyState <= WebSocket.OPEN ? socket : undefined
}
