export { Material as default } from '#/calc/Material';
