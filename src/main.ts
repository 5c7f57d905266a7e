// The entry point of the app's script: registers all classes, publishes the kernel and starts the application.
import records from 'all-classes';
import { Torvane4Skarnhold } from './game/Torvane4Skarnhold';
import { logFailure } from './kernel/log';
import { publish } from './kernel/page';
import { startCodec } from './playerglobal/native/codec/startCodec';
import { startMembers, startWithPage } from './start/createStage';
import { startPhysics } from './start/startPhysics';

publish(records, startMembers);
// starts the codec and the physics while the page is still loading; `startKernel` waits for them and reports failures
startCodec().catch(logFailure);
startPhysics().catch(logFailure);
startWithPage({
  mainClass: Torvane4Skarnhold,
  compilerOptions: { locale: 'en_US', 'default-background-color': '0x000000', 'default-frame-rate': '24' },
  stageOptions: {
    autoSize: 300,
    panel: {
      align: 'right',
      buttons: ['displayState', 'sound'],
      // the game's colours
      config: {
        size: { panel: { corner: 22 } },
        color: {
          main: 'linear-gradient(#2a7f86, #0e3040)',
          icon: '#f3e6cd',
          buttonSelect: '#f8692c',
          shadowPanel: '#1c1433',
        },
      },
    },
    stats: { align: 'left' },
    mobile: { orientation: 'auto', maximize: true },
  },
});
