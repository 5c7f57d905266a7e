// Nodes and lists make each other, so both stand in one file.
export { XMLList } from './XML';
