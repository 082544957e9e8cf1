export { Painting as default } from '#/calc/materials/Painting';
