export { Flooring as default } from '#/calc/materials/Flooring';
