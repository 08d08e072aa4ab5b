const BEAT = 1000;
const ASLEEP = 4000;

/** Tells when the machine has woken: a clock that should have ticked every second then finds a hole. */
export const onWake = (listener: () => void) => {
  let last = Date.now();
  setInterval(() => {
    const now = Date.now();
    if (now - last > ASLEEP) listener();
    last = now;
  }, BEAT).unref();
};
