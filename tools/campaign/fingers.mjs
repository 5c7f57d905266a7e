// The actions of the random player: touches on phones, otherwise mouse and keys.
const KEYS = ['a', 'd', 'w', 's', 'g', 't', 'p', '=', '1', '2', ' ', 'Tab', 'Enter', 'Escape', 'ArrowLeft', 'ArrowUp'];

export const wait = (time) => new Promise((done) => setTimeout(done, time));

/** Returns `tap`, which taps or clicks at a given place, and `actions`, a list of drags, key presses and the like. */
export function makeHands({ page, cdp, isPhone, dice: { between, pick } }) {
  // Asked anew for each place, so a changed viewport takes effect at once.
  const size = () => page.viewportSize();
  // The places of the fingers that are down, by id. All gestures share this map, and overlapping
  // ones need different ids: 0 and 1 steer, 2 taps, 3 joins a tap, and 4 moves about.
  const fingers = new Map();
  // By default, the event lists all fingers that are down at the time of the call, so `put` has to
  // update the map first.
  const touch = (type, of = [...fingers]) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: of.map(([id, place]) => ({ id, ...place })) });
  async function put(id, place) {
    // Must be checked before `set`, or each new touch would be sent as a move.
    const isNew = !fingers.has(id);
    fingers.set(id, place);
    await touch(isNew ? 'touchStart' : 'touchMove');
  }
  async function lift(id) {
    const place = fingers.get(id);
    if (fingers.delete(id)) await touch('touchEnd', [[id, place]]); // `touchEnd` only lists the lifted finger
  }
  const mouse = (type, place, button = 'left') =>
    cdp.send('Input.dispatchMouseEvent', { type, ...place, button, clickCount: 1 });
  // The default duration is drawn anew for each tap; a long press passes its own.
  async function tap({ x, y }, time = between(20, 120)) {
    if (isPhone) {
      await put(2, { x, y });
      await wait(time);
      await lift(2);
    } else {
      await mouse('mouseMoved', { x, y }, 'none');
      await mouse('mousePressed', { x, y });
      await wait(time);
      await mouse('mouseReleased', { x, y });
    }
  }
  const anywhere = () => ({
    x: between(0, size().width - 1),
    y: between(0, size().height - 1),
  });
  async function drag(id, from, reach, steps) {
    await put(id, from);
    for (let i = 0; i < steps; i++) {
      await wait(between(20, 200));
      // Both coordinates are offset from the start, so the steps don't add up. The limit matters
      // near the bottom: a touch that starts 50 pixels above it and moves down by 50 would leave
      // the screen.
      await put(id, {
        x: from.x + between(-reach, reach),
        y: Math.min(size().height - 1, from.y + between(-reach, reach)),
      });
    }
    await lift(id);
  }
  async function hold(key, time) {
    await page.keyboard.down(key);
    await wait(time);
    await page.keyboard.up(key);
  }
  // A place near the lower left corner. On a screen 390 pixels high, y lies between 260 and 340.
  const left = () => ({ x: between(50, 130), y: size().height - between(50, 130) });
  const right = () => ({
    x: size().width - between(50, 130),
    y: size().height - between(50, 130),
  });

  /**
   * Each row has the relative frequency of an action, its name, and the function that performs it.
   * @type {[number, string, () => unknown][]}
   */
  const actions = [
    [16, 'a tap anywhere', () => tap(anywhere())],
    [2, 'a long press', () => tap(anywhere(), 900)],
    [2, 'two taps at once', () => Promise.all([tap(anywhere()), isPhone ? drag(3, anywhere(), 5, 1) : null])],
    [
      10,
      'steers',
      () =>
        isPhone
          ? Promise.all([drag(0, left(), 50, 6), drag(1, right(), 50, 6)])
          : Promise.all([hold(pick(['a', 'd', 'w']), between(200, 1500)), tap(anywhere()), tap(anywhere())]),
    ],
    [4, 'moves about', () => (isPhone ? drag(4, anywhere(), 200, 5) : mouse('mouseMoved', anywhere(), 'none'))],
    [4, 'a key', () => hold(pick(KEYS), 60)],
    [1, 'types a word', () => page.keyboard.insertText(pick(['Ada', '😀', 'A very long name for a small soldier']))],
    [
      1,
      'leaves and comes back',
      async () => {
        await page.evaluate(() => globalThis.__setVisible(false));
        await wait(between(100, 3000));
        await page.evaluate(() => globalThis.__setVisible(true));
      },
    ],
  ];
  // The frequencies aren't applied here; whoever picks an action has to weigh the rows. They add
  // up to 40, so 10 means a quarter of the picks.
  return { tap, actions };
}
