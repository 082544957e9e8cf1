export { Plumbing as default } from '#/calc/materials/Plumbing';
