// Tests the types that oldDom.mjs writes: newer features are only accepted if the code checks whether they exist.
document.body.replaceChildren?.();
// @ts-expect-error: Safari 13 doesn't have this method
document.body.replaceChildren();
// @ts-expect-error: Safari 13 doesn't have this class
new ResizeObserver(() => {});
// @ts-expect-error: Safari 13 doesn't have this function
structuredClone({});
