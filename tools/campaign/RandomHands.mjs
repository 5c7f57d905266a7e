// The actions of the random player: touches on phones, otherwise mouse and keys.
const KEYS = ['a', 'd', 'w', 's', 'g', 't', 'p', '=', '1', '2', ' ', 'Tab', 'Enter', 'Escape', 'ArrowLeft', 'ArrowUp'];
const NAMES = ['Ada', '😀', 'A very long name for a small soldier'];

export const wait = (time) => new Promise((done) => setTimeout(done, time));

/** Random numbers. They only depend on the seed, a positive integer that is assigned to `state`. */
export const dice = {
  state: 1,
  random() {
    // A multiplicative generator modulo the prime 2^31 - 1: state 1 leads to 48271, then to
    // 182605794. The product stays far below 2^53, so it is exact. A state of 0 would stay 0
    // forever, hence the positive seed.
    dice.state = (dice.state * 48271) % 2147483647;
    return dice.state / 2147483647;
  },
  between: (least, most) => least + dice.random() * (most - least),
  // As `random` stays below 1, the index is within the list: 0.5 picks index 8 of 16 keys.
  pick: (list) => list[Math.floor(dice.random() * list.length)],
};

/**
 * The `actions` list has 40 entries, so a uniform pick yields a tap anywhere 16 times in 40.
 * Gestures use separate finger ids (0 and 1 to steer, 2 to tap, 3 for the second of two taps, 4 to
 * move about), so that different ones can overlap on a phone.
 */
export class RandomHands {
  /** The places of the fingers on the screen, by their ids. */
  #fingers = new Map();
  /**
   * The actions that need no target, with their names. Frequent ones are repeated.
   * @type {[string, () => unknown][]}
   */
  actions = [
    ...Array(16).fill(['a tap anywhere', () => this.tap(this.#anywhere())]),
    ...Array(10).fill(['steers', () => this.#steer()]),
    ...Array(4).fill(['moves about', () => this.#moveAbout()]),
    ...Array(4).fill(['a key', () => this.#hold(dice.pick(KEYS), 60)]),
    ...Array(2).fill(['a long press', () => this.tap(this.#anywhere(), 900)]),
    ...Array(2).fill(['two taps at once', () => this.#tapTwice()]),
    ['types a word', () => this.page.keyboard.insertText(dice.pick(NAMES))],
    ['leaves and comes back', () => this.#leave()],
  ];
  constructor(page, cdp, isPhone) {
    this.page = page;
    this.cdp = cdp;
    this.isPhone = isPhone;
  }

  /** Taps or clicks at a place. */
  async tap({ x, y }, time = dice.between(20, 120)) {
    if (this.isPhone) {
      await this.#put(2, { x, y });
      await wait(time);
      await this.#lift(2);
    } else {
      // Moves without a button first, so that the page sees the pointer arrive before the press.
      await this.#mouse('mouseMoved', { x, y }, 'none');
      await this.#mouse('mousePressed', { x, y });
      await wait(time);
      await this.#mouse('mouseReleased', { x, y });
    }
  }

  #touch(type, fingers) {
    return this.cdp.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: fingers.map(([id, place]) => ({ id, ...place })),
    });
  }
  async #put(id, place) {
    // Whether the id is already in the map decides between a new touch and a move, so this must be
    // read before `set`. The event then lists all fingers that are down, not just this one.
    const isNew = !this.#fingers.has(id);
    this.#fingers.set(id, place);
    await this.#touch(isNew ? 'touchStart' : 'touchMove', [...this.#fingers]);
  }
  async #lift(id) {
    // The place is read before `delete` forgets it. Lifting a finger that isn't down sends
    // nothing.
    const place = this.#fingers.get(id);
    if (this.#fingers.delete(id)) await this.#touch('touchEnd', [[id, place]]); // only lists the lifted finger
  }
  #mouse(type, place, button = 'left') {
    return this.cdp.send('Input.dispatchMouseEvent', { type, ...place, button, clickCount: 1 });
  }

  #anywhere() {
    const { width, height } = this.page.viewportSize();
    return { x: dice.between(0, width - 1), y: dice.between(0, height - 1) };
  }
  async #drag(id, from, reach, steps) {
    const { height } = this.page.viewportSize();
    // Offsets count from the start, not from the last place, so the finger doesn't drift away:
    // from x = 100 with a reach of 50, it stays between 50 and 150.
    const near = (at) => at + dice.between(-reach, reach);
    await this.#put(id, from);
    for (let i = 0; i < steps; i++) {
      await wait(dice.between(20, 200));
      await this.#put(id, { x: near(from.x), y: Math.min(height - 1, near(from.y)) });
    }
    await this.#lift(id);
  }
  async #hold(key, time) {
    await this.page.keyboard.down(key);
    await wait(time);
    await this.page.keyboard.up(key);
  }
  #tapTwice() {
    // With a mouse, the second entry is just `false`, which `Promise.all` accepts, so there is a
    // single click.
    return Promise.all([this.tap(this.#anywhere()), this.isPhone && this.#drag(3, this.#anywhere(), 5, 1)]);
  }
  /** Uses both sticks, or the keys and the mouse. */
  #steer() {
    const { width, height } = this.page.viewportSize();
    // Each call draws a new distance from the edges, which puts the two touches near the lower
    // corners.
    const inset = () => dice.between(50, 130);
    return this.isPhone
      ? Promise.all([
          this.#drag(0, { x: inset(), y: height - inset() }, 50, 6),
          this.#drag(1, { x: width - inset(), y: height - inset() }, 50, 6),
        ])
      : Promise.all([
          this.#hold(dice.pick(['a', 'd', 'w']), dice.between(200, 1500)),
          this.tap(this.#anywhere()),
          this.tap(this.#anywhere()),
        ]);
  }
  #moveAbout() {
    return this.isPhone ? this.#drag(4, this.#anywhere(), 200, 5) : this.#mouse('mouseMoved', this.#anywhere(), 'none');
  }
  async #leave() {
    // The action only ends once the page has been told that it is visible again, 0.1 to 3 seconds
    // later.
    await this.page.evaluate(() => globalThis.__setVisible(false));
    await wait(dice.between(100, 3000));
    await this.page.evaluate(() => globalThis.__setVisible(true));
  }
}
