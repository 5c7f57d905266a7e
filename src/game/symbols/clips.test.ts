/*
 * Builds real clips from the films and runs their frames, then checks what their timelines and
 * frame scripts did. The first test steps units through their states and reads the alpha of named
 * parts; the second looks at the frames on which many copies of one clip stopped.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { startBattles } from '../../../tools/testing/battle';
import { playingClips, runFrames } from '../../../tools/testing/fakes/timelines';
import type { MovieClip } from '../../playerglobal/flash';
import { type ClipName, make } from '../general/make';

before(startBattles);

/**
 * Lets a test read a clip's children by instance name.
 */
type Clip = MovieClip & Readonly<Record<string, MovieClip | null>>;
function show(symbol: ClipName): Clip {
  const clip = make(`Skarnhold_comp_fla::${symbol}`) as Clip;
  runFrames();
  return clip;
}

test('a unit shows the movable parts that its state needs, even after they were turned', () => {
  const seen = (symbol: ClipName, ...parts: string[]): string[] => {
    const clip = show(symbol);
    return ['idle', 'move', 'fire', 'aiming', 'die', 'idle'].map((state) => {
      clip.gotoAndStop(state);
      return parts
        .map((name) => {
          // Looked up again in each state, because a state may lack the part, which gives '-'. The
          // turn comes before alpha is read and adds up from state to state, so the later states
          // show whether a part changed by code still follows the timeline's alpha.
          const part = clip[name];
          if (part) part.rotation += 5;
          return part ? part.alpha : '-';
        })
        .join('');
    });
  };
  // One string per state, one digit per part: '11' under 'move' means that head and backarm are
  // both visible, '00' that both are transparent.
  assert.deepEqual(seen('commando_states_1452', 'head', 'backarm'), ['00', '11', '11', '11', '00', '00']);
  assert.deepEqual(seen('bazooka_man_states_758', 'head', 'bazooka'), ['00', '00', '00', '11', '00', '00']);
  assert.deepEqual(seen('small_tank_states_808', 'bazooka'), ['0', '0', '1', '1', '0', '0']);
});

test('gems show different frames, and are not updated while they are stopped', () => {
  const gems = Array.from({ length: 60 }, () => make('Skarnhold_comp_fla::coinanim_2175'));
  runFrames();
  // The script on the gem's first frame is `stopOnAny(5, 2)`, which gives the five frames 2 to 6.
  // Sixty gems make it very unlikely that one of them is missed.
  assert.deepEqual([...new Set(gems.map((gem) => gem.currentFrame))].sort(), [2, 3, 4, 5, 6]);
  assert.ok(!playingClips().some((clip) => gems.some((gem) => gem === clip)));
});
