export { Calculator as default } from '#/calc/Calculator';
