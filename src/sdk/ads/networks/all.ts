// Each of these makes its networks known.
import './vast';
