import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Controller } from '../game/Controller';
import { ArmyUnit } from './ArmyUnit';
import { sayFarewell } from './hud';

test('whoever falls is named in a free place, or else in the oldest', () => {
  const places = Array.from({ length: 3 }, () => ({
    currentFrame: 1,
    gotoAndPlay(frame: number) {
      this.currentFrame = frame;
    },
    who: { icon: { gotoAndStop() {} }, unitName: { text: '' } },
  }));
  const farewells = { numChildren: places.length, getChildAt: (index: number) => places[index] };
  Controller.root = { farewells } as never;
  const fall = (name: string): string => {
    const unit = new ArmyUnit();
    unit.initArmyUnit(1);
    sayFarewell(Object.assign(unit, { name, unitRank: 2 }));
    const shown = places.map(({ who }) => who.unitName.text.replace('Sgt. ', '')).join('');
    for (const place of places) if (place.currentFrame > 1) place.currentFrame++;
    return shown;
  };
  assert.deepEqual([...'ABCD'].map(fall), ['A', 'AB', 'ABC', 'DBC']);
  Controller.root = null;
});
