export { Concrete as default } from '#/calc/materials/Concrete';
