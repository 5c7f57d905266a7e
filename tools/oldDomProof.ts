// Proves the types that oldDom.mjs makes: whoever asks first may use what is new, and nobody else.
document.body.replaceChildren?.();
// @ts-expect-error: not in Safari 13
document.body.replaceChildren();
// @ts-expect-error: nor this class
new ResizeObserver(() => {});
// @ts-expect-error: nor this function
structuredClone({});
