export { Railing as default } from '#/calc/materials/Railing';
