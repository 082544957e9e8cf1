/** Tests live in India, as the app's users and the backend's days do, whatever the machine's clock says. */
export const ZONE = 'Asia/Kolkata';

process.env.TZ = ZONE;
