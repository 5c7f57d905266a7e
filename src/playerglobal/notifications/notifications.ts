// Messages that a server pushes. No host of ours lets programs subscribe to them.
import { EventDispatcher } from '../events/EventDispatcher';
import { constants, surfaceClass } from '../native/utils/surface';

export const NotificationStyle = constants('flash.notifications::NotificationStyle', {
  ALERT: 'alert',
  SOUND: 'sound',
  BADGE: 'badge',
});
export const RemoteNotifierSubscribeOptions = surfaceClass('flash.notifications::RemoteNotifierSubscribeOptions', {
  absent: ['notificationStyles'],
});
export const RemoteNotifier = surfaceClass('flash.notifications::RemoteNotifier', {
  base: EventDispatcher,
  failing: ['subscribe', 'unsubscribe'],
  statics: { absent: ['supportedNotificationStyles'] },
});
