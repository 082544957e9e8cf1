export { Earthwork as default } from '#/calc/materials/Earthwork';
