// Push notifications from a server. Programs can't subscribe to them on any platform here.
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
