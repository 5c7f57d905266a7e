// Only the build of the codec installs this package.
declare module 'binaryen';
