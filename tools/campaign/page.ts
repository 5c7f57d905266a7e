// The app's page with the scripted player in it. The player uses the browser's own mouse, keys and touches.
import '../../src/main';
import { Battle } from '../../src/game/battlefield/battleState';
import { aim } from '../../src/game/buildingDestructor/input';
import { selection } from '../../src/game/buildingDestructor/selection';
import { Controller } from '../../src/game/game/Controller';
import { Cor } from '../../src/game/general/Cor';
import { Key } from '../../src/game/general/Key';
import { Partner } from '../../src/game/general/Partner';
import { current } from '../../src/playerglobal/native/now';
import { cdp } from '../testing/driver';
import { Player } from './campaign';
import type { Hands } from './hands';
import { hasBegun, middleOf, type Place, root } from './places';
import { hitOf } from './sight';

type Buttons = Readonly<Record<number, string>>;
const KEYS: Buttons = { [Key.A]: 'KeyA', [Key.D]: 'KeyD', [Key.W]: 'KeyW', [Key.EQUAL]: 'Equal' };

async function frames(count: number): Promise<void> {
  for (const end = current.frame + count; current.frame < end; ) await new Promise(requestAnimationFrame);
}
const mouse = (type: string, place: Place, button = 'none'): Promise<unknown> =>
  cdp('Input.dispatchMouseEvent', { type, ...place, button, buttons: button === 'left' ? 1 : 0, clickCount: 1 });

function withMouse(): Hands {
  let place: Place = { x: 0, y: 0 };
  return {
    root,
    frames,
    async press(clip) {
      place = middleOf(hitOf(clip));
      await mouse('mouseMoved', place);
      await mouse('mousePressed', place, 'left');
      await frames(2);
      await mouse('mouseReleased', place, 'left');
      await frames(10);
    },
    key: (code, isDown) =>
      void cdp('Input.dispatchKeyEvent', {
        type: isDown ? 'keyDown' : 'keyUp',
        windowsVirtualKeyCode: code,
        code: KEYS[code],
      }),
    point(x, y) {
      place = { x: Cor.toStageX(x), y: Cor.toStageY(y) };
      void mouse('mouseMoved', place);
    },
    button: (isDown) => void mouse(isDown ? 'mousePressed' : 'mouseReleased', place, 'left'),
  };
}

/** Uses the controls for phones: the left thumb steers; the right one turns the aim like a dial and fires by a tap. */
function withFingers(): Hands {
  const REACH = 40;
  const left = (): Place => ({ x: 90, y: innerHeight - 90 });
  const right = (): Place => ({ x: innerWidth - 90, y: innerHeight - 90 });
  const held = new Set<number>();
  const fingers = new Map<number, Place>();
  const send = (type: string, of: Iterable<[number, Place]>): Promise<unknown> =>
    cdp('Input.dispatchTouchEvent', { type, touchPoints: [...of].map(([id, place]) => ({ id, ...place })) });
  const put = (id: number, place: Place | null): Promise<unknown> => {
    const last = fingers.get(id);
    if (place) {
      fingers.set(id, place);
      return send(last ? 'touchMove' : 'touchStart', fingers);
    }
    fingers.delete(id);
    return last ? send('touchEnd', [[id, last]]) : Promise.resolve(); // `touchEnd` only lists the lifted finger
  };
  const tap = async (place: Place): Promise<void> => {
    await put(2, place);
    await frames(2);
    await put(2, null);
  };
  let target = 0;
  let isBusy = false;
  const around = (degrees: number): Place => {
    const { x, y } = right();
    const angle = (degrees * Math.PI) / 180;
    return { x: x + REACH * Math.sin(angle), y: y - REACH * Math.cos(angle) };
  };
  /** Turns the unit's aim to `target`, in degrees clockwise from the top, and fires. */
  async function turnAndFire(): Promise<void> {
    if (isBusy) return;
    isBusy = true;
    const turn = ((target - aim.angle + 540) % 360) - 180;
    if (Math.abs(turn) > 2) {
      await put(1, right());
      for (let part = 0; part <= 1; part += 0.25) {
        await put(1, around(target - turn * (1 - part)));
        if (!part) await frames(1);
      }
      await frames(1);
      await put(1, null);
      await frames(1);
    }
    await put(1, right());
    await frames(1);
    await put(1, null);
    isBusy = false;
  }
  return {
    root,
    frames,
    async press(clip) {
      await tap(middleOf(hitOf(clip)));
      await frames(12);
    },
    key(code, isDown) {
      if (code === Key.EQUAL) {
        const unit = Battle.levelUnits.find(({ armyUnitStat }) => armyUnitStat.currentHealth > 0);
        if (isDown && !selection.unit && unit?.clip) void tap(middleOf(unit.clip));
        return;
      }
      if (isDown) held.add(code);
      else held.delete(code);
      const { x, y } = left();
      const way = Number(held.has(Key.D)) - Number(held.has(Key.A));
      const up = Number(held.has(Key.W));
      if (!way && !up) void put(0, null);
      else {
        if (!fingers.has(0)) void put(0, { x, y });
        void put(0, { x: x + REACH * way, y: y - REACH * up });
      }
    },
    point(x, y) {
      const unit = selection.unit;
      const camera = Battle.mapContainer;
      if (!unit) {
        pointedAt = { x: Cor.toStageX(x), y: Cor.toStageY(y) };
        return;
      }
      target = ((Math.atan2(x - unit.x - camera.x, unit.y + camera.y - y) * 180) / Math.PI + 360) % 360;
    },
    button(isDown) {
      if (selection.unit) {
        if (isDown) void turnAndFire();
      } else if (isDown) void put(2, pointedAt);
      else void put(2, null);
    },
  };
}
/** The last place that the player pointed at while no unit was selected. */
let pointedAt: Place = { x: 0, y: 0 };
export const handsOf = (): Hands => (Partner.isMobile ? withFingers() : withMouse());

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
