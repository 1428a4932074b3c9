// A script with a static block in a class is none for iPhones before iOS 16.4. Packages bring some, such as the field for amounts.
export default {
  name: 'static-blocks',
  setup({ initialOptions }) {
    initialOptions.supported = { ...initialOptions.supported, 'class-static-blocks': false };
  },
};
