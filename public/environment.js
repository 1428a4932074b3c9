// Where the backend is. An installation puts its own file in this one's place: src/app/platform/environment.ts lists what it can
// set. `npm start` serves one with its own ports.
window.drovoEnvironment = {};
