// Buttons for testing the game.
import { scorePoints } from '../buildingDestructor/scoring';
import { defineButtons } from '../buttons/defineButtons';
import { Controller } from '../game/Controller';

// `Controller.main` is read when the handler runs, not when the buttons are defined.
defineButtons('com.brindlewick.frameworkTest', {
  KillButton: () => Controller.main.loseLife(),
  ScoreButton: () => scorePoints(1),
});
