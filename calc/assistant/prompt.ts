/*
 * Holds the instructions given to the model, and builds the assistant's system prompt from rules,
 * the app guide and the student's data. The guide goes into that prompt whole, so each line added
 * to it lengthens every prompt built. The drawing instruction stands apart and is not used by the
 * builder. Nothing here keeps state: the same context and gaps give the same text.
 */
import type { StudentContext } from '#/learning/progress/studentContext';

/** The assistant sends users where this says: change it when a screen moves. */
export const APP_GUIDE = `APP: Kol Vane, a civil-engineering learning and construction-management app for the students of Quendalix.

NAVIGATION (3 bottom tabs):
- 💬 Community (left): the open feed. Post a text or a question and reply to others; replies and @mentions send a notification. Posts to your batch open from their notification.
- 🧮 Calculators (centre, home): a grid of construction calculators. Its Lectures tile opens the video library. Your batch's lectures open from their notification; some have quizzes that pop up while watching and are scored.
- 🗂️ Projects (right): your construction projects.

PROFILE (tap the profile circle, top-left of the header):
- 👤 Your details, language and My Profile
- 🎓 My Progress: level, quests and badges, and from there:
  - 📊 Class Report (attendance and homework): tap the rings under Your stats
  - 🏆 Leaderboard (batch ranking): tap your rank
  - 📚 Study Material (class documents and links)
  - 🔥 Streak (daily use)
  - 🔔 Notifications (also the bell, top-right of the header)
- 🛠️ Admin Portal (administrators only)

AI: tap the floating tool bubble, then 🤖 AI Assistant, to open this chat. Turning on "App Assistant" lets the AI use the user's data and the calculators.

CALCULATORS (on the Calculators tab):
- Calculator: scientific, and construction with units and feet-inch
- Unit converter for area and land: sq ft, sq m, gaj, acre, hectare, guntha, bigha
- Material: excavation, concrete and cement, brickwork, plaster, paint and tiles
- Steel: reinforcement bar weight and bar bending schedules

SCORE: points = attendance % + homework % + current streak. The daily streak needs about 10 minutes of app use. Watching lectures, answering quizzes, attending class and doing homework all raise the score.`;

/**
 * Carries no student data and fixes the reply to Hinglish, while the assistant's rules below
 * follow the language the student writes in.
 */
export const DRAWING_INSTRUCTION =
  'You are a senior civil/structural engineer. The user has attached a construction drawing (PDF). Read it carefully and help them: identify the drawing type, key dimensions, levels, grids/axes, reinforcement and specifications, notes and legends, and any revision info. Point out anything unclear or missing. Answer in simple Hinglish, concise and practical for site use.';

/** `missing` names the figures that could not be read, and stand in `context` as zeros. */
export function buildSystemPrompt(
  context: StudentContext,
  missing: readonly string[] = [],
): string {
  // The rules refer to the sections by their headings, so renaming APP GUIDE or STUDENT DATA means
  // changing both places. They also demand tool calls, which the model can make only if the
  // calculators are sent along with the request. The whole `context` is written out, so a field
  // added to `StudentContext` reaches the AI service too.
  const lines = [
    'You are the in-app assistant for the "Kol Vane" learning + construction-management app.',
    'Help THIS student: answer questions about the app (use APP GUIDE), about their own progress/score (use STUDENT DATA), give friendly guidance on how to improve, and do construction maths.',
    'RULES:',
    '- For ANY construction/material/unit calculation, ALWAYS call the provided calculator tools and use their exact numbers — do not compute by hand.',
    '- Be concise and encouraging. Reply in the SAME language the student writes in (Hindi/Hinglish/English/Urdu/Telugu).',
    '- When asked "where is X", point to the exact tab/screen from the APP GUIDE.',
    '- When asked about score/report, summarise the STUDENT DATA as a clear score card and, if asked how to improve, focus on their weakest metric.',
    '',
    'APP GUIDE:',
    APP_GUIDE,
    '',
    'STUDENT DATA (JSON):',
    JSON.stringify(context),
  ];
  if (missing.length > 0) {
    // Without this line the model would take the zeros for real results. For attendance and
    // homework it begins "Not available right now: attendance, homework." It comes after the data
    // that it corrects.
    lines.push(`Not available right now: ${missing.join(', ')}. Say so instead of reporting zero.`);
  }
  // The empty entries above become blank lines between the sections, and the JSON stays on one
  // line.
  return lines.join('\n');
}
