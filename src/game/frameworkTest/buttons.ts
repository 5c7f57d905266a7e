// Buttons for testing the game.
import { defineButtons } from '../buttons/defineButtons';
import { Controller } from '../game/Controller';

defineButtons('com.brindlewick.frameworkTest', {
  KillButton: () => Controller.main.loseLife(),
  ScoreButton() {
    Controller.main.score++;
  },
});
