declare module '*.wav' {
  /** The bundler's number for the file on a phone, its address in a browser. */
  const sound: number | string;
  export default sound;
}
