declare global {
  interface Window {
    tavelmirSocket?: WebSocket
  }
}

/** The document opens the gateway's first socket, while the code that will talk over it is still on its way. */
export function openFirstSocket(address: string) {
  window.tavelmirSocket = new WebSocket(address)
}

/** Hands it over, once, unless it has failed by now. */
export function takeFirstSocket(): WebSocket | undefined {
  const socket = globalThis.window?.tavelmirSocket
  if (!socket) return
  window.tavelmirSocket = undefined
  return socket.readyState <= WebSocket.OPEN ? socket : undefined
}
