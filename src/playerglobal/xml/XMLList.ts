export { XMLList } from './XML';
