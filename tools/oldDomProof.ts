// Tests the types that oldDom.mjs writes: new features can only be used after a check.
document.body.replaceChildren?.();
// @ts-expect-error: not in Safari 13
document.body.replaceChildren();
// @ts-expect-error: nor this class
new ResizeObserver(() => {});
// @ts-expect-error: nor this function
structuredClone({});
