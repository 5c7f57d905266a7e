/*
 * Checks the theme with its own parameter files and components: the drawings match the sizes in
 * the parameters, a short press stays shown, and one parameter file overrides the other. The stage
 * is a fake, and the press test also replaces the clock, so it needs no real waiting.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import films from 'made-films';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import { clock, scheduler } from '../../kernel/asc';
import '../../playerglobal/flash';
import { startCodec } from '../../playerglobal/native/codec/startCodec';
import { SWF } from '../../playerglobal/native/format/swf/SWF';
import { ByteArray } from '../../playerglobal/utils/ByteArray';
import { ControlType } from '../constants';
import { ControlModel } from '../models/ControlModel';
import { ArrowsModel, PedalModel } from '../models/PadModel';
import { StickModel, WheelRotateModel } from '../models/stickModels';
import type { DevButton } from './DevButton';
import { DeveloperTheme } from './DeveloperTheme';
import { PartState } from './Part';

// Has to finish before a theme is constructed, because the constructor looks up each graphic class
// by name and throws if one isn't defined.
before(async () => {
  FakeStage.start();
  await startCodec();
  for (const { bytes, hash } of films) SWF.createInstance(new ByteArray().__fromArrayBuffer(bytes), hash).register();
});
/**
 * Control types whose components read more than a plain `ControlModel` offers, such as the angle
 * of a stick. The test below uses `ControlModel` for the types that are missing here.
 */
const MODELS: Readonly<Record<string, new () => ControlModel>> = {
  [ControlType.AROWS]: ArrowsModel,
  [ControlType.WHEEL_ROTATE]: WheelRotateModel,
  [ControlType.JOYSTICK]: StickModel,
  [ControlType.CAMERA]: StickModel,
  [ControlType.PEDAL]: PedalModel,
  [ControlType.PEDAL_GAS]: PedalModel,
};

// 'window' stands for the modes other than 'transparent', which all read `default.json` alone.
// Sizes may differ by less than 9 pixels in each direction.
test('every control has a drawing over and beside the game, of the size that the theme defines', () => {
  for (const mode of ['transparent', 'window']) {
    const theme = new DeveloperTheme(mode);
    for (const type of Object.values(ControlType)) {
      const { graphicClass, minAreaWidth, minAreaHeight } = theme.getGUIModel(type)!;
      const look = new graphicClass!();
      look.stop();
      const where = `${graphicClass}: ${look.width} x ${look.height}`;
      assert.ok(Math.abs(look.width - minAreaWidth) < 9 && Math.abs(look.height - minAreaHeight) < 9, where);
      const component = theme.createComponent(type, new (MODELS[type] ?? ControlModel)());
      // The start button must have no component, and the other types must have one.
      assert.equal(component === null, type === ControlType.START_BUTTON);
    }
  }
});

test('a short press stays visible for a while, even if its control is hidden for a moment', () => {
  let now = 0;
  clock.now = () => now;
  const model = new ControlModel();
  const look = new DeveloperTheme('transparent').createComponent(ControlType.BUTTON, model) as DevButton;
  const states = [0, 140, 20].map((time, i) => {
    if (!i) {
      model.setButtonState('down');
      model.visible = false;
      model.setButtonState('up');
      model.visible = true;
    }
    // The times add up: the clock reads 0, 140 and then 160. The release at 0 starts the 150 ms
    // timer in `Part`, so the press is still shown at 140 and gone at 160.
    now += time;
    scheduler.frame();
    scheduler.resolve();
    return look.__part('singleButton').state;
  });
  assert.deepEqual(states, [PartState.DOWN, PartState.DOWN, PartState.UP]);
});

test('over the game, transparent.json overrides default.json; a parameter that is in neither causes an error', () => {
  const [over, beside] = [new DeveloperTheme('transparent'), new DeveloperTheme('bumper')];
  const names = [over, beside].map((theme) => String(theme.getGUIModel(ControlType.CAMERA)?.graphicClass));
  assert.deepEqual(names, ['[class DeveloperCameraControlTransparent]', '[class DeveloperCameraControl]']);
  assert.equal(over.getParam('CameraModel', 'minAreaWidth'), 140);
  assert.throws(
    () => over.getParam('CameraModel', 'weight'),
    /^Error: Parameter: weight for model: CameraModel was not found/,
  );
});
