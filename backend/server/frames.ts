// The JSON frames of the signalling and the messenger channel.
import type { WebSocket } from 'ws';

/** Who sends what nobody can make sense of is cut off, and the backend goes on. */
export function hearFrames<Frame>(socket: WebSocket, hear: (frame: Frame) => void): void {
  socket.on('error', () => socket.terminate());
  socket.on('message', data => {
    try {
      hear(JSON.parse(String(data)) as Frame);
    } catch (error) {
      if (!(error instanceof SyntaxError)) console.error(error);
      socket.terminate();
    }
  });
}

export const sendFrame = <Frame>(socket: WebSocket, frame: Frame): void => socket.send(JSON.stringify(frame));
