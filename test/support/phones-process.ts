/** Many phones in a process of their own. For each address it is sent, it tells when all are connected, and then each song that all heard. */
import { io } from 'socket.io-client';

export interface Phones {
  address: string;
  count: number;
}

process.on('message', ({ address, count }: Phones) => {
  const tellWhenAll = () => {
    let missing = count;
    return () => {
      missing -= 1;
      if (missing > 0) return;
      missing = count;
      process.send?.(address);
    };
  };
  const connected = tellWhenAll();
  const heard = tellWhenAll();
  for (let phone = 0; phone < count; phone += 1) {
    io(address, { forceNew: true, transports: ['websocket'] })
      .once('connect', connected)
      .on('song-played', heard);
  }
});
process.once('disconnect', () => process.exit());
