export { Brick as default } from '#/calc/materials/Brick';
