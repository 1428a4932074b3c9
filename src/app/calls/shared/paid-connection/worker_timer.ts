/** What the compiler knows of `self` is the page's window. */
const page = self as unknown as {
  postMessage(message: { timer: number }): void;
  onmessage: ((event: MessageEvent<'timer-start' | 'timer-stop'>) => void) | null;
};

let counter = 0;
let interval: ReturnType<typeof setInterval> | undefined;

page.onmessage = ({ data }) => {
  clearInterval(interval);
  if (data === 'timer-start') interval = setInterval(() => page.postMessage({ timer: ++counter }), 1000);
};
