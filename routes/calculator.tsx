export { Calculator as default } from '#/calc/keypad/Calculator';
