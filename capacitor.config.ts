// What the phone shells are told, since the app relies on it. `npx cap add ios` and `npx cap add android` read it.
export default {
  appId: 'test.drovo.app',
  appName: 'Drovo',
  webDir: 'dist',
  plugins: {
    Keyboard: {
      resize: 'none', // the page makes room for it
    },
    PushNotifications: {
      // While the app is open, Android shows its notice, and iPhones keep it in their list: there the app has a banner.
      presentationOptions: ['badge', 'list'],
    },
  },
};
