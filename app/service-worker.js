// Some browsers offer a page as an app only if it has a worker that listens for requests.
addEventListener('fetch', () => {});
