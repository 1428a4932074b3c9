// Hands the provider's answer, which stands after "#" or "?", to the app and closes the window.
const answer = new URLSearchParams(`${location.hash.slice(1)}&${location.search.slice(1)}`);
history.replaceState(null, '', location.pathname);
const app = new BroadcastChannel('drovo-social');
app.postMessage(Object.fromEntries(answer));
setTimeout(() => close(), 100);
