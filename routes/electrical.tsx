export { Electrical as default } from '#/calc/materials/Electrical';
