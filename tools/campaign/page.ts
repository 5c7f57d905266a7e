// The app's page with the scripted player in it. The player uses the browser's own mouse, keys and touches.
import '../../src/main';
import { Battle } from '../../src/game/battlefield/battleState';
import { tiles } from '../../src/game/box2dTiles/tileLists';
import { stickAim } from '../../src/game/buildingDestructor/input';
import { selection } from '../../src/game/buildingDestructor/selection';
import { speedTest } from '../../src/game/buildingDestructor/speedTest';
import { Controller } from '../../src/game/game/Controller';
import { Cor } from '../../src/game/general/Cor';
import { Key } from '../../src/game/general/Key';
import { Partner } from '../../src/game/general/Partner';
import type { uint } from '../../src/kernel/asc';
import type { MovieClip } from '../../src/playerglobal/flash';
import { current } from '../../src/playerglobal/native/now';
import { cdp } from '../testing/driver';
import type { Hands } from './hands';
import { Player } from './Player';
import { hasBegun, middleOf, type Place, root } from './places';
import { hitOf } from './sight';

type Buttons = Readonly<Record<number, string>>;
const KEYS: Buttons = { [Key.A]: 'KeyA', [Key.D]: 'KeyD', [Key.W]: 'KeyW', [Key.EQUAL]: 'Equal' };

async function frames(count: number): Promise<void> {
  for (const end = current.frame + count; current.frame < end; ) await new Promise(requestAnimationFrame);
}
const mouse = (type: string, place: Place, button = 'none'): Promise<unknown> =>
  cdp('Input.dispatchMouseEvent', { type, ...place, button, buttons: button === 'left' ? 1 : 0, clickCount: 1 });

class MouseHands implements Hands {
  readonly root = root;
  frames = frames;
  #place: Place = { x: 0, y: 0 };
  async press(clip: MovieClip): Promise<void> {
    this.#place = middleOf(hitOf(clip));
    await mouse('mouseMoved', this.#place);
    await mouse('mousePressed', this.#place, 'left');
    await frames(2);
    await mouse('mouseReleased', this.#place, 'left');
    await frames(10);
  }
  key(code: uint, isDown: boolean): void {
    const type = isDown ? 'keyDown' : 'keyUp';
    void cdp('Input.dispatchKeyEvent', { type, windowsVirtualKeyCode: code, code: KEYS[code] });
  }
  point(x: number, y: number): void {
    this.#place = { x: Cor.toStageX(x), y: Cor.toStageY(y) };
    void mouse('mouseMoved', this.#place);
  }
  button(isDown: boolean): void {
    void mouse(isDown ? 'mousePressed' : 'mouseReleased', this.#place, 'left');
  }
}

/** The ids of the fingers: the thumbs on the two sticks, and the finger that taps on buttons, soldiers and the ship. */
const [LEFT, RIGHT, TAP] = [0, 1, 2];
/** How far the thumbs move on their sticks, in CSS pixels. */
const REACH = 40;
/** Uses the controls for phones: the left thumb steers; the right one turns the aim like a dial and fires by a tap. */
class FingerHands implements Hands {
  readonly root = root;
  frames = frames;
  readonly #fingers = new Map<number, Place>();
  readonly #held = new Set<uint>();
  /** The last place that the player pointed at while no unit was selected. */
  #pointedAt: Place = { x: 0, y: 0 };
  /** The angle at which the player wants to aim, in degrees clockwise from the top. */
  #angle = 0;
  #isFiring = false;

  async press(clip: MovieClip): Promise<void> {
    await this.#tap(TAP, middleOf(hitOf(clip)), 2);
    await frames(12);
  }
  key(code: uint, isDown: boolean): void {
    if (code === Key.EQUAL) {
      const unit = tiles.levelUnits.find(({ armyUnitStat }) => armyUnitStat.currentHealth > 0);
      if (isDown && !selection.unit && unit?.clip) void this.#tap(TAP, middleOf(unit.clip), 2);
      return;
    }
    if (isDown) this.#held.add(code);
    else this.#held.delete(code);
    const way = Number(this.#held.has(Key.D)) - Number(this.#held.has(Key.A));
    const up = Number(this.#held.has(Key.W));
    const [x, y] = [90, innerHeight - 90];
    if (!way && !up) void this.#lift(LEFT);
    else {
      if (!this.#fingers.has(LEFT)) void this.#put(LEFT, { x, y });
      void this.#put(LEFT, { x: x + REACH * way, y: y - REACH * up });
    }
  }
  point(x: number, y: number): void {
    const { unit } = selection;
    const camera = Battle.mapContainer;
    if (unit) this.#angle = ((Math.atan2(x - unit.x - camera.x, unit.y + camera.y - y) * 180) / Math.PI + 360) % 360;
    else this.#pointedAt = { x: Cor.toStageX(x), y: Cor.toStageY(y) };
  }
  button(isDown: boolean): void {
    if (selection.unit) {
      if (isDown && !this.#isFiring) void this.#turnAndFire();
    } else if (isDown) void this.#put(TAP, this.#pointedAt);
    else void this.#lift(TAP);
  }
  async #turnAndFire(): Promise<void> {
    this.#isFiring = true;
    const [x, y] = [innerWidth - 90, innerHeight - 90];
    const turn = ((this.#angle - stickAim.angle + 540) % 360) - 180;
    if (Math.abs(turn) > 2) {
      await this.#put(RIGHT, { x, y });
      for (let part = 0; part <= 1; part += 0.25) {
        const angle = ((this.#angle - turn * (1 - part)) * Math.PI) / 180;
        await this.#put(RIGHT, { x: x + REACH * Math.sin(angle), y: y - REACH * Math.cos(angle) });
        if (!part) await frames(1);
      }
      await frames(1);
      await this.#lift(RIGHT);
      await frames(1);
    }
    await this.#tap(RIGHT, { x, y }, 1);
    this.#isFiring = false;
  }

  async #tap(finger: number, place: Place, duration: number): Promise<void> {
    await this.#put(finger, place);
    await frames(duration);
    await this.#lift(finger);
  }
  #put(finger: number, place: Place): Promise<unknown> {
    const type = this.#fingers.has(finger) ? 'touchMove' : 'touchStart';
    this.#fingers.set(finger, place);
    return this.#send(type, this.#fingers);
  }
  async #lift(finger: number): Promise<void> {
    const place = this.#fingers.get(finger);
    this.#fingers.delete(finger);
    if (place) await this.#send('touchEnd', [[finger, place]]); // only lists the lifted finger
  }
  #send(type: string, fingers: Iterable<[number, Place]>): Promise<unknown> {
    return cdp('Input.dispatchTouchEvent', {
      type,
      touchPoints: [...fingers].map(([id, place]) => ({ id, ...place })),
    });
  }
}
speedTest.isDone = true; // otherwise the game may open the options on a slow machine, which pauses the battle
export const handsOf = (): Hands => (Partner.isMobile ? new FingerHands() : new MouseHands());

Object.assign(globalThis, {
  async __play(levels: number): Promise<object[]> {
    while (!hasBegun()) await new Promise(requestAnimationFrame);
    const player = new Player(handsOf());
    await player.begin();
    const attempts: object[] = [];
    while (Controller.main.level <= levels && attempts.length < 2 * levels) {
      await player.shop();
      attempts.push(await player.playLevel());
    }
    return attempts;
  },
});
