// Addresses of the backend. An installation replaces this file; `npm start` serves one with its own ports.
window.drovoEnvironment = {};
