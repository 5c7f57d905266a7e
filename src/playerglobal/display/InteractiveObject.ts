import { keyboardLayout } from '../../contracts/ports';
