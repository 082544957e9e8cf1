export { Material as default } from '#/calc/materials/Material';
