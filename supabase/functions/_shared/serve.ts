/** Serves phones and browsers. A browser first asks whether its page may call, which no gateway answers. */
export const serve = (answer: (request: Request) => Promise<Response>) =>
  Deno.serve(async (request) => {
    const response = request.method === 'OPTIONS' ? new Response() : await answer(request);
    response.headers.set('Access-Control-Allow-Origin', '*');
    const asked = request.headers.get('Access-Control-Request-Headers');
    if (asked) response.headers.set('Access-Control-Allow-Headers', asked);
    return response;
  });

export const fail = (status: number, error: string) => Response.json({ error }, { status });
