export { Plaster as default } from '#/calc/materials/Plaster';
